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
    /** Nothing is known yet. */
    isLoading: !sliceState.user.settings && !hasFailed,
    change(key: string, isOn: boolean) {
      const notifications = { ...preferences, [key]: isOn };
      setWanted(notifications);
      sliceActions.updateUserSettings({ notifications });
    },
  };
}
