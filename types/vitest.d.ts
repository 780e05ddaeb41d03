import type { closeCloud, openCloud } from '../scripts/viewCloud';

/** What the views' tests can ask of the process that runs them. */
declare module 'vitest/browser' {
  interface BrowserCommands {
    awaitFrame: () => Promise<void>;
    openCloud: () => ReturnType<typeof openCloud>;
    closeCloud: (url: string) => ReturnType<typeof closeCloud>;
  }
}
