import { useEffect, useEffectEvent, useState } from 'react';
import { graphqlLog } from '@/base/log';
import { fetchCookStart } from '@/devices/cooks/ownership';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceSelector } from '@/state/device/selectors';
import { getCurrentCookIds } from '@/state/process/cookOwner';
import { getCookTitle } from '@/state/process/cookTitle';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { getOtherParty, type Share } from './shareRecord';
import { useLiveShares } from './useSharedDevice';

interface GuestCook {
  person: string | undefined;
  /** Name of the cook. Empty if it has none. */
  cook: string;
}

/** Returns the cook that the other user of a shared appliance has started on it. Undefined if no such cook is known. */
async function findCook(share: Share): Promise<GuestCook | undefined> {
  const state = getStore().getState();
  const { userId, name: person } = getOtherParty(share, userIdSelector(state));
  const { device_id: deviceId } = share;
  for (const sessionId of getCurrentCookIds(state, { deviceId }).filter(Boolean)) {
    const start = await fetchCookStart(sessionId);
    if (!start || start.user_id !== userId) continue;
    // Use the name that the cooker reports if the phone doesn't have the cook. The cook of a cooker's recipe is stored
    // only on the phone that follows the recipe.
    const cook = uniqueProcessSelector(state, { processId: sessionId }) ?? {
      name: deviceSelector(state, { deviceId })?.state?.name,
    };
    return { person, cook: getCookTitle(cook) };
  }
  return undefined;
}

/**
 * Returns the cook of a user who is about to lose access to its appliance. Undefined if there is none, or until it has
 * been found.
 */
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
