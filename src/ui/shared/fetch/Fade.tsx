import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { timing } from '@/ui/design/controls/motion';
import { commonStyles } from '@/ui/design/theme/commonStyles';

const fadeTo = (opacity: Animated.Value, toValue: number) =>
  timing(opacity, { toValue, duration: 300, useNativeDriver: true });

/** Fades in when it is first drawn. */
export function FadeIn({ children }: { children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const fade = fadeTo(opacity, 1);
    fade.start();
    return () => fade.stop();
  }, [opacity]);
  return <Animated.View style={[commonStyles.flex1, { opacity }]}>{children}</Animated.View>;
}

/** Is there at once, and fades out over whatever takes its place. */
export function FadeOut({ isShown, children }: { isShown: boolean; children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(1));
  const [isDrawn, setDrawn] = useState(isShown);
  useLayoutEffect(() => {
    if (isShown) {
      opacity.setValue(1);
      setDrawn(true);
      return;
    }
    const fade = fadeTo(opacity, 0);
    fade.start(({ finished }) => finished && setDrawn(false));
    return () => fade.stop();
  }, [isShown, opacity]);

  if (!isShown && !isDrawn) return null;
  return (
    <Animated.View
      {...outOfSight(!isShown)}
      pointerEvents={isShown ? 'auto' : 'none'}
      style={[isShown ? commonStyles.flex1 : StyleSheet.absoluteFill, { opacity }]}
    >
      {children}
    </Animated.View>
  );
}
