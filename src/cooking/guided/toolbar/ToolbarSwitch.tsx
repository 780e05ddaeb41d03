import { memo, type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { PressBlocker } from '@/ui/design/controls/PressBlocker';
import { useHasJustOpened } from '@/ui/design/controls/useIsNew';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Props extends Omit<PressableOpacityProps, 'children' | 'disabled' | 'onPress' | 'role'> {
  accessibilityLabel: string;
  color?: ColorName;
  trackColor?: ColorName;
  thumbColor?: ColorName;
  icon?: AnyIconName;
  /** The state that the appliance reports. */
  value?: boolean;
  /** Whether the appliance was sent a command and hasn't responded yet. */
  isPending?: boolean;
  /** Called with the switch's position, also when the switch appears. */
  onValueChange?: (value: boolean) => void;
  /** Called with the state that the user wants. */
  onPress?: (value: boolean) => void;
}

/** Time in ms within which an appliance reports that it has executed a command. */
const REPORT_LIMIT_MS = 10_000;
const SLIDE_MS = 900;
const THUMB_TRAVEL = 32.5;

/**
 * Returns the switch's position. Until the appliance has responded, this is the user's choice. After that, it is the
 * reported state.
 */
function usePosition(value: boolean, isPending: boolean) {
  const [seen, setSeen] = useState({ value, isPending });
  const [wanted, setWanted] = useState<boolean>();
  if (value !== seen.value || isPending !== seen.isPending) {
    setSeen({ value, isPending });
    if (!isPending) setWanted(undefined);
  }
  useEffect(() => {
    if (wanted === undefined || isPending) return;
    const timer = setTimeout(() => setWanted(undefined), REPORT_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [wanted, isPending]);
  return { isOn: wanted ?? value, setWanted };
}

const ToolbarSwitch = memo(function ToolbarSwitch({
  color = 'text',
  trackColor = 'bgMain',
  thumbColor = 'neutral',
  icon,
  value = false,
  isPending = false,
  onValueChange,
  onPress,
  ...rest
}: Props) {
  const { isOn, setWanted } = usePosition(value, isPending);
  // Ignore presses right after the switch has appeared. The user may have been about to press something else.
  const hasJustOpened = useHasJustOpened();

  useEffect(() => {
    onValueChange?.(isOn);
  }, [isOn, onValueChange]);

  const press = useStableCallback(() => {
    setWanted(!isOn);
    onPress?.(!isOn);
  });
  return (
    <View>
      <PressableOpacity
        {...rest}
        role="switch"
        aria-checked={isOn}
        activeOpacity={1}
        isOnce={true}
        onPress={press}
      >
        <StyledToolbarSwitchWrapper isOn={isOn} color={color} trackColor={trackColor}>
          <ThumbWrapper isOn={isOn} thumbColor={thumbColor}>
            {icon && <DeprecatedIcon name={icon} size={24} color={color} />}
          </ThumbWrapper>
        </StyledToolbarSwitchWrapper>
      </PressableOpacity>
      {hasJustOpened && <PressBlocker />}
    </View>
  );
});
export default ToolbarSwitch;

interface TrackStyleProps {
  isOn: boolean;
  color: ColorName;
  trackColor: ColorName;
}

export function StyledToolbarSwitchWrapper({ children, ...look }: TrackStyleProps & { children: ReactNode }) {
  return <View style={useTrackStyles(look).track}>{children}</View>;
}

interface ThumbProps {
  isOn: boolean;
  thumbColor: ColorName;
  children?: ReactNode;
}

export function ThumbWrapper({ isOn, thumbColor, children }: ThumbProps) {
  const styles = useThumbStyles({ thumbColor });
  const left = useSharedValue(0);
  useEffect(() => {
    left.value = withTiming(isOn ? THUMB_TRAVEL : 0, { duration: SLIDE_MS });
  }, [isOn, left]);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: left.value }] }));
  return <Animated.View style={[styles.thumb, place]}>{children}</Animated.View>;
}

const useTrackStyles = makeStyles(({ colors }, { isOn, color, trackColor }: TrackStyleProps) => ({
  track: {
    width: 82,
    height: 48,
    // The border takes part of the padding, so that the thumb doesn't move.
    padding: isOn ? 3 : 2,
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors[isOn ? color : trackColor],
    ...(!isOn && border(1, 'solid', colors[color])),
  },
}));

const useThumbStyles = makeStyles(({ colors }, { thumbColor }: { thumbColor: ColorName }) => ({
  thumb: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors[thumbColor],
  },
}));
