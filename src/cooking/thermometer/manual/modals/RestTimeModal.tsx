import { useState } from 'react';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useRuleMaker } from '@/cooking/thermometer/state/useRuleMaker';
import { useHubAnswer } from '@/devices/management/useHubAnswer';
import { makeClosingRule } from '@/devices/protocol/closingRule';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { useDevice } from '@/state/device/useDevice';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { MinutesTimePicker } from '@/ui/shared/pickers/MinutesTimePicker';

const LONGEST_MIN = 5 * 60 + 59;

/** How long the food rests after the heat. In a running cook the hub is told. */
export function RestTimeModal({
  deviceId = '',
  sessionId = '',
  initialRestTime,
  notificationId,
  dummyTimerNotificationId,
  onPress,
}: DialogProps['RestTimeModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'restTimeModal' });
  const { registerRecordedData, addRest } = useSliceActions('Device');
  const { deviceFunctions: hub } = useDevice({ deviceId });
  const makeRules = useRuleMaker(sessionId);
  const hide = useDialogHide();
  const answer = useHubAnswer({ deviceId });

  const [minutes, setMinutes] = useState(initialRestTime ?? 1);
  const isLive = !!deviceId && !!sessionId;
  const canClear = initialRestTime !== undefined && !isLive;

  function set() {
    onPress?.(minutes);
    const isNothingNew = minutes === initialRestTime || (!minutes && !notificationId);
    if (!isLive || isNothingNew) return hide();
    const timer = minutes * 60;
    const requestId = answer.makeRequestId();
    if (!notificationId) {
      const notifications = makeRules([{ notification_category: Category.REST_TIME_COMPLETE, value: timer }]);
      addRest({
        deviceId,
        sessionId,
        requestId,
        notifications: [...notifications, makeClosingRule()],
        closingRuleId: dummyTimerNotificationId,
      });
    } else if (minutes) {
      hub.updateCookingStateNotification({ requestId, sessionId, notificationId, update: { timer } });
    } else {
      hub.deleteCookingStateNotification({ requestId, sessionId, notificationId });
      registerRecordedData({ id: sessionId, data: { resting_time: undefined } });
    }
  }

  return (
    <WheelModal
      title={t('title')}
      description={t('description')}
      error={answer.error}
      leaveText={t(canClear ? 'clear' : 'button1')}
      onLeave={canClear ? () => onPress?.() : undefined}
      setText={t('button2')}
      isBusy={answer.isBusy}
      onSet={set}
    >
      <MinutesTimePicker
        maximumInMinutes={LONGEST_MIN}
        selectedTimeInMinutes={minutes}
        onValueChange={setMinutes}
      />
    </WheelModal>
  );
}
