import type { ReactNode } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useFingerPan } from '@/ui/shared/useFingerPan';

interface LiftAreaProps {
  /** Called with the finger's distance from the top of the area, and from the top of the window. */
  onLift: (y: number, windowY: number) => void;
  /** Called with the finger's vertical distance from the place where it lifted the row. */
  onDrag: (distance: number) => void;
  onDrop: (isCancelled: boolean) => void;
  children: ReactNode;
}

/** Area with rows that the user lifts by holding a finger on them. */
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
