/*
 * Shows a temperature wheel and passes the chosen value to `onSet` in °F. The dialog's props and
 * the device's state at opening determine the limits and the start value. Turning the wheel
 * changes only local state, so cancelling leaves the caller's value alone.
 */
import { useState } from 'react';
import { SMARTBAR_CONTROLLER } from '@/base/catalogue/smartBar';
import { WheelModal } from '@/cooking/setup/WheelModal';
import { useTranslation } from '@/i18n/useTranslation';
import { getStore } from '@/state/access/store';
import { deviceStateSelector } from '@/state/device/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { TemperatureWheelPicker } from '@/ui/shared/pickers/TemperatureWheelPicker';
import { getTemperatureLimits } from './pickerLimits';
import { useCloseOnCookChange } from './useCloseOnCookChange';

/** Asks for the temperature of a cook, or for the temperature at which the food comes off the heat. */
export function TempPickerModal({ deviceId, onSet, ...picker }: DialogProps['TempPickerModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'tempPickerModal' });
  // The unit is only for display. The limits, the local state and the returned value stay in °F.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const hide = useDialogHide();
  useCloseOnCookChange(deviceId, SMARTBAR_CONTROLLER.TEMPERATURE);
  // Reads the store once, without subscribing, so that a cooker report can't move the limits while
  // the user turns the wheel. Without a device the state is empty, and the props and the range's
  // default decide.
  const [limits] = useState(() =>
    getTemperatureLimits(picker, deviceStateSelector(getStore().getState(), { deviceId }) ?? {}),
  );
  const [temperature, setTemperature] = useState(limits.start);
  const set = () => {
    onSet(temperature);
    hide();
  };
  return (
    <WheelModal title={t('title')} cancelText={t('cancel')} setText={t('set')} onSet={set}>
      <TemperatureWheelPicker
        minTemperature={limits.min}
        maxTemperature={limits.max}
        increment={limits.step}
        tempUnit={tempUnit}
        selectedTemperature={temperature}
        onValueChange={setTemperature}
      />
    </WheelModal>
  );
}
