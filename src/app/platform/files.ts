import { registerPlugin } from '@capacitor/core';
import { fromBase64, toBase64 } from './base64';
import { isIos } from './native';

/** What is used of @capacitor/file-viewer. */
interface FileViewerPlugin {
  /** Goes by the ending of the file's name. */
  openDocumentFromLocalPath(options: { path: string }): Promise<void>;
}

const FileViewer = registerPlugin<FileViewerPlugin>('FileViewer', {
  web: {
    /** A browser shows a file by saving it. */
    openDocumentFromLocalPath: async ({ path }: { path: string }) => {
      const { Filesystem } = await import('@capacitor/filesystem');
      const { data } = await Filesystem.readFile({ path });
      files.download(path.slice(path.lastIndexOf('/') + 1), typeof data === 'string' ? fromBase64(data) : data);
    },
  },
});

type Folder = 'cache' | 'data';

async function inFolder(folder: Folder) {
  const { Directory, Encoding, Filesystem } = await import('@capacitor/filesystem');
  // An iPhone's own data folder goes into the customer's backups.
  const own = isIos() ? Directory.LibraryNoCloud : Directory.Data;
  return { Filesystem, directory: folder === 'cache' ? Directory.Cache : own, encoding: Encoding.UTF8 };
}

export const files = {
  /** Writes a file into a folder of the app, over one of that name, and gives its address. */
  async write(name: string, data: Blob, folder: Folder = 'cache'): Promise<string> {
    const { Filesystem, directory } = await inFolder(folder);
    return (await Filesystem.writeFile({ path: name, data: await toBase64(data), directory, recursive: true })).uri;
  },

  /** Keeps a text for the app itself. An iPhone writes one after the other, so of several calls the last one counts. */
  async writeText(path: string, data: string): Promise<void> {
    const { Filesystem, directory, encoding } = await inFolder('data');
    await Filesystem.writeFile({ path, data, directory, encoding, recursive: true });
  },

  async readText(path: string): Promise<string> {
    const { Filesystem, directory, encoding } = await inFolder('data');
    return (await Filesystem.readFile({ path, directory, encoding })).data as string;
  },

  /** Shows a written file in the phone's viewer. Fails when no app can open it. */
  open: (path: string): Promise<void> => FileViewer.openDocumentFromLocalPath({ path }),

  /** Saves a file the way browsers do. */
  download(name: string, data: Blob): void {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(data);
    link.download = name;
    link.hidden = true;
    document.body.append(link);
    link.click();
    link.remove();
    // The browser reads the data after the click.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  },
};
