import { useState } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { useDevice } from '@/state/device/useDevice';
import { TextInput } from '@/ui/design/controls/TextInput';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

/** Title of each setting, and its maximum value in seconds. */
const settings = {
  dtInterval: { title: 'DT Update Interval', max: 3600 },
  sleepTimeout: { title: 'Sleep Timout', max: 43_200 },
} as const;
export type DevSettingName = keyof typeof settings;

interface Props {
  deviceId: string;
  /** The setting to change. The dialog is open while this is defined. */
  setting: DevSettingName | undefined;
  /** Current values of the appliance, in seconds. */
  values: Readonly<Record<DevSettingName, number>>;
  onClose: () => void;
}

export function DevSettingDialog({ deviceId, setting, values, onClose }: Props) {
  const { updateSystem } = useSliceActions('Device');
  const { deviceFunctions } = useDevice({ deviceId });
  const [text, setText] = useState('');
  // The setting that the dialog shows. Unlike `setting`, it stays defined while the dialog closes.
  const [shown, setShown] = useState<DevSettingName>('dtInterval');
  const [wasOpen, setWasOpen] = useState(false);
  if (wasOpen !== Boolean(setting)) {
    setWasOpen(Boolean(setting));
    if (setting) {
      setShown(setting);
      setText('');
    }
  }
  const { title, max } = settings[shown];
  const seconds = Number(text);
  // Only allow whole seconds: appliances would treat half a second as 0.
  const isAllowed = Number.isInteger(seconds) && seconds > 0 && seconds <= max;

  function set() {
    onClose();
    if (shown === 'sleepTimeout')
      updateSystem({ deviceId, payload: { sleep_timeout: seconds }, command: 'system' });
    else deviceFunctions.setDtUpdateInterval({ dtIntervalInSeconds: seconds });
  }
  return (
    <DeprecatedModal
      isOpen={Boolean(setting)}
      size="small"
      title={title}
      subTitle={`Maximum: ${max} seconds`}
      onBackdropPress={onClose}
      buttons={[
        { text: 'CANCEL', color: 'neutral', onPress: onClose },
        { text: 'SET', color: 'primary', disabled: !isAllowed, onPress: set },
      ]}
    >
      <TextInput
        accessibilityLabel={title}
        value={text}
        onChangeText={setText}
        placeholder={String(values[shown])}
        keyboardType="numeric"
        autoFocus={true}
        autoCorrect={false}
      />
    </DeprecatedModal>
  );
}
