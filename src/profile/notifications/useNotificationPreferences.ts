import { useState } from 'react';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { useSlice } from '@/state/access/hooks';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { usePromise } from '@/state/hooks/usePromise';
import { useFinished } from '@/ui/shared/useFinished';

/** What the account wants to be told of. A change shows at once, and goes back when the service refuses it. */
export function useNotificationPreferences() {
  const { sliceState, sliceActions } = useSlice('Auth');
  const { getUserSettingsState, updateUserSettingsState } = sliceState;
  const stored = userNotificationSettingsSelector({ Auth: sliceState });
  const [wanted, setWanted] = useState<NotificationPreferences>();
  const preferences = wanted ?? stored;
  const hasFailed = Boolean(usePromise(getUserSettingsState).error);

  useFinished(Boolean(updateUserSettingsState?.loading), () => {
    setWanted(undefined);
    if (updateUserSettingsState?.error) showSettingFailure(updateUserSettingsState.error);
  });

  return {
    preferences,
    isKnown: Boolean(sliceState.user.settings),
    isLoading: Boolean(getUserSettingsState?.loading),
    /** They couldn't be read, and are asked for again. */
    hasFailed,
    change(key: string, isOn: boolean) {
      setWanted({ ...preferences, [key]: isOn });
      sliceActions.updateUserSettings({ notifications: { [key]: isOn } });
    },
  };
}
