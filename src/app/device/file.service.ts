import { Injectable } from '@angular/core';
import { Capacitor, CapacitorHttp } from '@capacitor/core';

/** In milliseconds. */
const longestFetch = 30_000;

/** Documents that the customer takes with him. */
@Injectable({ providedIn: 'root' })
export class FileService {
  /** Saves the file at a web address under a name and shows it. A browser downloads it. */
  async download(address: string, name: string): Promise<void> {
    if (Capacitor.isNativePlatform()) await show(await this.fetchToPhone(address, name));
    else downloadInBrowser(webAddress(address), name);
  }

  /** Keeps a picture that the app has drawn, given as a data address, among the phone's documents and shows it. */
  async savePicture(picture: string, name: string): Promise<void> {
    if (!Capacitor.isNativePlatform()) return downloadInBrowser(picture, name);
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const data = picture.slice(picture.indexOf(',') + 1);
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Documents });
    await show(uri);
  }

  /** Copies the file at a web address to the phone's cache, and answers the copy's own address. */
  async fetchToPhone(address: string, name: string): Promise<string> {
    const limits = { connectTimeout: longestFetch, readTimeout: longestFetch };
    const url = webAddress(address);
    const [{ Directory, Filesystem }, answer] = await Promise.all([
      import('@capacitor/filesystem'),
      CapacitorHttp.get({ url, responseType: 'blob', ...limits }),
    ]);
    // The file comes as base64 text. A refusal doesn't reject: only its status tells.
    const data: unknown = answer.data;
    if (answer.status !== 200 || typeof data !== 'string') throw new Error('The file could not be fetched');
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache });
    return uri;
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
