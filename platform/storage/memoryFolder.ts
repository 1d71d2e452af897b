/** The part of the browser's file system that we use. */
export interface Folder {
  kind: 'directory';
  getDirectoryHandle(name: string, options?: { create?: boolean }): Promise<Folder>;
  getFileHandle(name: string, options?: { create?: boolean }): Promise<FileHandle>;
  removeEntry(name: string, options?: { recursive?: boolean }): Promise<void>;
  entries(): AsyncIterableIterator<[string, Folder | FileHandle]>;
}

export interface FileHandle {
  kind: 'file';
  getFile(): Promise<File>;
  createWritable(): Promise<WritableStream<Uint8Array<ArrayBuffer>>>;
  /** Takes the place of a file that has that name. */
  move(folder: Folder, name: string): Promise<void>;
}

const missing = (name: string) => new DOMException(`"${name}" could not be found.`, 'NotFoundError');
const mismatch = (name: string) => new DOMException(`"${name}" is of another kind.`, 'TypeMismatchError');

/** Files that last as long as the run, where the browser has no file system. */
export class MemoryFolder implements Folder {
  readonly kind = 'directory';
  readonly children = new Map<string, MemoryFolder | MemoryFile>();

  /**
   * An existing child wins over `create`, and a file under that name throws before anything is
   * stored, so a failed call leaves the folder unchanged. Setting a child that is already there
   * has no effect.
   */
  async getDirectoryHandle(name: string, { create = false } = {}) {
    const child = this.children.get(name) ?? (create ? new MemoryFolder() : undefined);
    if (!child) throw missing(name);
    if (child.kind === 'file') throw mismatch(name);
    this.children.set(name, child);
    return child;
  }

  async getFileHandle(name: string, { create = false } = {}) {
    // The new file gets this folder and its name, because it later has to take itself out of
    // `children` when it moves.
    const child = this.children.get(name) ?? (create ? new MemoryFile(this, name) : undefined);
    if (!child) throw missing(name);
    if (child.kind === 'directory') throw mismatch(name);
    this.children.set(name, child);
    return child;
  }

  async removeEntry(name: string) {
    // `Map.delete` returns false for an unknown name, so one call both removes and checks. A
    // folder goes together with its content.
    if (!this.children.delete(name)) throw missing(name);
  }

  async *entries(): AsyncIterableIterator<[string, MemoryFolder | MemoryFile]> {
    // This iterates over the live map: a child added during the loop is still visited, and one
    // removed before its turn is skipped.
    yield* this.children.entries();
  }
}

class MemoryFile implements FileHandle {
  readonly kind = 'file';
  private file: File;

  constructor(
    private folder: MemoryFolder,
    private name: string,
  ) {
    this.file = new File([], name);
  }

  getFile = async () => this.file;

  /**
   * Chunks only collect in `parts`, and closing swaps in a new `File`. Until then `getFile`
   * returns the old content, and a `File` handed out earlier never changes. Writing 3 and then 2
   * bytes gives a file of 5 bytes, whatever it held before. Chunks are kept by reference, so don't
   * reuse their buffers before closing.
   */
  async createWritable() {
    const parts: Uint8Array<ArrayBuffer>[] = [];
    return new WritableStream<Uint8Array<ArrayBuffer>>({
      write: (part) => void parts.push(part),
      close: () => void (this.file = new File(parts, this.name)),
    });
  }

  async move(folder: Folder, name: string) {
    // Delete before setting: if a file moves to its own folder and name, the reverse order would
    // remove it.
    this.folder.children.delete(this.name);
    // The cast is needed because `Folder` has no `children`. Only pass a `MemoryFolder`.
    this.folder = folder as MemoryFolder;
    this.name = name;
    this.folder.children.set(name, this);
  }
}
