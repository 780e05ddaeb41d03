/*
 * Builds the tableware that dishes are drawn on, and the table under it, from discs, boxes and
 * lines. Each function stacks its layers from the shadow upwards and appends the food last, so
 * that the food lies on top. All of them share coordinates with the origin in the middle of the
 * picture, which lets food centred on 0, 0 fit any of them. `onTable` then turns the finished
 * shape into a picture.
 */
import { box, disc, fill, line, picture, type Shape } from '../../../scripts/pictures/kit/drawing.ts';
import { materials } from '../../../scripts/pictures/kit/palette.ts';

const { graphite, steel, white, wood } = materials;
/**
 * Black with an alpha of 0x26, or 38 of 255: about 15 percent, so the table colour shows through.
 */
const SHADOW = '#00000026';

/** A picture in the size of a photo: a dish on a table, seen from above. */
export const onTable = (color: string, dish: Shape) =>
  picture(720, 540, fill(color, box(-360, -270, 720, 540)), ...dish);

/**
 * The contents have a radius of 198, so scattered food needs a smaller one.
 */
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

/**
 * The light top lies 6 higher than the shaded box and is 4 shorter, which leaves an edge of 10
 * visible below it.
 */
export const board = (...food: Shape): Shape => [
  fill(SHADOW, box(-312, -188, 640, 404, 40)),
  fill(wood.shade, box(-320, -196, 640, 400, 36)),
  fill(wood.light, box(-320, -202, 640, 396, 36)),
  line(wood.base, 6, 'M-290 -120L290 -120', 'M-290 -20L290 -20', 'M-290 90L290 90'),
  ...food,
];

/**
 * The inner surface spans 306 to each side, 198 up and 190 down.
 */
export const tray = (...food: Shape): Shape => [
  fill(SHADOW, box(-322, -208, 660, 444, 34)),
  fill(graphite.shade, box(-330, -216, 660, 440, 30)),
  fill(graphite.light, box(-330, -222, 660, 436, 30)),
  fill(graphite.base, box(-306, -198, 612, 388, 18)),
  ...food,
];

/** The cooker's open pot. */
export const pot = (content: string, ...food: Shape): Shape => [
  fill(SHADOW, disc(8, 18, 252)),
  fill(graphite.shade, disc(0, 4, 250), box(-300, -34, 60, 68, 20), box(240, -34, 60, 68, 20)),
  fill(graphite.base, disc(0, 0, 246)),
  fill(steel.shade, disc(0, 0, 222)),
  fill(steel.light, disc(0, 4, 214)),
  fill(content, disc(0, 6, 204)),
  ...food,
];

/** A grill with the fire on its right side. */
export const grill = (...food: Shape): Shape => [
  fill(SHADOW, box(-332, -226, 680, 474, 46)),
  fill(graphite.shade, box(-340, -236, 680, 474, 42)),
  fill('#2A211E', box(-316, -212, 632, 426, 26)),
  fill('#7A2B12', box(20, -212, 296, 426, 26)),
  ...[
    [70, -140],
    [190, -60],
    [110, 30],
    [240, 110],
    [80, 150],
    [250, -160],
  ].map(([x = 0, y = 0]) => fill('#E8641B', disc(x, y, 30))),
  line(
    steel.shade,
    9,
    ...[-280, -224, -168, -112, -56, 0, 56, 112, 168, 224, 280].map((x) => `M${x} -206L${x} 208`),
  ),
  ...food,
];
