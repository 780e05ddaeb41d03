import { cooker, fan, oven } from '../../../scripts/pictures/kit/appliances.ts';
import {
  box,
  disc,
  fill,
  line,
  oval,
  type Picture,
  picture,
  place,
  type Shape,
} from '../../../scripts/pictures/kit/drawing.ts';
import * as kit from '../../../scripts/pictures/kit/food.ts';
import { colors, materials } from '../../../scripts/pictures/kit/palette.ts';
import { probe, probeLooks } from '../../../scripts/pictures/kit/probe.ts';
import { emptyPot } from '../../../scripts/pictures/kit/things.ts';
import { board, bowl, onTable, plate, tray } from './dishes.ts';
import { carrotSlice, chickpea, grain, inRows, leaf, mushroom, potato, scatter, stewMeat } from './foods.ts';

/* Foods of the presets, centred on the origin and about 140 wide. */

const burger: Shape = [
  fill(colors.goldenDark, box(-60, 22, 120, 24, 12)),
  fill(colors.golden, box(-60, 20, 120, 20, [4, 4, 12, 12])),
  fill(colors.crust, box(-64, 4, 128, 20, 10)),
  fill(colors.banana, 'M-62 0L62 0L40 14L24 2L2 16L-18 2L-44 12Z'),
  fill(colors.leaf, 'M-66 -6C-50 -16 -40 0 -24 -6C-8 -14 4 2 20 -6C36 -14 50 0 66 -8L64 4L-64 4Z'),
  fill(colors.goldenDark, 'M-62 -8C-62 -40 -34 -52 0 -52C34 -52 62 -40 62 -8Z'),
  fill(colors.golden, 'M-60 -12C-58 -40 -32 -51 0 -51C32 -51 58 -40 60 -12Z'),
  fill(
    colors.crumb,
    ...[
      [-30, -32],
      [-8, -42],
      [16, -34],
      [36, -26],
      [-14, -24],
    ].map(([x = 0, y = 0]) => oval(x, y, 4.5, 2.6)),
  ),
];

const sausages: Shape = [-20, 20].flatMap((y) => [
  line(colors.crust, 34, `M-46 ${y + 6}C-20 ${y - 14} 20 ${y - 14} 46 ${y + 4}`),
  line(colors.meat, 26, `M-46 ${y + 4}C-20 ${y - 16} 20 ${y - 16} 46 ${y + 2}`),
  line('#FFFFFF40', 5, `M-40 ${y - 4}C-20 ${y - 18} 10 ${y - 20} 34 ${y - 10}`),
]);

const shrimp: Shape = [
  line(colors.salmon, 30, 'M36 -34C-6 -50 -46 -26 -42 10C-39 36 -12 46 12 36'),
  line(
    colors.salmonLine,
    5,
    'M-2 -52L-8 -28',
    'M-34 -38L-22 -18',
    'M-58 -4L-30 0',
    'M-48 32L-28 16',
    'M-16 54L-12 28',
  ),
  fill(colors.chili, 'M8 24L40 14L30 34L42 52L8 46Z'),
  fill(colors.black, disc(38, -40, 4)),
  line(colors.salmon, 4, 'M48 -38C62 -44 70 -56 70 -66', 'M48 -32C64 -34 74 -42 78 -52'),
];

const broccoli: Shape = [
  line(colors.lime, 24, 'M0 10L0 50', 'M0 24L-28 -2', 'M0 24L28 -2'),
  fill(
    colors.palm,
    disc(-36, -8, 26),
    disc(36, -8, 26),
    disc(-16, -30, 28),
    disc(18, -30, 28),
    disc(0, -8, 26),
  ),
  fill(
    colors.leaf,
    disc(-38, -14, 16),
    disc(30, -16, 17),
    disc(-18, -38, 16),
    disc(16, -38, 16),
    disc(-2, -14, 15),
  ),
];

