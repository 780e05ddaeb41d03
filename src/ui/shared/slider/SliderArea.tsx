import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { usePanGesture } from '@/ui/shared/usePanGesture';

interface Props {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Around a slider on a page that a swipe leaves: a finger that starts beside the thumb means the slider too. */
export function SliderArea({ style, children }: Props) {
  const { gesture } = usePanGesture({ enabled: true, holdDuration: 0 });
  return (
    <GestureDetector gesture={gesture}>
      <View style={style}>{children}</View>
    </GestureDetector>
  );
}
