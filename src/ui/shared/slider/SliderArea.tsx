import { createContext, type ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import { useFingerPan } from '@/ui/shared/useFingerPan';

interface Props {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Gesture of the area around the slider. The slider lets its own gesture run together with this one. Otherwise, after a
 * quick start, browsers would begin the area's gesture first, and the thumb wouldn't move.
 */
export const SliderAreaContext = createContext<PanGesture | undefined>(undefined);

/**
 * Area around a slider, for pages that the user closes with a swipe. A drag that misses the thumb then doesn't close
 * the page.
 */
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
