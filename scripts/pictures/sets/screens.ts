/*
 * Builds the still pictures for the app's screens: tab icons, placeholders, examples, controls,
 * logos and shop signs. Most entries place kit shapes in a frame, while the tab icons reuse the
 * paths of the app's own drawings. The brand mark and the grocery bags are exported as well, so
 * that they can be drawn elsewhere as shapes and not as finished pictures.
 */
import type { Drawing } from '../../../src/assets/icons/drawing.ts';
import { tabBarDrawings } from '../../../src/assets/icons/tabBar.ts';
import { arc, box, cut, disc, fill, line, type Picture, picture, place, type Shape } from '../kit/drawing.ts';
import { bagel, plate, steak } from '../kit/food.ts';
import { colors, materials } from '../kit/palette.ts';
import { probe, probeArea, probeLooks, probeOutline } from '../kit/probe.ts';
import { badges, chefHat, ground, scale, sun } from '../kit/signs.ts';
import { bag, basket, carrot } from '../kit/things.ts';

/** Colour of pictures that views tint. Only their outline matters. */
const ANY = colors.white;

/**
 * The colour depends on the end of the name alone: gray for `Inactive`, lime for the rest. The
 * `fill` of a drawing is renamed to `area` because `fill` is already the imported function. The
 * frame is written out as 256 by 256, without `picture`, and the path is used at its own
 * coordinates.
 */
const tabs = Object.fromEntries(
  Object.entries<Drawing>(tabBarDrawings).map(([name, { fill: area = '' }]) => [
    `tabBar/${name}`,
    { width: 256, height: 256, shape: [cut(name.endsWith('Inactive') ? colors.gray : colors.lime, area)] },
  ]),
) as Record<string, Picture>;

/** The brand's T, with a probe as its stem. */
export const brandMark: Shape = [
  fill(colors.leaf, 'M-52 -44L52 -44L38 -18L-38 -18Z'),
  fill(colors.lime, 'M-16 -18L16 -18L16 28L0 54L-16 28Z'),
];
/** "Torvel" in round strokes, 40 high. */
const wordmark: Shape = [
  line(
    colors.leaf,
    8,
    'M-86 -16L-54 -16M-70 -16L-70 16',
    arc(-38, 5, 11, 0, 360),
    'M-16 -6L-16 16M-16 6C-16 -2 -10 -6 -3 -6',
    'M6 -6L16 16L26 -6',
    'M38 5L60 5C60 -10 38 -10 38 5C38 19 54 19 59 12',
    'M73 -18L73 16',
  ),
];

/**
 * These are functions because the load is drawn by the bag itself. Called without a load, as for
 * the shop pictures below, they pass undefined on to the kit.
 */
export const groceryBags = {
  instacart: (load?: Shape) =>
    bag(load, [place([fill(colors.leaf, disc(0, 0, 17)), place(carrot, 0, 1, { scale: 0.27 })], 0, 4)]),
  walmart: (load?: Shape) => basket(load, '#2F6FC4', '#1F4F92'),
};

/** A placeholder that fills its frame, for places that usually show a photo. */
const photoPlaceholder = (width: number, height: number, ...shape: Shape) =>
  picture(width, height, fill('#8A938F', box(-width / 2, -height / 2, width, height)), ...shape);

/**
 * The last two digits of the colour are its opacity: 0x59 of 255, about 35%, so the placeholder's
 * background shows through.
 */
const dish: Shape = [
  fill(
    '#FFFFFF59',
    'M-64 22C-64 -16 -36 -42 0 -42C36 -42 64 -16 64 22Z',
    disc(0, -50, 8),
    box(-78, 30, 156, 10, 5),
  ),
];

