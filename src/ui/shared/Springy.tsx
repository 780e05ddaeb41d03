import type { ReactNode } from 'react';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const scaled = (scale: number, angle = 0) => ({ transform: [{ scale }, { rotate: `${angle}deg` }] });

const films = {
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
  film: keyof typeof films;
  /** How often the film has run; it runs anew with each higher number. */
  runs: number;
  children: ReactNode;
}

/** Answers a press by moving for a second. */
export function Springy({ film, runs, children }: Props) {
  const isStill = useReduceMotion();
  // What can move costs a list of cards much time, and most of it is never pressed.
  if (runs === 0 || isStill) return <View>{children}</View>;
  return (
    <Animated.View key={runs} style={{ animationName: films[film], animationDuration: 1000 }}>
      {children}
    </Animated.View>
  );
}
