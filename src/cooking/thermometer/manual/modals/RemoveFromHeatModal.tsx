/*
 * Shows a temperature wheel whose choice goes to the parent through `onPress` and, for a running
 * cook, to the hub as well. Both `deviceId` and `sessionId` must be set for the cook to count as
 * running. After a command is sent, the dialog stays open, and `answer` provides the busy state
 * and the error for it.
 */
import { useState } from 'react';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useHubCommandOutcome } from '@/devices/management/useHubCommandOutcome';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { TemperatureWheelPicker } from '@/ui/shared/pickers/TemperatureWheelPicker';

/**
 * Lets the user set the temperature at which the food is removed from the heat. Updates the hub if the cook is running.
 */
export function RemoveFromHeatModal({
  deviceId = '',
  sessionId = '',
  initialTemperature,
  targetTemperature,
  notificationId,
  onPress,
}: DialogProps['RemoveFromHeatModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'removeFromHeatModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { changeHubCook } = useSliceActions('Device');
  const hide = useDialogHide();
  const answer = useHubCommandOutcome({ deviceId });

  // Food can't be removed at more than its target, so the target limits the wheel.
  const max = targetTemperature ?? range.max;
  // Without a value, start in the middle, rounded down: for 75 to 160, that is 117.
  const [temperature, setTemperature] = useState(
    () => initialTemperature ?? Math.floor((max + range.min) / 2),
  );
  const isLive = !!deviceId && !!sessionId;
  // Clearing calls `onPress` without a value, which just the parent hears of, so it isn't offered
  // for a running cook.
  const canClear = initialTemperature !== undefined && !isLive;

  function set() {
    onPress?.(temperature);
    // Without a rule to change, or with the same temperature, there is nothing to send.
    if (!isLive || !notificationId || temperature === initialTemperature) return hide();
    const requestId = answer.makeRequestId();
    changeHubCook({ deviceId, sessionId, requestId, change: { removeTemp: temperature } });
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
      <TemperatureWheelPicker
        minTemperature={range.min}
        maxTemperature={max}
        increment={range.granularity}
        tempUnit={tempUnit}
        selectedTemperature={temperature}
        onValueChange={setTemperature}
      />
    </WheelModal>
  );
}
