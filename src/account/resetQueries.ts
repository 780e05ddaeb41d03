import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { queryResets } from './workers/running';

/** The next screen must stand before the queries of the last ones run again. */
const DELAY_MS = 500;

/** Forgets what the last user's queries brought. Never fails. */
export async function resetQueries(): Promise<void> {
  const end = queryResets.begin();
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
