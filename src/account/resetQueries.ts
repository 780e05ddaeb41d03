import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';

/** The next screen must stand before the queries of the last ones run again. */
const DELAY_MS = 500;

/** Forgets what the last user's queries brought. Never fails. */
export async function resetQueries(): Promise<void> {
  await wait(DELAY_MS);
  try {
    const { graphqlClient } = await import('@/cloud/graphql/client');
    await graphqlClient.resetStore();
  } catch (error) {
    graphqlLog.error('resetStore:', error);
  }
}
