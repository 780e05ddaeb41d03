type BrowserStorage = Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem' | 'clear'>;

class MemoryStorage implements BrowserStorage {
  private readonly items = new Map<string, string>();
  get length() {
    return this.items.size;
  }
  key = (index: number) => [...this.items.keys()][index] ?? null;
  getItem = (key: string) => this.items.get(key) ?? null;
  setItem = (key: string, value: string) => {
    this.items.set(key, value);
  };
  removeItem = (key: string) => {
    this.items.delete(key);
  };
  clear = () => this.items.clear();
}

function openStorage(): BrowserStorage {
  try {
    if (globalThis.localStorage) return globalThis.localStorage;
  } catch {
    // If the user blocks site data, keep the values in memory until the page closes.
  }
  return new MemoryStorage();
}

export const browserStorage = openStorage();

/**
 * Prefix for the keys of the key-value store. It distinguishes them from the keys of the legacy store, which uses the
 * same browser storage.
 */
export const KEY_PREFIX = 'torvel/';

/**
 * Reads a value of the key-value store without the store's own code. The splash screen needs this, because it is shown
 * before that code has loaded.
 */
export const readStored = (key: string): string | undefined =>
  browserStorage.getItem(KEY_PREFIX + key) ?? undefined;
