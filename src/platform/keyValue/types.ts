export type Value = boolean | number | string;

/** What the phone or the browser has. It throws when it can't write, as for want of room. */
export interface PhoneStore {
  getBoolean(key: string): boolean | undefined;
  getNumber(key: string): number | undefined;
  getString(key: string): string | undefined;
  set(key: string, value: Value): void;
  remove(key: string): void;
}

/** The app's one synchronous store. A reader names the type it wrote; an absent key answers `undefined`. */
export interface KeyValueStore {
  getBoolean(key: string): boolean | undefined;
  getNumber(key: string): number | undefined;
  getString(key: string): string | undefined;
  /**
   * Never throws, and says whether the phone has stored the value. One that it has no room for holds until the app ends, and is
   * stored when there is room again.
   */
  set(key: string, value: Value): boolean;
  /** The same for callers that try again by themselves: what has no room is left out, and the key keeps what it had. */
  write(key: string, value: Value): boolean;
  remove(key: string): void;
  /** Calls back with every key that is set or removed; answers how to stop that. */
  subscribe(listener: (key: string) => void): () => void;
}
