import { call, delay, race, type SagaGenerator, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { userIdSelector } from '@/state/auth/selectors';
import type { SessionId } from '@/state/device/cookReports';
import { deviceRoleSelector } from '@/state/device/selectors';
import { whoseCook } from '@/state/process/whose';

/** What the cooking history has of a cook's start; nothing when it doesn't say or can't be asked. */
export async function readStart(sessionId: string) {
  const [{ graphqlClient }, { GetSessionsCookingHistoryDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/cookingHistory'),
  ]);
  const ask = async (fetchPolicy: 'cache-only' | 'network-only') => {
    const variables = { session_id: sessionId };
    const query = GetSessionsCookingHistoryDocument;
    const { data } = await graphqlClient.query({ query, variables, fetchPolicy });
    return data?.sessionsCookingHistory?.[0];
  };
  const known = await ask('cache-only');
  // That the stored answer names nobody may be from before the cook was recorded.
  return known?.user_id ? known : await ask('network-only');
}

/** A person who ends a cook doesn't wait for a cloud that is out of reach. */
const ANSWER_LIMIT_MS = 3000;

function* findStart(sessionId: string) {
  try {
    return (yield* race({ start: call(readStart, sessionId), timeout: delay(ANSWER_LIMIT_MS) })).start;
  } catch (error) {
    workerLog.error('Nobody knows who started a cook:', error);
    return undefined;
  }
}

/** What somebody else who started a cook is called; nothing where it was the user, or nobody knows. */
export function* findOtherStarter(sessionId: string): SagaGenerator<string | undefined> {
  const start = yield* findStart(sessionId);
  if (!start || start.user_id === (yield* select(userIdSelector))) return undefined;
  return start.profile?.username || start.user?.display_name || undefined;
}

interface Cook {
  sessionId: SessionId;
  deviceId: string | undefined;
}

/**
 * Whether a cook is the user's own to end. Where the history names nobody, it is when this phone started it or the
 * appliance is the user's: left running, it would heat on unseen.
 */
export function* hasFullAccess({ sessionId, deviceId }: Cook): SagaGenerator<boolean> {
  const starter = (yield* findStart(String(sessionId)))?.user_id;
  if (starter) return starter === (yield* select(userIdSelector));
  if ((yield* select(whoseCook, { deviceId, sessionId })) === 'phone') return true;
  return (yield* select(deviceRoleSelector, { deviceId })) === DeviceAccessRoleEnum.Owner;
}