const pepper: Shape = [
  fill(
    colors.chiliDark,
    'M-50 -14C-54 -40 -20 -40 0 -28C20 -40 54 -40 50 -14C48 22 34 52 14 50C6 48 -6 48 -14 50C-34 52 -48 22 -50 -14Z',
  ),
  fill(
    colors.chili,
    'M-46 -16C-48 -38 -20 -36 -4 -26C14 -36 40 -36 40 -14C38 18 26 46 10 44C2 42 -8 44 -14 46C-32 46 -44 18 -46 -16Z',
  ),
  line('#FFFFFF66', 7, 'M-32 -14C-32 4 -28 16 -22 26'),
  line(colors.palm, 11, 'M0 -30C0 -42 4 -50 14 -56'),
];

const apple: Shape = [
  fill(
    colors.chiliDark,
    'M0 -26C18 -44 54 -36 52 0C50 32 28 54 10 50C4 48 -4 48 -10 50C-28 54 -50 32 -52 0C-54 -36 -18 -44 0 -26Z',
  ),
  fill(
    colors.chili,
    'M-4 -24C14 -40 44 -32 42 0C40 28 24 46 8 44C2 42 -6 44 -12 46C-28 46 -46 28 -47 0C-48 -32 -20 -38 -4 -24Z',
  ),
  line('#FFFFFF66', 7, 'M-32 -8C-33 6 -28 16 -22 22'),
  line(colors.cacao, 6, 'M0 -26C0 -38 4 -46 10 -52'),
  place(leaf, 22, -46, { turn: 64, scale: 1.3 }),
];

const bacon: Shape = [-26, 0, 26].flatMap((y) => [
  line(
    colors.crust,
    21,
    `M-60 ${y}C-44 ${y - 12} -30 ${y - 12} -16 ${y}C-2 ${y + 12} 12 ${y + 12} 28 ${y}C40 ${y - 10} 50 ${y - 10} 60 ${y - 4}`,
  ),
  line(
    colors.fat,
    6,
    `M-60 ${y}C-44 ${y - 12} -30 ${y - 12} -16 ${y}C-2 ${y + 12} 12 ${y + 12} 28 ${y}C40 ${y - 10} 50 ${y - 10} 60 ${y - 4}`,
  ),
]);

const loaf: Shape = [
  fill(
    colors.goldenDark,
    'M-70 20C-74 -24 -36 -42 0 -42C36 -42 74 -24 70 20C68 38 40 42 0 42C-40 42 -68 38 -70 20Z',
  ),
  fill(
    colors.golden,
    'M-66 12C-66 -24 -34 -40 0 -40C34 -40 66 -24 66 12C58 28 30 30 0 30C-30 30 -58 28 -66 12Z',
  ),
  line(colors.crumb, 8, 'M-36 -20L-22 8', 'M-8 -28L6 4', 'M20 -26L34 2'),
];

const roll: Shape = [
  fill(colors.goldenDark, oval(0, 8, 52, 36)),
  fill(colors.golden, oval(0, 2, 51, 34)),
  fill(colors.goldenLight, oval(-10, -8, 30, 16)),
];

const cake: Shape = [
  fill(colors.goldenDark, 'M-64 20L56 -4L56 30L-64 46Z'),
  fill(colors.crumb, 'M-64 -10L56 -34L56 -2L-64 22Z'),
  fill('#FFF8E6', 'M-64 -12L10 -48C30 -46 46 -42 56 -36L-64 -8Z'),
  fill(colors.chili, disc(4, -40, 10), disc(28, -38, 8)),
];

const lasagna: Shape = [
  ...[26, 4, -18].flatMap((y) => [
    fill(colors.chili, box(-62, y + 6, 124, 18, 8)),
    fill(colors.goldenLight, box(-64, y, 128, 11, 5.5)),
  ]),
  fill(
    colors.banana,
    'M-64 -34L64 -34L64 -18C54 -8 44 -20 34 -14C20 -4 10 -20 -6 -14C-20 -8 -30 -22 -44 -12C-54 -8 -64 -16 -64 -22Z',
  ),
  fill(colors.goldenDark, disc(-32, -27, 6), disc(8, -28, 7), disc(42, -26, 5)),
];

