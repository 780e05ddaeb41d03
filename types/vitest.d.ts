import type { closeCloud, openCloud } from '../scripts/viewCloud';

/** Commands that tests of views can run in the process that started them. */
declare module 'vitest/browser' {
  interface BrowserCommands {
    awaitFrame: () => Promise<void>;
    openCloud: () => ReturnType<typeof openCloud>;
    closeCloud: (url: string) => ReturnType<typeof closeCloud>;
  }
}
