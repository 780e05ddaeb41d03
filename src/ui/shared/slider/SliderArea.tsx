import { createContext, type ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import { useFingerPan } from '@/ui/shared/useFingerPan';

interface Props {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * In browsers a gesture misses the move in which the finger leaves its view. After a quick start from the thumb the area's has
 * begun first, and the slider's must be free to follow.
 */
export const SliderAreaContext = createContext<PanGesture | undefined>(undefined);

/** Around a slider on a page that a swipe leaves: a finger that starts beside the thumb means the slider too. */
export function SliderArea({ style, children }: Props) {
  const { gesture } = useFingerPan({ enabled: true, holdDuration: 0 });
  return (
    <GestureDetector gesture={gesture}>
      <View style={style}>
        <SliderAreaContext value={gesture}>{children}</SliderAreaContext>
      </View>
    </GestureDetector>
  );
}
