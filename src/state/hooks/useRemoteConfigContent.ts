import { useMemo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import type { RemoteItemContents } from '@/platform/remoteConfig/types';
import { useRemoteConfig } from '@/platform/remoteConfig/useRemoteConfig';
import { useStorageString } from '@/state/access/storage';

/** Storage keys for the ids of the items that were already shown. */
const shownKeys = {
  announcement_: 'announcements.shown',
  cookControlBanner_: 'cookControlBanner.shown',
};

/** Returns the maker's first announcement or banner that wasn't shown yet and has a text in the app's language. */
export function useRemoteConfigContent<Prefix extends keyof RemoteItemContents>(prefix: Prefix) {
  const { language } = useTranslation().i18n;
  const items = useRemoteConfig(prefix);
  const [shownText, setShownText] = useStorageString(shownKeys[prefix]);
  const shown = useMemo<Record<string, true>>(() => JSON.parse(shownText ?? '{}'), [shownText]);

  const current = Object.values(items).find(
    ({ id, translations }) => shown[id] !== true && translations[language],
  );
  return {
    currentItemContent: current?.translations[language],
    markAsShown() {
      if (current) setShownText(JSON.stringify({ ...shown, [current.id]: true }));
    },
  };
}
