import { useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** The text below must stay easy to read. */
const SHADE = 0.24;
const SHOWN_MS = 4000;
const FADE_MS = 500;

/** Marks for a while the comment that somebody came for. */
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
