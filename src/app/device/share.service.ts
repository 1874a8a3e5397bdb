import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { FileService, type ReadyFile } from './file.service';

interface Shared {
  text: string;
  url?: string;
  file?: ReadyFile;
}

/** The sheet through which the customer hands something to another app. */
@Injectable({ providedIn: 'root' })
export class ShareService {
  constructor(private readonly files: FileService) {}

  /** Closing the sheet is no failure. A browser downloads a document, and shares the rest where it can. */
  async share({ text, url, file }: Shared): Promise<void> {
    if (file && !Capacitor.isNativePlatform()) return this.files.open(file);
    const { Share } = await import('@capacitor/share');
    try {
      // Android refuses to share anything beside an empty link.
      const link = url === '' ? undefined : url;
      await Share.share({ text, url: link, files: file ? [file.address] : undefined });
    } catch (reason) {
      if (!wasClosed(reason)) throw reason;
    }
  }
}

/** Whether the customer has closed the sheet: phones say so in a message, browsers in the error's name. */
function wasClosed(reason: unknown): boolean {
  return reason instanceof Error && (reason.message === 'Share canceled' || reason.name === 'AbortError');
}
