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
    // The person blocks site data. The app then works until the page is closed.
  }
  return new MemoryStorage();
}

export const browserStorage = openStorage();

/** Tells the keys of the key-value store from those of the legacy store, which share the page's storage. */
export const KEY_PREFIX = 'torvel/';

/** What is written of the key-value store. The splash screen asks here, as it is drawn before the store's own code has come. */
export const readStored = (key: string): string | undefined =>
  browserStorage.getItem(KEY_PREFIX + key) ?? undefined;
