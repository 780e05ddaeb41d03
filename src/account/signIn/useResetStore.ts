import { useEffect } from 'react';
import { graphqlLog } from '@/base/log';

/** The screen must stand first. */
const DELAY_MS = 500;

async function resetStore(): Promise<void> {
  try {
    const { graphqlClient } = await import('@/cloud/graphql/client');
    await graphqlClient.resetStore();
  } catch (error) {
    graphqlLog.error('resetStore:', error);
  }
}

/** Forgets what the last user's queries brought. */
export function useResetStore(isWanted: boolean): void {
  useEffect(() => {
    // Goes on when the screen closes before: the next user must not see the last one's answers.
    if (isWanted) setTimeout(resetStore, DELAY_MS);
  }, [isWanted]);
}
