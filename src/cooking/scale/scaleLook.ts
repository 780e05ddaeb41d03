import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Sizes in the design. All of them are scaled by the screen's height, so that the bowl keeps its proportions. */
const CONTAINER_HEIGHT = 192;
const CONTAINER_WIDTH = 224;
const WEIGHT_HEIGHT = 154;
const WEIGHT_WIDTH = 216;
const SCALE_RADIUS = 30;

/** From this fraction of the target on, the bowl counts as overfilled. */
export const OVERFILLED_RATIO = 1.05;
/** From this fraction of the target on, the weight counts as reached. */
export const TARGET_REACHED_RATIO = 0.95;

/** Styles of a bowl that is open at the top. */
export const useBowlStyles = makeStyles(({ colors, dimensions, spacing }, border: ColorName) => {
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
