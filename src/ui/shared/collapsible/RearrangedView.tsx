import { type ReactNode, useEffect, useState } from 'react';
import Animated from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

interface Props {
  /** Change this value whenever the content is replaced. */
  arrangement: string | number;
  children?: ReactNode;
}

/** Time to lay out the new content while it is invisible. */
const LAYOUT_MS = 50;
const MOVE_MS = 250;
const FADE_MS = 200;

const moving = { transitionProperty: 'height', transitionDuration: MOVE_MS } as const;
const coming = {
  transitionProperty: 'opacity',
  transitionDuration: FADE_MS,
  transitionDelay: MOVE_MS / 2,
} as const;

/** Animates a change of its content. The views below glide to their new position, and the new content fades in. */
export function RearrangedView({ arrangement, children }: Props) {
  const isMotionReduced = useReduceMotion();
  const [height, setHeight] = useState(0);
  const [last, setLast] = useState({ arrangement, height });
  const [phase, setPhase] = useState<'resting' | 'held' | 'moving'>('resting');
  if (arrangement !== last.arrangement) {
    setLast({ arrangement, height });
    if (!isMotionReduced) setPhase('held');
  }
  useEffect(() => {
    if (phase === 'resting') return;
    const next =
      phase === 'held' ? (['moving', LAYOUT_MS] as const) : (['resting', MOVE_MS + FADE_MS] as const);
    const timer = setTimeout(setPhase, next[1], next[0]);
    return () => clearTimeout(timer);
  }, [phase]);

  const room = { height: phase === 'held' ? last.height : height, overflow: 'hidden' } as const;
  return (
    <Animated.View style={phase !== 'resting' && [room, phase === 'moving' && moving]}>
      <Animated.View
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[{ opacity: phase === 'held' ? 0 : 1 }, phase === 'moving' && coming]}
      >
        {children}
      </Animated.View>
    </Animated.View>
  );
}