const waffle: Shape = [
  fill(colors.goldenDark, box(-52, -46, 104, 100, 18)),
  fill(colors.golden, box(-52, -52, 104, 100, 18)),
  fill(
    colors.goldenDark,
    ...[-38, -14, 10].flatMap((x) => [-40, -16, 8].map((y) => box(x + 2, y + 2, 20, 20, 4))),
  ),
];

const fries: Shape = [
  ...[-40, -26, -12, 2, 16, 30].flatMap((x, index) => [
    fill(colors.goldenDark, box(x, -52 + (index % 3) * 9, 13, 74, 3)),
    fill(colors.banana, box(x, -52 + (index % 3) * 9, 9, 74, 3)),
  ]),
  fill(colors.chiliDark, 'M-50 -8C-20 8 20 8 50 -8L42 52L-42 52Z'),
  fill(colors.chili, 'M-50 -8C-20 8 14 8 34 0L28 52L-42 52Z'),
];

const nugget: Shape = [
  fill(colors.goldenDark, 'M-34 2C-34 -22 -10 -26 8 -22C30 -18 38 2 28 16C14 30 -32 28 -34 2Z'),
  fill(colors.golden, 'M-30 -2C-30 -20 -10 -24 6 -20C24 -16 32 -2 24 8C12 20 -26 20 -30 -2Z'),
  fill(colors.goldenLight, disc(-12, -8, 5), disc(8, -4, 4)),
];

const breast: Shape = [
  fill(
    colors.goldenDark,
    'M-66 6C-66 -30 -28 -44 6 -36C36 -28 70 -10 66 8C58 24 24 28 -2 38C-34 48 -66 38 -66 6Z',
  ),
  fill(
    colors.crumb,
    'M-60 2C-60 -28 -26 -39 6 -31C34 -24 62 -10 58 4C50 16 22 20 -4 30C-32 39 -60 30 -60 2Z',
  ),
  line(colors.goldenDark, 7, 'M-40 -14L-16 24', 'M-16 -24L8 16', 'M10 -24L32 8'),
];

const chop = (doneness: kit.Doneness): Shape => [
  line(colors.bone, 17, 'M-20 -14C-50 -30 -60 -44 -66 -58'),
  place(kit.steak(doneness), 12, 8, { scale: 0.82 }),
];

/** Colours of toast, from pale to dark. */
const shades = ['#F6E2B3', '#EBC684', '#D9A055', '#B06F30', '#6F3F1C'];
const browned = (bread: Shape, surface: string, index: number): Shape => [
  ...bread,
  place([{ ...fill(shades[index] ?? '', surface), opacity: 0.92 }], 0, 0),
];
const slice =
  'M-38 -11C-50 -18 -48 -38 -26 -38L26 -38C48 -38 50 -18 38 -11L38 32C38 35 37 36 34 36L-34 36C-37 36 -38 35 -38 32Z';
const toastShades = Object.fromEntries(
  shades.flatMap((_, index) => [
    [
      `img_toast_${index + 1}`,
      picture(320, 320, place(browned(kit.bread, slice, index), 0, 0, { scale: 2.6 })),
    ],
    [
      `img_bagel_${index + 1}`,
      picture(
        320,
        320,
        place(
          [
            ...browned(kit.bagel, oval(0, 0, 65, 33), index),
            fill(colors.goldenDark, oval(0, -1, 19, 9)),
            fill('#8E4F16', 'M-17 2C-12 -4 12 -4 17 2C12 10 -12 10 -17 2Z'),
          ],
          0,
          0,
          { scale: 2 },
        ),
      ),
    ],
  ]),
);

