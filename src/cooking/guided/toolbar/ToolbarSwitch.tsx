import { memo, type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { Shield } from '@/ui/design/controls/Shield';
import { useIsUnread } from '@/ui/design/controls/useIsNew';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { useStable } from '@/ui/shared/useStable';

interface Props extends Omit<PressableOpacityProps, 'children' | 'disabled' | 'onPress' | 'role'> {
  accessibilityLabel: string;
  color?: ColorName;
  trackColor?: ColorName;
  thumbColor?: ColorName;
  icon?: AnyIconName;
  /** What the appliance reports. */
  value?: boolean;
  /** The appliance was told of a press and hasn't answered. */
  isPending?: boolean;
  /** Told where the switch stands, first of all when it comes. */
  onValueChange?: (value: boolean) => void;
  /** Told what the person wants. */
  onPress?: (value: boolean) => void;
}

/** An appliance that was told reports by then, or will not. */
const REPORT_LIMIT_MS = 10_000;
const SLIDE_MS = 900;
const THUMB_TRAVEL = 32.5;

/** Where the switch stands: where a person put it, until its appliance has had its say. */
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

/** Switches what an appliance does, in the toolbar of a recipe. */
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
  // A finger may be on its way when the switch comes.
  const isUnread = useIsUnread();

  useEffect(() => {
    onValueChange?.(isOn);
  }, [isOn, onValueChange]);

  const press = useStable(() => {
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
      {isUnread && <Shield />}
    </View>
  );
});
export default ToolbarSwitch;

interface TrackLook {
  isOn: boolean;
  color: ColorName;
  trackColor: ColorName;
}

export function StyledToolbarSwitchWrapper({ children, ...look }: TrackLook & { children: ReactNode }) {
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

const useTrackStyles = makeStyles(({ colors }, { isOn, color, trackColor }: TrackLook) => ({
  track: {
    width: 82,
    height: 48,
    // The outline lies within the inset, so that the thumb stays where it is.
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
