import { wait } from '@/base/wait';

interface BatchOptions<Item> {
  /** Receives the collected items in order. Not called again until its promise has settled. */
  handler(batch: Item[]): Promise<void>;
  /** How often a failed batch is retried. */
  retryCount: number;
  onError(error: unknown): void;
}

/**
 * How long items are collected before they are handled. After a start or a sign-in, many changes follow each other
 * quickly.
 */
const COLLECT_MS = 1000;
const RETRY_MS = 5000;

/** Creates a queue that combines many small changes into few requests. */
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
