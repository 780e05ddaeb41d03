/*
 * Shows a slider for the display brightness, with its value and its setter both taken from
 * `useDeviceSystem`. Without a connection the slider is disabled and the control is dimmed.
 */
import { View } from 'react-native';
import { useDeviceSystem } from '@/devices/settings/useDeviceSystem';
import { useTranslation } from '@/i18n/useTranslation';
import { useDevice } from '@/state/device/useDevice';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CustomSlider } from '@/ui/shared/slider/CustomSlider';
import { SettingRow, SettingsPage, type SettingsProps } from './SettingsPage';

/** Sets the display brightness of a cooker or an oven. */
export function BrightnessSettings({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'brightnessSettings' });
  const { isConnected } = useDevice({ deviceId });
  // `set` is called from `onSlidingComplete`, so a drag leads to one write at its end and not to
  // one for each step.
  const { brightness, set } = useDeviceSystem(deviceId);
  const styles = useStyles({ isConnected });
  return (
    <SettingsPage deviceId={deviceId} title={t('title')}>
      <SettingRow title={t('brightness')} isWide={true}>
        <View style={styles.control}>
          <Icon name="brightness" />
          <CustomSlider
            value={brightness}
            onSlidingComplete={(value) => set('brightness', value)}
            disabled={!isConnected}
            useBreakpointWidth={true}
            accessibilityLabel={t('brightness')}
          />
        </View>
      </SettingRow>
    </SettingsPage>
  );
}

/**
 * The opacity is on the parent of the icon and the slider, so both dim together. It only changes
 * the look: `disabled` on the slider is what blocks input.
 */
const useStyles = makeStyles(({ spacing }, { isConnected }: { isConnected: boolean }) => ({
  control: { flexDirection: 'row', alignItems: 'center', gap: spacing.s, opacity: isConnected ? 1 : 0.5 },
}));
