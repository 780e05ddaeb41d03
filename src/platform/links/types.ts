/** Addresses that open the app from outside: web pages, other apps, the phone itself. */
export interface IncomingLinks {
  /** The address that started the app. */
  getInitialUrl(): Promise<string | undefined>;
  /** Hears the addresses that come while the app runs; answers how to stop. */
  onUrl(listener: (url: string) => void): () => void;
}
