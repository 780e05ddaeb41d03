import { cooksOn } from '@/devices/cooks/commands/ovenChecks';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import type { CookingMethodSettings } from '@/state/device/cookReports';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { getTimePickerProps } from './progress';

interface Cook {
  deviceId: string;
  sessionId: string;
  analytics: CookAnalytics | undefined;
  /** At which point of the cook somebody wants more of it. */
  content: 'rest_time' | 'keep_warm' | 'complete';
}

/** Lets food that is done cook on. */
export function useAddTime({ deviceId, sessionId, analytics, content }: Cook) {
  const { t } = useTranslation('portal', { keyPrefix: 'addTimePickerDrawer' });
  const command = useJudgedCommands(deviceId);
  const own = useOwnDialog();
  const { addTime } = useSliceActions('Device');

  function cookOn(duration: number) {
    addTime({ deviceId, requestId: command.follow(cooksOn(sessionId)), sessionId, duration });
    logCookClick(analytics, {
      component_name: ComponentNames.keep_cooking_button,
      component_content: content,
    });
  }
  return {
    isLoading: command.isBusy,
    addTime: cookOn,
    /** Settles when the picker has closed, whichever way. */
    askForTime: (method: Pick<CookingMethodSettings, 'cooking_method'> | undefined) =>
      own(
        modalPortal.show('TimePickerDrawer', {
          title: t('title'),
          ...getTimePickerProps(method),
          onSet: cookOn,
        }),
      ).promise,
  };
}
