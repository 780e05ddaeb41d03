import type { ReactNode } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useFingerPan } from '@/ui/shared/useFingerPan';

interface LiftAreaProps {
  /** Where the finger is, from the top of the area and of the window. */
  onLift: (y: number, windowY: number) => void;
  /** How far the finger is from where it lifted, on the screen. */
  onDrag: (distance: number) => void;
  onDrop: (isCancelled: boolean) => void;
  children: ReactNode;
}

/** Rows that a resting finger lifts. */
export function LiftArea({ onLift, onDrag, onDrop, children }: LiftAreaProps) {
  const { gesture } = useFingerPan({
    enabled: true,
    onGestureStart: ({ y, absoluteY }) => onLift(y, absoluteY),
    onGestureChange: ({ translationY }) => onDrag(translationY),
    onGestureEnd: onDrop,
  });
  return (
    <GestureDetector gesture={gesture}>
      <View collapsable={false}>{children}</View>
    </GestureDetector>
  );
}
