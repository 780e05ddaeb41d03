/*
 * Shows a wheel for hours and minutes and passes the chosen time to `onSet`. `variant` selects the
 * limits, the texts and the phase of the cook after which the dialog closes. Times come in as
 * seconds and go out as minutes: an `initialTime` of 7200 is returned as 120 if the wheel isn't
 * turned.
 */
import { useState } from 'react';
import { SMARTBAR_CONTROLLER } from '@/base/catalogue/smartBar';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useTranslation } from '@/i18n/useTranslation';
import { getStore } from '@/state/access/store';
import { deviceStateSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { MinutesTimePicker } from '@/ui/shared/pickers/MinutesTimePicker';
import { getTimeLimits } from './pickerLimits';
import { useCloseOnCookChange } from './useCloseOnCookChange';

/** Asks for a cooking time, a resting time or a start delay. */
export function TimePickerModal({ deviceId, onSet, ...picker }: DialogProps['TimePickerModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'timePickerModal' });
  const hide = useDialogHide();
  const { variant } = picker;
  // A delay stops mattering once the cook leaves its delay phase, whereas a cooking time can still
  // be changed after cooking has begun.
  useCloseOnCookChange(
    deviceId,
    variant === 'delayTime' ? SMARTBAR_CONTROLLER.DELAY : SMARTBAR_CONTROLLER.PROGRESS,
  );
  // Keep the limits that applied when the dialog opened. Otherwise the wheel would turn while the user chooses.
  const [limits] = useState(() =>
    getTimeLimits(picker, deviceStateSelector(getStore().getState(), { deviceId }) ?? {}),
  );
  // The start can lie below `limits.min`: with an `initialTime` of 300 seconds it is 5, even if
  // the method's minimum is 30.
  const [minutes, setMinutes] = useState(limits.start);
  const set = () => {
    onSet(minutes);
    hide();
  };
  return (
    <WheelModal
      title={t(variant === 'delayTime' ? 'delay' : 'timer')}
      cancelText={t('cancel')}
      setText={t(variant === 'restTime' ? 'save' : 'set')}
      onSet={set}
    >
      <MinutesTimePicker
        minimumInMinutes={limits.min}
        maximumInMinutes={limits.max}
        increment={limits.step}
        selectedTimeInMinutes={minutes}
        onValueChange={setMinutes}
      />
    </WheelModal>
  );
}
