/*
 * Draws one icon and rotates it by half a turn, driven by an animated value that follows
 * `isExpanded`.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, Platform } from 'react-native';
import { Icon } from '@/ui/design/controls/Icon';
import { timing } from '@/ui/design/controls/motion';
import type { ColorName } from '@/ui/design/tokens/colors';

const TURN_MS = 200;

interface AnimatedAccordionIconProps {
  isExpanded: boolean;
  iconColor?: ColorName;
  iconSize?: number;
}

/** The chevron of a collapsible section. It turns when the section opens or closes. */
export const AnimatedAccordionIcon = memo(function AnimatedAccordionIcon({
  isExpanded,
  iconColor = 'surfaceNeutral',
  iconSize,
}: AnimatedAccordionIconProps) {
  // Starts at the end that matches the first `isExpanded`, so a section that is open from the
  // start shows no turn.
  const [turn] = useState(() => new Animated.Value(Number(isExpanded)));
  useEffect(() => {
    const turning = timing(turn, {
      toValue: Number(isExpanded),
      duration: TURN_MS,
      useNativeDriver: Platform.OS !== 'web',
    });
    turning.start();
    // Stops a turn that is still running before the next one starts, and on unmount.
    return () => turning.stop();
  }, [turn, isExpanded]);

  // Halfway, at 0.5, the icon stands at 90°.
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });
  return (
    <Animated.View style={{ alignSelf: 'center', transform: [{ rotate }] }}>
      <Icon name="accordionOpen" color={iconColor} size={iconSize} />
    </Animated.View>
  );
});
