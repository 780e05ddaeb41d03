import { useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Initial opacity of the highlight. The text below it must stay readable. */
const SHADE = 0.24;
const SHOWN_MS = 4000;
const FADE_MS = 500;

/** Highlights one comment, for example the one that a notification refers to, then fades out. */
export function Highlight() {
  const styles = useStyles();
  const [opacity] = useState(() => new Animated.Value(SHADE));
  const [isOver, setOver] = useState(false);
  useEffect(() => {
    const fade = timing(opacity, {
      toValue: 0,
      delay: SHOWN_MS,
      duration: FADE_MS,
      useNativeDriver: Platform.OS !== 'web',
    });
    fade.start(({ finished }) => finished && setOver(true));
    return () => fade.stop();
  }, [opacity]);
  return isOver ? null : (
    <Animated.View pointerEvents="none" testID="Highlight" style={[styles.band, { opacity }]} />
  );
}

const useStyles = makeStyles(({ colors }) => ({
  band: { ...StyleSheet.absoluteFill, backgroundColor: colors.surfaceSecondary },
}));
