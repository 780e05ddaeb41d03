import type { closeCloud, openCloud } from '../scripts/viewCloud';

/** What the views' tests can ask of the process that runs them. */
declare module 'vitest/browser' {
  interface BrowserCommands {
    openCloud: () => ReturnType<typeof openCloud>;
    closeCloud: (url: string) => ReturnType<typeof closeCloud>;
  }
}
