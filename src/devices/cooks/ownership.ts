import { call, delay, race, type SagaGenerator, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { userIdSelector } from '@/state/auth/selectors';
import type { SessionId } from '@/state/device/cookReports';
import { deviceRoleSelector } from '@/state/device/selectors';
import { whoseCook } from '@/state/process/whose';

/** Who started a cook, by the cooking history; nothing when it doesn't say or can't be asked. */
async function readStarter(sessionId: string): Promise<string | undefined> {
  const [{ graphqlClient }, { GetSessionsCookingHistoryDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/cookingHistory'),
  ]);
  const ask = async (fetchPolicy: 'cache-only' | 'network-only') => {
    const variables = { session_id: sessionId };
    const query = GetSessionsCookingHistoryDocument;
    const { data } = await graphqlClient.query({ query, variables, fetchPolicy });
    return data?.sessionsCookingHistory?.[0]?.user_id;
  };
  // That the stored answer names nobody may be from before the cook was recorded.
  return (await ask('cache-only')) ?? (await ask('network-only'));
}

/** Who ends a cook doesn't wait for a cloud that is out of reach. */
const ANSWER_LIMIT_MS = 3000;

interface Cook {
  sessionId: SessionId;
  deviceId: string | undefined;
}

/**
 * Whether a cook is the user's own to end. Where the history names nobody, it is when this phone started it or the
 * appliance is the user's: left running, it would heat on unseen.
 */
export function* hasFullAccess({ sessionId, deviceId }: Cook): SagaGenerator<boolean> {
  const id = String(sessionId);
  try {
    const { starter } = yield* race({ starter: call(readStarter, id), timeout: delay(ANSWER_LIMIT_MS) });
    if (starter) return starter === (yield* select(userIdSelector));
  } catch (error) {
    workerLog.error('hasFullAccess error:', error);
  }
  if ((yield* select(whoseCook, { deviceId, sessionId })) === 'phone') return true;
  return (yield* select(deviceRoleSelector, { deviceId })) === DeviceAccessRoleEnum.Owner;
}
