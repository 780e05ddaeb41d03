import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeTypes } from '@/ui/design/tokens/names';

/** Width in points of the shade around the frame. It reaches the edges of every screen. */
const SHADE = 2000;
const LINE = 2;

/** Dims the photo outside of the frame. */
export function CropOverlay({ size }: { size: number }) {
  const styles = useStyles({ size });
  return (
    <View pointerEvents="none" style={styles.shade}>
      <View style={styles.frame} />
    </View>
  );
}

const useStyles = makeStyles(({ colors, colorsOverride }, { size }: { size: number }) => ({
  shade: { position: 'absolute', borderWidth: SHADE, borderColor: colors.scrim, opacity: 0.8 },
  frame: {
    width: size,
    height: size,
    borderWidth: LINE,
    borderColor: colorsOverride('neutral', ThemeTypes.DARK),
  },
}));
