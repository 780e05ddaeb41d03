/*
 * Shows a wheel for minutes whose choice goes to the parent through `onPress` and, if both ids of
 * a running cook are set, to the hub as well. The dialog hides itself if nothing has to be sent.
 * Otherwise it stays open and shows the state of the command from `answer`.
 */
import { useState } from 'react';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useHubCommandOutcome } from '@/devices/management/useHubCommandOutcome';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { MinutesTimePicker } from '@/ui/shared/pickers/MinutesTimePicker';

/**
 * 359 minutes, which the picker can show as 5 h 59 min.
 */
const LONGEST_MIN = 5 * 60 + 59;

/** Lets the user set how long the food rests after the heat. Updates the hub if the cook is running. */
export function RestTimeModal({
  deviceId = '',
  sessionId = '',
  initialRestTime,
  notificationId,
  onPress,
}: DialogProps['RestTimeModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'restTimeModal' });
  const { changeHubCook } = useSliceActions('Device');
  const hide = useDialogHide();
  const answer = useHubCommandOutcome({ deviceId });

  const [minutes, setMinutes] = useState(initialRestTime ?? 1);
  const isLive = !!deviceId && !!sessionId;
  const canClear = initialRestTime !== undefined && !isLive;

  function set() {
    onPress?.(minutes);
    // Zero removes the resting time. If the cook has no rule for it, there is nothing to remove,
    // so zero counts as unchanged, too.
    const isUnchanged = minutes === initialRestTime || (!minutes && !notificationId);
    if (!isLive || isUnchanged) return hide();
    const requestId = answer.makeRequestId();
    // The hub counts in seconds: 3 minutes are sent as 180.
    changeHubCook({ deviceId, sessionId, requestId, change: { restSec: minutes * 60 } });
  }

  return (
    <WheelModal
      title={t('title')}
      description={t('description')}
      error={answer.error}
      cancelText={t(canClear ? 'clear' : 'button1')}
      onCancel={canClear ? () => onPress?.() : undefined}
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
