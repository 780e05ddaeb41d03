/** Pages that test side by side share one storage, and a setting made in one of them would change the others. */
sessionStorage.clear();
Object.defineProperty(window, 'localStorage', { value: sessionStorage, configurable: true });
