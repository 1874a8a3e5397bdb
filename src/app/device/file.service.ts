import { Injectable } from '@angular/core';
import { Capacitor, CapacitorHttp } from '@capacitor/core';

/** In milliseconds. */
const longestFetch = 30_000;

/** The folder of the phone's cache that holds the copies of the customer's documents. */
const copies = 'documents';

/** A document that can be opened or handed on at once. */
export interface ReadyFile {
  /** On a phone the address of its copy. A browser keeps the web address, and loads the file when it is opened. */
  address: string;
  name: string;
}

/** Documents that the customer takes with him. */
@Injectable({ providedIn: 'root' })
export class FileService {
  /** Gets the file at a web address. It may come late: whoever opens it then looks first whether it is still wanted. */
  async fetch(address: string, name: string): Promise<ReadyFile> {
    const url = webAddress(address);
    return { address: Capacitor.isNativePlatform() ? await this.copyToPhone(url, name) : url, name };
  }

  /** Shows the file. A browser downloads it. */
  async open({ address, name }: ReadyFile): Promise<void> {
    if (Capacitor.isNativePlatform()) await show(address);
    else downloadInBrowser(address, name);
  }

  /**
   * No screen calls it yet: keeps a picture that the app has drawn, given as a data address, among the phone's
   * documents and shows it.
   */
  async savePicture(picture: string, name: string): Promise<void> {
    if (!Capacitor.isNativePlatform()) return downloadInBrowser(picture, name);
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const data = picture.slice(picture.indexOf(',') + 1);
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Documents });
    await show(uri);
  }

  /** Removes all that `fetch` has copied to the phone, in earlier launches too. Never fails. */
  async removeCopies(): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    try {
      const { Directory, Filesystem } = await import('@capacitor/filesystem');
      await Filesystem.rmdir({ path: copies, directory: Directory.Cache, recursive: true });
    } catch {
      // Mostly there is no such folder. One that the phone refuses to remove goes with the next removal.
    }
  }

  /** Answers the copy's own address. */
  private async copyToPhone(url: string, name: string): Promise<string> {
    const limits = { connectTimeout: longestFetch, readTimeout: longestFetch };
    const [{ Directory, Filesystem }, answer] = await Promise.all([
      import('@capacitor/filesystem'),
      CapacitorHttp.get({ url, responseType: 'blob', ...limits }),
    ]);
    // The file comes as base64 text. A refusal doesn't reject: only its status tells.
    const data: unknown = answer.data;
    if (answer.status !== 200 || typeof data !== 'string') throw new Error('The file could not be fetched');
    const copy = { path: `${copies}/${name}`, data, directory: Directory.Cache, recursive: true };
    return (await Filesystem.writeFile(copy)).uri;
  }
}

function webAddress(address: string): string {
  const { href, protocol } = new URL(address, document.baseURI);
  if (!/^https?:$/.test(protocol)) throw new Error('Not a web address');
  return href;
}

function downloadInBrowser(href: string, name: string): void {
  Object.assign(document.createElement('a'), {
    href,
    download: name,
    target: '_blank',
    rel: 'noopener',
  }).click();
}

async function show(path: string): Promise<void> {
  const { FileViewer } = await import('@capacitor/file-viewer');
  await FileViewer.openDocumentFromLocalPath({ path });
}
