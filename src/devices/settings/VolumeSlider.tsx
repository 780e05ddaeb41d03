import { memo } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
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
  /** Makes the slider shorter where its label needs the room. */
  useBreakpointWidth?: boolean;
}

/** How loud an appliance is, with the button that mutes it. */
export const VolumeSlider = memo(function VolumeSlider({
  deviceId,
  disabled = false,
  useBreakpointWidth,
}: VolumeSliderProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSettingsDrawer' });
  const speak = useSpokenNames();
  const { isConnected } = useDevice({ deviceId });
  const { mute, volume, toggleMute, set } = useDeviceSystem(deviceId);
  const styles = useStyles({ isConnected });

  const slide = (next: number) => {
    // A person who moves the volume wants to hear it, and none at all is the same as muted.
    if (mute || next === 0) toggleMute();
    set('volume', next);
  };

  return (
    <View style={styles.row}>
      <PressableOpacity
        onPress={toggleMute}
        disabled={disabled || !isConnected}
        aria-label={mute ? speak('unmute') : speak('mute')}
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
