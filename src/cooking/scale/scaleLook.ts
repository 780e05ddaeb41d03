import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Design heights; the screen's height scales them all, so that the bowl keeps its shape. */
const CONTAINER_HEIGHT = 192;
const CONTAINER_WIDTH = 224;
const WEIGHT_HEIGHT = 154;
const WEIGHT_WIDTH = 216;
const SCALE_RADIUS = 30;

/** From here on there is too much in it. */
export const OVERFILLED = 1.05;
/** Near enough to the target. */
export const ENOUGH = 0.95;

/** A bowl that is open at its top. */
export const useScaleStyles = makeStyles(({ colors, dimensions, spacing }, border: ColorName) => {
  const h = dimensions.scaledHeight;
  const bottom = { borderBottomLeftRadius: h(SCALE_RADIUS), borderBottomRightRadius: h(SCALE_RADIUS) };
  return {
    container: {
      alignSelf: 'center',
      alignItems: 'center',
      justifyContent: 'flex-end',
      width: h(CONTAINER_WIDTH),
      height: h(CONTAINER_HEIGHT),
      overflow: 'hidden',
      borderWidth: 1,
      borderTopWidth: 0,
      borderColor: colors[border],
      ...bottom,
    },
    area: {
      width: h(WEIGHT_WIDTH),
      height: h(WEIGHT_HEIGHT),
      overflow: 'hidden',
      backgroundColor: colors.lowEmphasis,
      ...bottom,
    },
    fill: { width: '100%', height: '100%' },
    mask: { position: 'absolute', bottom: 0, width: h(WEIGHT_WIDTH), height: h(CONTAINER_HEIGHT) },
    gradient: { width: h(WEIGHT_WIDTH), height: h(CONTAINER_HEIGHT) - spacing.s },
    reading: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, justifyContent: 'center' },
  };
});