/**
 * The keys are picture names, and a slash in them is part of the name. On the dial of
 * `process/manual`, marks are 40 degrees apart and 12 wide, and the knob's turn of 40 matches the
 * last white one. `mask` leaves a border of 8 at the sides and the bottom and is open at the top,
 * since both boxes start at -96. In `logo_full`, the mark spans x from about -133 to -75 and the
 * word, before its stroke width, from about -66 to 119, inside a frame from -134 to 134. Changing
 * either scale means checking these spans again.
 */
export const screens: Record<string, Picture> = {
  ...tabs,
  'empty/place_holder': photoPlaceholder(320, 240, place(plate(), 0, 0, { scale: 1.15, opacity: 0.55 })),
  'empty/thumbnailMissing': photoPlaceholder(240, 240, place(dish, 0, 8, { scale: 1.1 })),
  'process/manual': photoPlaceholder(
    320,
    240,
    fill(materials.graphite.shade, disc(0, 4, 74)),
    fill(materials.graphite.base, disc(0, 0, 74)),
    line(colors.white, 6, ...[-120, -80, -40, 0, 40].map((turn) => arc(0, 0, 92, turn - 6, turn + 6))),
    line(colors.orange, 6, ...[80, 120].map((turn) => arc(0, 0, 92, turn - 6, turn + 6))),
    place(
      [fill(materials.steel.base, box(-13, -66, 26, 132, 13)), line(colors.orange, 7, 'M0 -52L0 -32')],
      0,
      0,
      { turn: 40 },
    ),
  ),
  probe: picture(60, 120, place(probeOutline(ANY), 0, 0, { scale: 1.2 })),
  probe_filled: picture(60, 120, place(probeArea(ANY), 0, 0, { scale: 1.2 })),
  probe_error: picture(
    240,
    240,
    ...ground(),
    place(probe(probeLooks['TV12-PRC-04']), -4, 4, { scale: 0.96, turn: -40 }),
    place(badges.alert, 64, 62, { scale: 1.35 }),
  ),
  'example/weight': picture(
    240,
    240,
    ...ground(),
    place(scale([place(steak(), 0, 0, { scale: 0.62 })]), 0, 14, { scale: 1.25 }),
  ),
  'example/recipe': photoPlaceholder(320, 240, place(plate(steak()), 0, 0, { scale: 1.4 })),
  'example/light': picture(240, 240, ...ground(), place(sun, 0, 0, { scale: 1.1 })),
  'example/icon': picture(240, 240, ...ground(), place(chefHat, 0, 4, { scale: 1.15 })),
  /** Covers a coloured block, except for the inside of a bowl. */
  mask: picture(216, 192, cut(ANY, box(-108, -96, 216, 192), box(-100, -96, 200, 184, [0, 0, 24, 24]))),
  'controls/play_circle': picture(
    48,
    48,
    fill(colors.leaf, disc(0, 0, 22)),
    fill(
      colors.white,
      'M-6 -9.5C-6 -11.5 -4 -12.5 -2.4 -11.4L11 -2C12.5 -1 12.5 1 11 2L-2.4 11.4C-4 12.5 -6 11.5 -6 9.5Z',
    ),
  ),
  'controls/scale': picture(48, 48, place(scale(), 0, -4, { scale: 0.34 })),
  logo_nb: picture(120, 120, ...brandMark),
  logo_full: picture(
    268,
    65,
    place(brandMark, -104, 0, { scale: 0.56 }),
    place(wordmark, 34, 0, { scale: 1.16 }),
  ),
  splash_icon: picture(240, 240, place(brandMark, 0, 0, { scale: 1.6 })),
  tagsPointerTail: picture(12, 24, fill(ANY, 'M-6 -12L-4 -10L5 -1.8C6.2 -0.8 6.2 0.8 5 1.8L-4 10L-6 12Z')),
  'shops/instacart': picture(128, 128, place(groceryBags.instacart(), 0, -8)),
  'shops/walmart': picture(128, 128, place(groceryBags.walmart(), 0, -4, { scale: 0.9 })),
  bagel_cut_side_up: picture(240, 180, place(bagel, 0, 6, { scale: 1.25 })),
};
