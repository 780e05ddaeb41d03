/*
 * Draws single foods as stacks of flat shapes and offers two ways to arrange them, `scatter` for
 * round dishes and `inRows` for trays. Both compute positions and turns from the index alone, so a
 * picture comes out the same each time. The shapes are constants built while the module loads;
 * those that contain others, such as `sprig` and `pizza`, have to come after their parts.
 * `toasted` recolours a finished food instead of drawing a new one.
 */
import { disc, fill, line, place, type Shape } from '../../../scripts/pictures/kit/drawing.ts';
import { colors } from '../../../scripts/pictures/kit/palette.ts';

/* Foods seen from above, centred on the origin, in addition to the foods of the picture kit. */

/** Spreads pieces evenly over a round dish, in a spiral like the seeds of a sunflower. */
export const scatter = (pieces: Shape[], count: number, radius: number, scale = 1): Shape =>
  Array.from({ length: count }, (_, index) => {
    // The square root gives each piece an equal share of the area; without it, they would crowd in
    // the middle. With 26 pieces and a radius of 172, the first lies at about 24 and the last at
    // about 170.
    const distance = radius * Math.sqrt((index + 0.5) / count);
    // 2.4 radians are about 137.5 degrees, the golden angle, which keeps pieces from lining up in
    // spokes.
    const angle = index * 2.4;
    // Pieces take turns, so listing one twice doubles its share. An empty list gives empty shapes.
    const piece = pieces[index % pieces.length] ?? [];
    return place(piece, distance * Math.cos(angle), distance * Math.sin(angle), { turn: index * 77, scale });
  });

/** Arranges pieces in rows, as on a baking tray. */
export const inRows = (piece: Shape, columns: number, lines: number, gap: number): Shape =>
  Array.from({ length: columns * lines }, (_, index) => {
    // Centres the row on 0: four columns with a gap of 128 lie at -192, -64, 64 and 192.
    const x = ((index % columns) - (columns - 1) / 2) * gap;
    const y = (Math.floor(index / columns) - (lines - 1) / 2) * gap;
    // Turning each piece differently hides that all are copies.
    return place(piece, x, y, { turn: index * 41 });
  });

export const leaf: Shape = [
  fill(colors.palm, 'M0 -16C11 -7 11 8 0 16C-11 8 -11 -7 0 -16Z'),
  line(colors.leaf, 2, 'M0 -11L0 12'),
];

/**
 * Six pairs of leaves; the right one sits 8 lower, so that they alternate.
 */
export const sprig: Shape = [
  line(colors.palm, 4, 'M0 62L0 -56'),
  ...[-48, -30, -12, 6, 24, 42].flatMap((y) => [
    place(leaf, -13, y, { turn: -52 }),
    place(leaf, 13, y + 8, { turn: 52 }),
  ]),
];

export const stewMeat: Shape = [
  fill(
    colors.crust,
    'M-24 -8C-24 -20 -14 -21 0 -21C18 -21 25 -18 25 -2C25 16 20 23 0 23C-18 23 -24 16 -24 -8Z',
  ),
  fill(colors.meat, 'M-21 -8C-21 -18 -12 -19 0 -19C15 -19 20 -16 20 -4C20 9 14 14 0 14C-14 14 -21 8 -21 -8Z'),
];

export const carrotSlice: Shape = [
  fill('#D65F0F', disc(0, 1, 19)),
  fill(colors.orange, disc(0, 0, 16)),
  fill('#FFB066', disc(0, 0, 6)),
];

export const mushroom: Shape = [
  fill('#C9AE92', 'M-26 2C-26 -22 26 -22 26 2C26 8 12 6 8 6L8 22C8 28 -8 28 -8 22L-8 6C-12 6 -26 8 -26 2Z'),
  fill('#F1E2CF', 'M-20 0C-18 -14 18 -14 20 0C12 2 6 2 4 4L4 20L-4 20L-4 4C-6 2 -12 2 -20 0Z'),
];

export const chickpea: Shape = [
  fill('#C98F3D', disc(0, 1, 13)),
  fill('#EBC07A', disc(-1, -1, 11)),
  fill('#C98F3D', disc(5, 4, 2)),
];

export const grain: Shape = [line('#FFF9EA', 7, 'M-7 0L7 0')];

export const lemon: Shape = [
  fill(colors.banana, disc(0, 0, 34)),
  fill('#FFF6CF', disc(0, 0, 29)),
  fill('#FFE27A', disc(0, 0, 25)),
  line('#FFF6CF', 4, 'M-25 0L25 0', 'M-12 -22L12 22', 'M12 -22L-12 22'),
];

export const potato: Shape = [
  fill(colors.goldenDark, 'M-38 6C-40 -20 -10 -30 14 -26C38 -22 42 6 30 20C14 32 -34 30 -38 6Z'),
  fill(colors.goldenLight, 'M-32 2C-32 -16 -8 -24 12 -21C30 -18 34 4 24 14C10 22 -30 22 -32 2Z'),
  fill(colors.golden, disc(-8, -4, 5), disc(12, 6, 4)),
];

export const cookie: Shape = [
  fill(colors.goldenDark, disc(0, 3, 54)),
  fill(colors.golden, disc(0, 0, 52)),
  fill(colors.goldenLight, disc(-4, -5, 40)),
  fill('#5A3522', disc(-18, -16, 8), disc(14, -22, 7), disc(24, 8, 8), disc(-4, 14, 9), disc(-30, 12, 6)),
];

const mozzarella: Shape = [fill('#F6E3B4', disc(2, 3, 36)), fill('#FFF8E6', disc(0, 0, 34))];

export const roll: Shape = [
  fill('#A9692C', disc(0, 3, 62)),
  fill('#D99A4E', disc(0, 0, 60)),
  fill('#EDBE7C', disc(0, 0, 40)),
  line('#D99A4E', 6, 'M-24 0L24 0'),
];

export const pizza: Shape = [
  fill(colors.goldenDark, disc(0, 5, 218)),
  fill(colors.golden, disc(0, 0, 214)),
  fill(colors.goldenLight, disc(-4, -6, 202)),
  fill(colors.chili, disc(0, 0, 178)),
  ...scatter([mozzarella], 11, 158),
  ...scatter([leaf], 7, 128, 1.9),
];

/** Returns toasted bread. `crumb` is its colour. */
export const toasted = (food: Shape, crumb: string): Shape =>
  food.map((part) => {
    // Strokes have no `fill` and stay as they are.
    if (!('fill' in part)) return part;
    // Finds the crumb by its colour and copies the part, so the shared bread keeps its own colour
    // for the next shade.
    if (part.fill === colors.crumb) return { ...part, fill: crumb };
    return part.fill === '#EBCB8F' ? { ...part, fill: '#5A34143D' } : part;
  });
