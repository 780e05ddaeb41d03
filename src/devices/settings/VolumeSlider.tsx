/*
 * Shows an appliance's volume as a slider beside a button that mutes it. Both work on the same two
 * settings from `useDeviceSystem`: the button flips `mute` alone, while the slider sets `volume`
 * and may flip `mute` as well.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useDevice } from '@/state/device/useDevice';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { CustomSlider } from '@/ui/shared/slider/CustomSlider';
import { useDeviceSystem } from './useDeviceSystem';

interface VolumeSliderProps {
  deviceId: string;
  disabled?: boolean;
  /** Whether the slider is shorter on very small screens and with large texts, to leave room for its label. */
  useBreakpointWidth?: boolean;
}

export const VolumeSlider = memo(function VolumeSlider({
  deviceId,
  disabled = false,
  useBreakpointWidth,
}: VolumeSliderProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSettingsDrawer' });
  const getAccessibleName = useAccessibilityNames();
  const { isConnected } = useDevice({ deviceId });
  // `mute` and `volume` are separate values. Muting leaves the volume as it is, so the slider
  // keeps its position and only changes colour.
  const { mute, volume, toggleMute, set } = useDeviceSystem(deviceId);
  // The connection is checked here as well as by the caller's `disabled`, so the controls are
  // locked offline even if the caller passes nothing.
  const styles = useStyles({ isConnected });

  // Runs when the slider is released. For example, a muted appliance moved to 30 is unmuted and
  // set to 30, and one that plays at 40 and is moved to 0 is muted and set to 0.
  const slide = (next: number) => {
    // Unmute the appliance when the user changes the volume. Mute it if the new volume is 0.
    if (mute || next === 0) toggleMute();
    set('volume', next);
  };

  // The icon shows the present state, but the label names what a press will do: a muted appliance
  // has the crossed-out sound icon and the label for unmuting.
  return (
    <View style={styles.row}>
      <PressableOpacity
        onPress={toggleMute}
        disabled={disabled || !isConnected}
        aria-label={mute ? getAccessibleName('unmute') : getAccessibleName('mute')}
        hitSlop={HIT_SLOP}
      >
        <Icon name={mute ? 'soundOff' : 'soundOn'} />
      </PressableOpacity>
      <CustomSlider
        value={volume}
        onSlidingComplete={slide}
        disabled={disabled || !isConnected}
        color={mute ? 'borderNeutral' : 'surfaceAccent'}
        useBreakpointWidth={useBreakpointWidth}
        accessibilityLabel={t('volume')}
      />
    </View>
  );
});

const useStyles = makeStyles(({ spacing }, { isConnected }: { isConnected: boolean }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.s, opacity: isConnected ? 1 : 0.7 },
}));
