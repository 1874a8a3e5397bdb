import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { FileService } from './file.service';

interface Shared {
  text: string;
  url?: string;
  /** A document at a web address, and the name under which it is handed on. */
  file?: { address: string; name: string };
}

/** The sheet through which the customer hands something to another app. */
@Injectable({ providedIn: 'root' })
export class ShareService {
  constructor(private readonly files: FileService) {}

  /** Closing the sheet is no failure. A browser downloads a document, and shares the rest where it can. */
  async share({ text, url, file }: Shared): Promise<void> {
    if (file && !Capacitor.isNativePlatform()) return this.files.download(file.address, file.name);
    const [{ Share }, uri] = await Promise.all([
      import('@capacitor/share'),
      file && this.files.fetchToPhone(file.address, file.name),
    ]);
    try {
      // Android refuses to share anything beside an empty link.
      await Share.share({ text, url: url === '' ? undefined : url, files: uri ? [uri] : undefined });
    } catch (reason) {
      if (!wasClosed(reason)) throw reason;
    }
  }
}

/** Whether the customer has closed the sheet: phones say so in a message, browsers in the error's name. */
function wasClosed(reason: unknown): boolean {
  return reason instanceof Error && (reason.message === 'Share canceled' || reason.name === 'AbortError');
}