const grate: Shape = [
  line(materials.steel.shade, 8, 'M-58 30L58 30', 'M-40 30L-40 44', 'M0 30L0 44', 'M40 30L40 44'),
];

const pot = (sign: Shape): Shape => [
  place(emptyPot, 0, 18, { scale: 0.85 }),
  place(sign, 0, -36, { scale: 0.9 }),
];

const cup: Shape = [
  line(materials.steel.shade, 10, 'M40 -20C68 -24 68 22 38 20'),
  fill(materials.steel.shade, 'M-46 -40L44 -40L36 46L-38 46Z'),
  fill(materials.steel.light, 'M-46 -40L20 -40L14 46L-38 46Z'),
  line(materials.steel.shade, 5, 'M-40 -14L-20 -14', 'M-38 8L-24 8', 'M-36 28L-18 28'),
];

const shapes: Record<string, Shape> = {
  steak: kit.steak('rare'),
  roast: kit.roast('medium'),
  chop: chop('medium'),
  lamb: chop('rare'),
  drumstick: place(kit.drumstick, 0, 0, { scale: 0.9 }).shape,
  breast,
  burger,
  sausage: sausages,
  bacon,
  shrimp,
  nuggets: [place(nugget, -26, 16), place(nugget, 30, 22, { turn: 60 }), place(nugget, 4, -24, { turn: 20 })],
  broccoli,
  pepper,
  mushroom: [place(mushroom, 0, 0, { scale: 2 })],
  sweet_potato: [
    place(potato, 0, 0, { scale: 1.7 }),
    { ...fill('#C4512F', oval(0, 0, 52, 34)), opacity: 0.55 },
  ],
  fries,
  apple,
  bagel: kit.bagel,
  loaf,
  roll,
  waffle,
  cake,
  lasagna,
  oats: [place(bowl('#E3CDA0', ...scatter([grain], 70, 180, 1.7)), 0, 0, { scale: 0.3 })],
  lentils: [place(bowl('#8A4B32', ...scatter([chickpea], 40, 176, 1.4)), 0, 0, { scale: 0.3 })],
  stew: [
    place(bowl('#7A3A22', ...scatter([stewMeat, carrotSlice, stewMeat, leaf], 18, 170, 1.7)), 0, 0, {
      scale: 0.3,
    }),
  ],
  cup,
  oven: [place(oven(), 0, 0, { scale: 0.62 })],
  grill: [
    place(kit.flame, -34, -6, { scale: 0.75 }),
    place(kit.flame, 0, -10),
    place(kit.flame, 34, -6, { scale: 0.75 }),
    ...grate,
  ],
  airfry: [place(fan(colors.water), 0, 0, { scale: 1.2 })],
  pressure: [place(cooker(), 0, 0, { scale: 0.6 })],
  slow: pot([place(kit.flame, 0, 0, { scale: 0.5 })]),
  steam: pot(kit.steam(colors.water)),
  sous_vide: pot([place(kit.drop(), 0, 0, { scale: 0.8 })]),
};

export const presetPictures: Record<string, Picture> = {
  ...Object.fromEntries(
    Object.entries(shapes).map(([name, shape]) => [`ico_${name}`, picture(160, 160, ...shape)]),
  ),
  ...toastShades,
  img_egg: onTable(
    '#C9D3C0',
    plate(place(kit.egg, -56, 0, { scale: 3 }), place(kit.egg, 70, 30, { scale: 3, turn: 24 })),
  ),
  img_fries: onTable('#D5C2A8', tray(...inRows([place(fries, 0, 0, { scale: 0.9 })], 4, 2, 150))),
  img_insert_probe: onTable(
    '#B7C4B1',
    board(
      place(kit.roast('medium'), -60, 20, { scale: 2.8 }),
      place(probe(probeLooks['TV12-PRC-03']), 130, 0, { turn: -90, scale: 1.4 }),
    ),
  ),
};
