/*
 * Shows the volume, the voice notifications and the vibration of an oven. The two switches read
 * their state and their toggles from `useDeviceSystem` and are disabled without a connection. The
 * volume slider gets just the `deviceId` and is not controlled from here.
 */
import { useDeviceSystem } from '@/devices/settings/useDeviceSystem';
import { VolumeSlider } from '@/devices/settings/VolumeSlider';
import { useTranslation } from '@/i18n/useTranslation';
import { useDevice } from '@/state/device/useDevice';
import { OnOffButton } from '@/ui/shared/buttons/OnOffButton';
import { SettingRow, SettingsPage, type SettingsProps } from './SettingsPage';

/** Settings for an oven's sounds and vibration. */
export function SoundSettings({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'soundSettings' });
  const { isConnected } = useDevice({ deviceId });
  const settings = useDeviceSystem(deviceId);
  // The rows all have a description, so with large texts their controls move below the title
  // without `isWide`.
  return (
    <SettingsPage deviceId={deviceId} title={t('title')}>
      <SettingRow title={t('volume')} description={t('volumeDescription')}>
        <VolumeSlider deviceId={deviceId} useBreakpointWidth={true} />
      </SettingRow>
      <SettingRow title={t('voiceNotification')} description={t('voiceNotificationDescription')}>
        <OnOffButton
          label={t('voiceNotification')}
          isOn={settings.voice_notification}
          disabled={!isConnected}
          onPress={settings.toggleVoiceNotification}
        />
      </SettingRow>
      <SettingRow title={t('vibration')} description={t('vibrationDescription')}>
        <OnOffButton
          label={t('vibration')}
          isOn={settings.haptic}
          disabled={!isConnected}
          onPress={settings.toggleHaptic}
        />
      </SettingRow>
    </SettingsPage>
  );
}
