import { useMemo, useSyncExternalStore } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { storage } from '@/platform/keyValue';
import type { ItemContents } from '@/platform/remoteConfig/types';
import { useRemoteConfig } from '@/platform/remoteConfig/useRemoteConfig';

/** Where the ids of the items that were shown are kept. */
const shownKeys = {
  announcement_: 'announcements.shown',
  cookControlBanner_: 'cookControlBanner.shown',
};

/** The maker's first announcement or banner that wasn't shown yet and has a text for the app's language. */
export function useRemoteConfigContent<Prefix extends keyof ItemContents>(prefix: Prefix) {
  const { language } = useTranslation().i18n;
  const items = useRemoteConfig(prefix);
  const readShown = () => storage.getString(shownKeys[prefix]);
  const shownText = useSyncExternalStore(storage.subscribe, readShown, readShown);
  const shown = useMemo<Record<string, true>>(() => JSON.parse(shownText ?? '{}'), [shownText]);

  const current = Object.values(items).find(
    ({ id, translations }) => shown[id] !== true && translations[language],
  );
  return {
    currentItemContent: current?.translations[language],
    markAsShown() {
      if (current) storage.set(shownKeys[prefix], JSON.stringify({ ...shown, [current.id]: true }));
    },
  };
}
