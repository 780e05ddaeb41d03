export type Value = boolean | number | string;

/** Storage of the phone or the browser. Throws if it can't write, for example without free space. */
export interface PhoneStore {
  getBoolean(key: string): boolean | undefined;
  getNumber(key: string): number | undefined;
  getString(key: string): string | undefined;
  set(key: string, value: Value): void;
  remove(key: string): void;
}

/** The app's synchronous store. A key must be read with the type that was written. Missing keys return `undefined`. */
export interface KeyValueStore {
  getBoolean(key: string): boolean | undefined;
  getNumber(key: string): number | undefined;
  getString(key: string): string | undefined;
  /**
   * Never throws. Returns whether the phone has stored the value. If not, the value is kept until the app ends, and
   * stored when there is space.
   */
  set(key: string, value: Value): boolean;
  /**
   * Like `set`, but a value that can't be stored is dropped, and the key keeps its previous value. For callers that
   * retry by themselves.
   */
  write(key: string, value: Value): boolean;
  remove(key: string): void;
  /** Calls the listener with every key that is set or removed. Returns a function that stops listening. */
  subscribe(listener: (key: string) => void): () => void;
}
