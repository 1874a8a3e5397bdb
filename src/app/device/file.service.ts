import { Injectable } from '@angular/core';
import { Capacitor, CapacitorHttp } from '@capacitor/core';

/** Documents that the customer takes with him. */
@Injectable({ providedIn: 'root' })
export class FileService {
  /** Saves the file at a web address under a name and shows it. A browser downloads it. */
  async download(address: string, name: string): Promise<void> {
    const { href, protocol } = new URL(address, document.baseURI);
    if (!/^https?:$/.test(protocol)) throw new Error('Not a web address');
    if (Capacitor.isNativePlatform()) return saveAndOpen(href, name);
    Object.assign(document.createElement('a'), {
      href,
      download: name,
      target: '_blank',
      rel: 'noopener',
    }).click();
  }
}

async function saveAndOpen(url: string, name: string): Promise<void> {
  const [{ Directory, Filesystem }, { FileViewer }, answer] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/file-viewer'),
    CapacitorHttp.get({ url, responseType: 'blob' }),
  ]);
  // A file comes as base64 text; a refusal is no rejection.
  const data: unknown = answer.data;
  if (answer.status !== 200 || typeof data !== 'string') throw new Error('The file could not be fetched');
  const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache });
  await FileViewer.openDocumentFromLocalPath({ path: uri });
}
