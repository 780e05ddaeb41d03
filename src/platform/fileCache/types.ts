/**
 * Keeps texts that are too long for the key-value store. The phone throws them away when it needs the room. A name has
 * no folders.
 */
export interface FileCache {
  /** Nothing when there is none of this name. */
  read(name: string): Promise<string | undefined>;
  /** A reader finds the earlier text or all of the new one, also when the app ends meanwhile. */
  write(name: string, text: string): Promise<void>;
  remove(name: string): Promise<void>;
}
