import { isCooking } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import type { CookingMethodSettings } from '@/state/device/cookReports';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { getTimePickerProps } from './progress';

interface Cook {
  deviceId: string;
  sessionId: string;
  analytics: CookAnalytics | undefined;
  /** Phase of the cook in which the user adds time. */
  content: 'rest_time' | 'keep_warm' | 'complete';
}

/** Returns functions that continue a finished cook, for a given time or for one that the user chooses. */
export function useAddTime({ deviceId, sessionId, analytics, content }: Cook) {
  const { t } = useTranslation('portal', { keyPrefix: 'addTimePickerDrawer' });
  const command = useTrackedCommands(deviceId);
  const closeDialogWithView = useCloseDialogWithView();
  const { addTime } = useSliceActions('Device');

  function cookOn(duration: number) {
    addTime({ deviceId, requestId: command.follow(isCooking(sessionId)), sessionId, duration });
    logCookClick(analytics, {
      component_name: ComponentNames.keep_cooking_button,
      component_content: content,
    });
  }
  return {
    isLoading: command.isBusy,
    addTime: cookOn,
    /** Resolves when the picker has closed, with or without a choice. */
    askForTime: (method: Pick<CookingMethodSettings, 'cooking_method'> | undefined) =>
      closeDialogWithView(
        modalPortal.show('TimePickerDrawer', {
          title: t('title'),
          ...getTimePickerProps(method),
          onSet: cookOn,
        }),
      ).promise,
  };
}
