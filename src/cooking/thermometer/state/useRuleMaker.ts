/*
 * Converts rows of alert rules into cook notifications and then adapts their audio clips to the
 * number of the cook's probe. The categories and the number come from the store.
 */
import { convertNotificationAudioClips } from '@/base/catalogue/audioClips';
import { type AlertRuleRow, generateCookingStateNotifications } from '@/devices/cooks/alertRules';
import { useAppSelector } from '@/state/access/hooks';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';

/** Gives the function that makes rules for a running cook, whose voice names its probe. */
export function useRuleMaker(sessionId: string): (data: AlertRuleRow[]) => CookingStateNotification[] {
  const notificationCategories = useAppSelector(notificationCategoriesSelector);
  // The cook's process supplies the probe's address, which is undefined if the store has no such
  // process.
  const probeNumber = useAppSelector((state) =>
    probeNumberSelector(state, {
      probeAddress: uniqueProcessSelector(state, { processId: sessionId })?.probe_address,
    }),
  );
  // The function uses the categories and the number from the render that created it.
  return (data) =>
    convertNotificationAudioClips({
      notifications: generateCookingStateNotifications({ data, notificationCategories }),
      probeNumber,
    });
}
