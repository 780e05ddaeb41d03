import { box, disc, fill, line, picture, type Shape } from '../../../scripts/pictures/kit/drawing.ts';
import { materials } from '../../../scripts/pictures/kit/palette.ts';

const { graphite, white, wood } = materials;
const SHADOW = '#00000026';

/** A photo's place: something on a table, from above. */
export const onTable = (color: string, dish: Shape) =>
  picture(720, 540, fill(color, box(-360, -270, 720, 540)), ...dish);

export const bowl = (content: string, ...food: Shape): Shape => [
  fill(SHADOW, disc(6, 16, 244)),
  fill(white.shade, disc(0, 4, 238)),
  fill(white.light, disc(0, 0, 236)),
  fill(white.shade, disc(0, 0, 204)),
  fill(content, disc(0, 3, 198)),
  ...food,
];

export const plate = (...food: Shape): Shape => [
  fill(SHADOW, disc(6, 16, 250)),
  fill(white.shade, disc(0, 4, 246)),
  fill(white.light, disc(0, 0, 244)),
  fill(white.base, disc(0, 0, 184)),
  ...food,
];

export const board = (...food: Shape): Shape => [
  fill(SHADOW, box(-312, -188, 640, 404, 40)),
  fill(wood.shade, box(-320, -196, 640, 400, 36)),
  fill(wood.light, box(-320, -202, 640, 396, 36)),
  line(wood.base, 6, 'M-290 -120L290 -120', 'M-290 -20L290 -20', 'M-290 90L290 90'),
  ...food,
];

export const tray = (...food: Shape): Shape => [
  fill(SHADOW, box(-322, -208, 660, 444, 34)),
  fill(graphite.shade, box(-330, -216, 660, 440, 30)),
  fill(graphite.light, box(-330, -222, 660, 436, 30)),
  fill(graphite.base, box(-306, -198, 612, 388, 18)),
  ...food,
];
