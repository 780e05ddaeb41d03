import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { Animated, Platform, type StyleProp, type ViewStyle } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

export interface ShakeHandle {
  shake: () => void;
}

interface Props {
  ref?: Ref<ShakeHandle>;
  /** Duration of one movement, in ms. */
  duration?: number;
  distance?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Shakes its content sideways to show that an input was rejected. */
export function Shake({ ref, duration = 50, distance = 10, style, children }: Props) {
  const isReduced = useReduceMotion();
  const [offset] = useState(() => new Animated.Value(0));
  useImperativeHandle(
    ref,
    () => ({
      shake() {
        if (isReduced) return;
        const legs = [-distance, distance, -distance, distance, 0];
        const useNativeDriver = Platform.OS !== 'web';
        Animated.sequence(
          legs.map((toValue) => Animated.timing(offset, { toValue, duration, useNativeDriver })),
        ).start();
      },
    }),
    [isReduced, distance, duration, offset],
  );
  return <Animated.View style={[style, { transform: [{ translateX: offset }] }]}>{children}</Animated.View>;
}
