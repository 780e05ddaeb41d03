/*
 * Draws a two-colour gradient and fades to a new one when the colours change. The gradients are
 * layers in state, at most two: the one that leaves and the one that arrives. Each is drawn by a
 * helper that turns two points into a CSS angle. With reduced motion, just the newest layer is
 * rendered, without a fade.
 */
import { memo, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

interface Point {
  x: number;
  y: number;
}

interface GradientHelperProps {
  color1: string;
  color2: string;
  /** Start and end of the gradient as fractions of the view's size, from its upper left corner. */
  start?: Point;
  end?: Point;
  style?: StyleProp<ViewStyle>;
}

const filling: ViewStyle = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 };

export function GradientHelper({
  color1,
  color2,
  start = { x: 0, y: 0 },
  end = { x: 0, y: 1 },
  style = filling,
}: GradientHelperProps) {
  // Add 90 degrees, because an angle of 0 points upwards in CSS.
  const angle = (Math.atan2(end.y - start.y, end.x - start.x) * 180) / Math.PI + 90;
  return <View style={[style, { backgroundImage: `linear-gradient(${angle}deg, ${color1}, ${color2})` }]} />;
}

const fadeIn = { animationDuration: 300, animationName: { from: { opacity: 0 }, to: { opacity: 1 } } };
/**
 * The plain opacity of 0 applies once the animation is over. Without it, the old layer would jump
 * back to full opacity.
 */
const fadeOut = {
  opacity: 0,
  animationDuration: 300,
  animationName: { from: { opacity: 1 }, to: { opacity: 0 } },
};

type Pair = readonly [top: string, bottom: string];

interface AnimatedGradientProps {
  colors: Pair;
  style?: StyleProp<ViewStyle>;
}

const isSame = (pair: Pair, other: Pair) => pair[0] === other[0] && pair[1] === other[1];

/** Vertical gradient. When its colours change, the old and the new gradient cross-fade. */
export const AnimatedGradient = memo(function AnimatedGradient({
  colors,
  style = filling,
}: AnimatedGradientProps) {
  const isMotionReduced = useReduceMotion();
  const [layers, setLayers] = useState([{ id: 0, pair: colors }]);
  const last = layers.at(-1);
  // Setting state while rendering makes React render again at once, and the condition is then
  // false, so this can't loop. The last layer keeps its id and thus its mounted view. If a third
  // pair arrives during a fade, the oldest layer is dropped.
  if (last && !isSame(last.pair, colors)) setLayers([last, { id: last.id + 1, pair: colors }]);
  return (
    <View style={style}>
      {layers.slice(isMotionReduced ? -1 : 0).map(({ id, pair: [top, bottom] }, index) => (
        <Animated.View
          key={id}
          style={[filling, layers.length > 1 && !isMotionReduced && (index > 0 ? fadeIn : fadeOut)]}
        >
          <GradientHelper color1={top} color2={bottom} />
        </Animated.View>
      ))}
    </View>
  );
});
