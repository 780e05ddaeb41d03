import { useEffect, useState } from 'react';
import { Animated, Platform } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

const useNativeDriver = Platform.OS !== 'web';

interface TextRotatorProps {
  texts: readonly string[];
  textColors?: readonly ColorName[];
  /** Time between two changes, in ms. */
  interval?: number;
  /** Duration of each fade, in ms. */
  animationDuration?: number;
}

export function TextRotator({
  texts,
  textColors,
  interval = 5000,
  animationDuration = 300,
}: TextRotatorProps) {
  const [position, setPosition] = useState(0);
  const [opacity] = useState(() => new Animated.Value(1));
  // Compare the texts, not the array: a new array with the same texts must not restart the interval.
  const textsKey = texts.join('\n');
  const count = texts.length;
  // biome-ignore lint/correctness/useExhaustiveDependencies: new texts restart the interval
  useEffect(() => {
    if (count < 2) return;
    const fade = (toValue: number) =>
      timing(opacity, { toValue, duration: animationDuration, useNativeDriver });
    const timer = setInterval(() => {
      fade(0).start(({ finished }) => {
        if (!finished) return;
        setPosition((shown) => (shown + 1) % count);
        fade(1).start();
      });
    }, interval);
    return () => {
      clearInterval(timer);
      opacity.stopAnimation();
      opacity.setValue(1);
    };
  }, [textsKey, count, interval, animationDuration, opacity]);

  const index = count > 0 ? position % count : 0;
  return (
    <Animated.View style={{ opacity }}>
      <Typography
        // Screen readers read all texts together instead of each change.
        aria-label={texts.join(', ')}
        variant="subheadline"
        mode="regular"
        color={textColors?.[index] ?? 'textSecondary'}
      >
        {texts[index]}
      </Typography>
    </Animated.View>
  );
}
