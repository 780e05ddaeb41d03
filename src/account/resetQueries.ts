import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { queryResetTracker } from './workers/operationTrackers';

/**
 * Delay in ms before the cache is cleared. Clearing it repeats the queries of open screens, so let the next screen
 * appear first.
 */
const DELAY_MS = 500;

/** Clears the cached query results of the previous user. Never throws. */
export async function resetQueries(): Promise<void> {
  const end = queryResetTracker.begin();
  try {
    await wait(DELAY_MS);
    const { graphqlClient } = await import('@/cloud/graphql/client');
    await graphqlClient.resetStore();
  } catch (error) {
    graphqlLog.error('resetStore:', error);
  } finally {
    end();
  }
}
