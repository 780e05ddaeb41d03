import { call, delay, race, type SagaGenerator, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { userIdSelector } from '@/state/auth/selectors';
import type { SessionId } from '@/state/device/cookReports';
import { deviceRoleSelector } from '@/state/device/selectors';
import { getCookOwner } from '@/state/process/cookOwner';

/** Returns what the cooking history knows about the start of a cook. Undefined if the cook isn't in the history. */
export async function fetchCookStart(sessionId: string) {
  const [{ graphqlClient }, { GetSessionsCookingHistoryDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/cookingHistory'),
  ]);
  const queryHistory = async (fetchPolicy: 'cache-only' | 'network-only') => {
    const variables = { session_id: sessionId };
    const query = GetSessionsCookingHistoryDocument;
    const { data } = await graphqlClient.query({ query, variables, fetchPolicy });
    return data?.sessionsCookingHistory?.[0];
  };
  const known = await queryHistory('cache-only');
  // If the cached answer doesn't name the user who started the cook, ask the service. The answer may be from before the
  // cook was recorded.
  return known?.user_id ? known : await queryHistory('network-only');
}

/** Time limit for the history's answer. Ending a cook must not wait for a cloud that is offline. */
const ANSWER_LIMIT_MS = 3000;

function* findStart(sessionId: string) {
  try {
    return (yield* race({ start: call(fetchCookStart, sessionId), timeout: delay(ANSWER_LIMIT_MS) })).start;
  } catch (error) {
    workerLog.error('Nobody knows who started a cook:', error);
    return undefined;
  }
}

/** Returns the name of the person who has started a cook. Undefined if it was the user, or if nobody knows. */
export function* findOtherCookStarterName(sessionId: string): SagaGenerator<string | undefined> {
  const start = yield* findStart(sessionId);
  if (!start || start.user_id === (yield* select(userIdSelector))) return undefined;
  return start.profile?.username || start.user?.display_name || undefined;
}

interface Cook {
  sessionId: SessionId;
  deviceId: string | undefined;
}

/**
 * Whether a cook is the user's own, so that they may end it. If the history doesn't name the user who started the cook,
 * there are two other signs: this phone has started the cook, or the user owns the appliance. Without them, nobody
 * might be able to end the cook, and the appliance would continue to heat.
 */
export function* hasFullAccess({ sessionId, deviceId }: Cook): SagaGenerator<boolean> {
  const starter = (yield* findStart(String(sessionId)))?.user_id;
  if (starter) return starter === (yield* select(userIdSelector));
  if ((yield* select(getCookOwner, { deviceId, sessionId })) === 'phone') return true;
  return (yield* select(deviceRoleSelector, { deviceId })) === DeviceAccessRoleEnum.Owner;
}
