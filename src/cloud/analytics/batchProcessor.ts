import { wait } from '@/base/wait';

interface BatchOptions<Item> {
  /** Gets what came together, in order; never called again before it has settled. */
  handler(batch: Item[]): Promise<void>;
  /** How often a batch that failed is handed over again. */
  retryCount: number;
  onError(error: unknown): void;
}

/** Much changes within moments of a start or a sign-in. */
const COLLECT_MS = 1000;
const RETRY_MS = 5000;

/** A queue that turns many small changes into few requests. */
export function createBatchProcessor<Item>({ handler, retryCount, onError }: BatchOptions<Item>) {
  let waiting: Item[] = [];
  let isRunning = false;

  async function hand(batch: Item[]): Promise<void> {
    for (let attempt = 0; ; attempt += 1) {
      try {
        return await handler(batch);
      } catch (error) {
        if (attempt === retryCount) return onError(error);
        await wait(RETRY_MS);
      }
    }
  }

  async function run(): Promise<void> {
    isRunning = true;
    while (waiting.length > 0) {
      await wait(COLLECT_MS);
      const batch = waiting;
      waiting = [];
      await hand(batch);
    }
    isRunning = false;
  }

  return {
    add(item: Item): void {
      waiting.push(item);
      if (!isRunning) run();
    },
  };
}
