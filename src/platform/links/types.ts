/** Links that open the app from outside: from web pages, other apps or the phone itself. */
export interface IncomingLinks {
  /** Returns the link that started the app. */
  getInitialUrl(): Promise<string | undefined>;
  /** Calls the listener for links that arrive while the app is running. Returns a function that stops listening. */
  onUrl(listener: (url: string) => void): () => void;
}
