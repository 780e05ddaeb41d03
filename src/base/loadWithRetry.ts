import { wait } from '@/base/wait';
import { getBackoffDelay } from './backoff';
import { systemLog } from './log';

const MAX_DELAY_MS = 8000;

/** Loads code on demand, and retries on failure. A browser that is briefly offline must not break the app. */
export async function loadWithRetry<Code>(
  load: () => Promise<Code>,
  attempts = Number.POSITIVE_INFINITY,
): Promise<Code> {
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await load();
    } catch (error) {
      systemLog.error('Failed to load code:', error);
      if (attempt + 1 >= attempts) throw error;
      await wait(getBackoffDelay({ attempt, maxDelay: MAX_DELAY_MS }));
    }
  }
}
