/**
 * Gives each page its own storage. Pages with parallel tests share one storage, and would change each other's settings.
 */
sessionStorage.clear();
Object.defineProperty(window, 'localStorage', { value: sessionStorage, configurable: true });
