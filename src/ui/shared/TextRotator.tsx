import { useEffect, useState } from 'react';
import { Animated, Platform } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

const useNativeDriver = Platform.OS !== 'web';

interface TextRotatorProps {
  texts: readonly string[];
  /** Of each text. */
  textColors?: readonly ColorName[];
  /** Between two changes, in ms. */
  interval?: number;
  /** Of each fade, in ms. */
  animationDuration?: number;
}

/** Several short texts that take turns in one place. */
export function TextRotator({
  texts,
  textColors,
  interval = 5000,
  animationDuration = 300,
}: TextRotatorProps) {
  const [position, setPosition] = useState(0);
  const [opacity] = useState(() => new Animated.Value(1));
  // Lists are often made anew with the same texts, which must not hold up the change.
  const words = texts.join('\n');
  const count = texts.length;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other texts are shown for a whole interval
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
  }, [words, count, interval, animationDuration, opacity]);

  const index = count > 0 ? position % count : 0;
  return (
    <Animated.View style={{ opacity }}>
      <Typography
        // A screen reader reads them all at once.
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
