/** States and thumbnails of graphs: files that bear the graph's hash and never change. */
import { mkdirSync, rmSync } from 'node:fs';
import { open, readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { exampleNames } from '#example_graphs';

export type FileKind = 'states' | 'thumbnails';

export interface StoredFile {
  path: string;
  /** In bytes. */
  size: number;
}

const EXAMPLES = 'server/examples';
const extensions: Record<FileKind, string> = { states: 'json', thumbnails: 'png' };

export class GraphFiles {
  constructor(private _folder: string) {
    for (const kind of Object.keys(extensions)) mkdirSync(join(_folder, kind), { recursive: true });
  }

  /** Ends when the file would survive a power cut. */
  async write(kind: FileKind, hash: string, content: string | Buffer): Promise<void> {
    const file = await open(this._getPath(kind, hash), 'w');
    try {
      await file.writeFile(content);
      await file.sync();
    } finally {
      await file.close();
    }
    const folder = await open(join(this._folder, kind));
    await folder.sync().finally(() => folder.close());
  }

  /** Nothing when there is no such graph. */
  async find(kind: FileKind, hash: string): Promise<StoredFile | undefined> {
    const name = exampleNames.get(hash);
    const path = name ? join(EXAMPLES, `${name}.${extensions[kind]}`) : this._getPath(kind, hash);
    try {
      return { path, size: (await stat(path)).size };
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
      throw error;
    }
  }

  async isSame(kind: FileKind, hash: string, content: string): Promise<boolean> {
    const file = await this.find(kind, hash);
    if (file?.size !== Buffer.byteLength(content)) return false;
    return (await readFile(file.path, 'utf8')) === content;
  }

  /** Tells whether the files are gone. */
  remove(hash: string): boolean {
    try {
      rmSync(this._getPath('states', hash), { force: true });
      rmSync(this._getPath('thumbnails', hash), { force: true });
      return true;
    } catch (error) {
      console.error('Files of a graph cannot be removed:', error);
      return false;
    }
  }

  private _getPath(kind: FileKind, hash: string) {
    if (!isHash(hash)) throw new Error('Only a hash may become the name of a file.');
    return join(this._folder, kind, `${hash}.${extensions[kind]}`);
  }
}

/** Ten characters for a graph, twenty for a recovery draft. */
export function isHash(text: string): boolean {
  return /^(?:[a-z0-9]{10}){1,2}$/.test(text);
}

export const isDraftHash = (hash: string) => hash.length === 20;
