import { useState } from 'react';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { useSlice } from '@/state/access/hooks';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { usePromise } from '@/state/hooks/usePromise';
import { useFinished } from '@/ui/shared/useFinished';

/**
 * Returns which notifications the account wants. A change shows immediately, and is undone if the service refuses it.
 */
export function useNotificationPreferences() {
  const { sliceState, sliceActions } = useSlice('Auth');
  const { getUserSettingsState, updateUserSettingsState } = sliceState;
  const stored = userNotificationSettingsSelector({ Auth: sliceState });
  const [pendingPreferences, setPendingPreferences] = useState<NotificationPreferences>();
  const preferences = pendingPreferences ?? stored;
  const hasFailed = Boolean(usePromise(getUserSettingsState).error);

  useFinished(Boolean(updateUserSettingsState?.loading), () => {
    setPendingPreferences(undefined);
    if (updateUserSettingsState?.error) showSettingFailure(updateUserSettingsState.error);
  });

  return {
    preferences,
    isKnown: Boolean(sliceState.user.settings),
    isLoading: Boolean(getUserSettingsState?.loading),
    /** Whether the preferences couldn't be loaded. The request is repeated. */
    hasFailed,
    change(key: string, isOn: boolean) {
      setPendingPreferences({ ...preferences, [key]: isOn });
      sliceActions.updateUserSettings({ notifications: { [key]: isOn } });
    },
  };
}
