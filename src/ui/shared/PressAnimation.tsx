import type { ReactNode } from 'react';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const scaled = (scale: number, angle = 0) => ({ transform: [{ scale }, { rotate: `${angle}deg` }] });

const animations = {
  bounceIn: {
    from: { opacity: 0, ...scaled(0.3) },
    '20%': { opacity: 1, ...scaled(1.1) },
    '40%': scaled(0.9),
    '60%': scaled(1.03),
    '80%': scaled(0.97),
    to: { opacity: 1, ...scaled(1) },
  },
  tada: {
    from: scaled(1),
    '10%': scaled(0.9, -3),
    '30%': scaled(1.1, 3),
    '50%': scaled(1.1, -3),
    '70%': scaled(1.1, 3),
    '90%': scaled(1.1, -3),
    to: scaled(1),
  },
  swing: {
    from: scaled(1),
    '20%': scaled(1, 15),
    '40%': scaled(1, -10),
    '60%': scaled(1, 5),
    '80%': scaled(1, -5),
    to: scaled(1),
  },
} as const;

interface Props {
  animation: keyof typeof animations;
  /** Number of animations so far. Increase it to play another one. */
  playCount: number;
  children: ReactNode;
}

/** Plays a one-second animation in response to a press. */
export function PressAnimation({ animation, playCount, children }: Props) {
  const isMotionReduced = useReduceMotion();
  // Use a plain view until the first press: animated views slow down a list of cards, and most cards are never pressed.
  if (playCount === 0 || isMotionReduced) return <View>{children}</View>;
  return (
    <Animated.View key={playCount} style={{ animationName: animations[animation], animationDuration: 1000 }}>
      {children}
    </Animated.View>
  );
}
