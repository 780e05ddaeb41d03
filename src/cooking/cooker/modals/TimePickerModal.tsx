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
import { useHideWithCook } from './useHideWithCook';

/** Asks for the time of a cook, of its rest, or until it begins. */
export function TimePickerModal({ deviceId, onSet, ...question }: DialogProps['TimePickerModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'timePickerModal' });
  const hide = useDialogHide();
  const { variant } = question;
  useHideWithCook(
    deviceId,
    variant === 'delayTime' ? SMARTBAR_CONTROLLER.DELAY : SMARTBAR_CONTROLLER.PROGRESS,
  );
  // As it is when the dialog opens: a wheel whose limits move would turn away from what is being chosen.
  const [limits] = useState(() =>
    getTimeLimits(question, deviceStateSelector(getStore().getState(), { deviceId }) ?? {}),
  );
  const [minutes, setMinutes] = useState(limits.start);
  const set = () => {
    onSet(minutes);
    hide();
  };
  return (
    <WheelModal
      title={t(variant === 'delayTime' ? 'delay' : 'timer')}
      leaveText={t('cancel')}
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
