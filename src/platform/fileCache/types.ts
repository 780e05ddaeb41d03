/**
 * Stores texts that are too long for the key-value store. The system may delete them to free space. Names can't contain
 * folders.
 */
export interface FileCache {
  /** Returns undefined if there is no file with this name. */
  read(name: string): Promise<string | undefined>;
  /** A reader gets either the previous text or all of the new one, even if the app ends while writing. */
  write(name: string, text: string): Promise<void>;
  remove(name: string): Promise<void>;
}
