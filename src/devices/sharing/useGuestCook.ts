import { useEffect, useEffectEvent, useState } from 'react';
import { graphqlLog } from '@/base/log';
import { readStart } from '@/devices/cooks/ownership';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceSelector } from '@/state/device/selectors';
import { getCookTitle } from '@/state/process/cookTitle';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { getCurrentCooks } from '@/state/process/whose';
import { getOtherParty, type Share } from './shareRecord';
import { useLiveShares } from './useSharedDevice';

interface GuestCook {
  person: string | undefined;
  /** What the cook is called; the empty text where it has no name. */
  cook: string;
}

/** The cook that the guest of a share has begun on its appliance, as far as anybody knows. */
async function findCook(share: Share): Promise<GuestCook | undefined> {
  const state = getStore().getState();
  const { userId, name: person } = getOtherParty(share, userIdSelector(state));
  const { device_id: deviceId } = share;
  for (const sessionId of getCurrentCooks(state, { deviceId }).filter(Boolean)) {
    const start = await readStart(sessionId);
    if (!start || start.user_id !== userId) continue;
    // A recipe that a cooker follows is known to its own phone, and by its name to the cooker.
    const cook = uniqueProcessSelector(state, { processId: sessionId }) ?? {
      name: deviceSelector(state, { deviceId })?.state?.name,
    };
    return { person, cook: getCookTitle(cook) };
  }
  return undefined;
}

/** A cook of somebody who is about to lose its appliance; nothing before it is found. */
export function useGuestCook(shareIds: readonly string[]): GuestCook | undefined {
  const { shares } = useLiveShares();
  const [cook, setCook] = useState<GuestCook>();
  const find = useEffectEvent(() =>
    Promise.all(shares.filter(({ shared_device_id }) => shareIds.includes(shared_device_id)).map(findCook)),
  );
  useEffect(() => {
    let isOpen = true;
    find().then(
      (cooks) => isOpen && setCook(cooks.find((found) => found)),
      (error) => graphqlLog.error('Nobody knows who cooks:', error),
    );
    return () => {
      isOpen = false;
    };
  }, []);
  return cook;
}
