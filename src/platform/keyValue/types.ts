/** The app's one synchronous store. A reader names the type it wrote; an absent key answers `undefined`. */
export interface KeyValueStore {
  getBoolean(key: string): boolean | undefined;
  getNumber(key: string): number | undefined;
  getString(key: string): string | undefined;
  set(key: string, value: boolean | number | string): void;
  remove(key: string): void;
  /** Calls back with every key that is set or removed; answers how to stop that. */
  subscribe(listener: (key: string) => void): () => void;
}
