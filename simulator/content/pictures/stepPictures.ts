import { cooker, dockedProbeLooks, hub, oven } from '../../../scripts/pictures/kit/appliances.ts';
import { disc, fill, line, type Picture, place, type Shape } from '../../../scripts/pictures/kit/drawing.ts';
import * as kit from '../../../scripts/pictures/kit/food.ts';
import { colors } from '../../../scripts/pictures/kit/palette.ts';
import { probe, probeLooks } from '../../../scripts/pictures/kit/probe.ts';
import { turnArrow } from '../../../scripts/pictures/kit/signs.ts';
import { board, bowl, grill, onTable, plate, pot, tray } from './dishes.ts';
import { carrotSlice, cookie, inRows, leaf, scatter, sprig, stewMeat } from './foods.ts';

/* Pictures of the steps of longer recipes: the pot, the grill or the tray in each step. */

const rawMeat = stewMeat.map((part) =>
  'fill' in part ? { ...part, fill: part.fill === colors.crust ? '#8E2630' : colors.rare } : part,
);
const onion: Shape = [line('#F4DFA8', 9, 'M-14 4C-8 -8 8 -8 14 4')];
const bubble: Shape = [fill('#FFFFFF2E', disc(0, 0, 12))];
const bean: Shape = [
  line('#3F8F46', 17, 'M-64 6C-30 -12 26 -12 64 8'),
  line('#6DB565', 5, 'M-52 0C-26 -12 22 -12 50 0'),
];
const salt: Shape = [fill(colors.white, disc(0, 0, 4))];
const chip: Shape = [fill('#5A3522', disc(0, 0, 13))];
const dough: Shape = [
  fill('#CFA468', disc(0, 4, 34)),
  fill('#E9C78F', disc(0, 0, 33)),
  fill('#5A3522', disc(-10, -8, 6), disc(12, 6, 7)),
];
const paleCookie: Shape = [
  fill('#D9AE72', disc(0, 3, 50)),
  fill('#F0D3A0', disc(0, 0, 48)),
  fill('#5A3522', disc(-16, -14, 8), disc(16, 12, 8), disc(12, -20, 6)),
];

const rareSteak = (x: number, y: number, scale = 1.9) => place(kit.steak('rare'), x, y, { scale });
const browned = (x: number, y: number, scale = 1.9) => place(kit.steak('well'), x, y, { scale });
/** A probe. Place the food next to it, so that its tip is in the food. */
const insertedProbe = (x: number, y: number) =>
  place(probe(probeLooks['TV12-PRC-01'], 3), x, y, { scale: 1.5 });

const sage = '#B7C4B1';
const cloth = '#8FA09A';
const sand = '#D5C2A8';

/** A wide dish, scaled down. Phones show a step's picture at half its height and cut off its sides. */
const whole = (color: string, dish: Shape) => onTable(color, [place(dish, 0, 0, { scale: 0.72 })]);

export const stepPictures: Record<string, Picture> = {
  'beef-stew-step-1': whole(
    sage,
    board(...inRows([place(rawMeat, 0, 0, { scale: 1.6 })], 5, 3, 112), ...scatter([salt], 40, 190)),
  ),
  'beef-stew-step-2': whole(sage, pot('#4A3324', ...scatter([stewMeat], 13, 165, 1.5))),
  'beef-stew-step-3': whole(sage, pot('#8F3B22', ...scatter([onion], 36, 184, 1.2))),
  'beef-stew-step-4': whole(sage, pot('#5E1A2A', ...scatter([bubble, onion, bubble], 34, 182))),
  'beef-stew-step-5': whole(
    sage,
    pot('#7A3A22', ...scatter([stewMeat, carrotSlice, stewMeat, leaf], 24, 172, 1.35)),
  ),
  'beef-stew-step-6': whole(sage, [place(cooker(), 0, 10, { scale: 2.3 })]),
  'beef-stew-step-8': whole(sage, pot('#A9BFC4', ...scatter([bean], 16, 130))),
  'beef-stew-step-9': whole(sage, [
    place(cooker(), 0, 40, { scale: 2 }),
    place(kit.steam(colors.white, 7), 0, -205, { scale: 1.6 }),
  ]),
  'beef-stew-step-10': onTable(sage, plate(...scatter([bean], 12, 120))),

  'ribeye-steak-step-1': whole(
    cloth,
    board(rareSteak(-150, 0), rareSteak(140, 0), ...scatter([salt], 60, 230)),
  ),
  'ribeye-steak-step-2': whole(cloth, grill()),
  'ribeye-steak-step-3': whole(cloth, board(rareSteak(-70, 0, 3), insertedProbe(170, 10))),
  'ribeye-steak-step-4': whole(
    cloth,
    board(
      ...(['rare', 'medium', 'well'] as const).map((done, index) =>
        place(kit.steak(done), (index - 1) * 205, 0, { scale: 1.5 }),
      ),
    ),
  ),
  'ribeye-steak-step-5': whole(cloth, grill(rareSteak(-170, -90), rareSteak(-170, 90))),
  'ribeye-steak-step-6': whole(cloth, [place(hub({ probes: dockedProbeLooks.third }), 0, 0, { scale: 2.4 })]),
  'ribeye-steak-turn': whole(
    cloth,
    grill(
      browned(-170, -90),
      browned(-170, 90),
      place(turnArrow(colors.white, true), 150, 0, { scale: 1.8 }),
    ),
  ),
  'ribeye-steak-step-7': whole(cloth, grill(browned(-170, -90), browned(-170, 90))),
  'ribeye-steak-sear': whole(cloth, grill(browned(165, -90), browned(165, 90))),
  'ribeye-steak-step-8': whole(
    cloth,
    grill(browned(165, -90), browned(165, 90), place(kit.steam('#FFFFFF99', 6), 160, 0, { scale: 2.4 })),
  ),
  'ribeye-steak-plate': onTable(cloth, plate(browned(0, -60), browned(0, 70))),
  'ribeye-steak-step-9': onTable(
    cloth,
    plate(browned(0, -60), browned(0, 70), place(sprig, 0, 0, { turn: 60, scale: 1.6 })),
  ),
  'ribeye-steak-step-10': whole(
    cloth,
    board(
      browned(0, 0, 3.4),
      line('#5A3522', 5, 'M-70 -70L-84 62', 'M-20 -74L-34 72', 'M30 -66L16 74', 'M80 -50L66 62'),
    ),
  ),

  'chocolate-chip-cookies-step-1': whole(sand, [place(oven(), 0, 0, { scale: 2.4 })]),
  'chocolate-chip-cookies-step-2': onTable(
    sand,
    bowl(
      '#F4DC9E',
      line('#FFF0C4', 16, 'M-110 20C-90 -120 110 -120 110 10C110 100 -50 90 -50 10C-50 -40 50 -40 40 20'),
    ),
  ),
  'chocolate-chip-cookies-step-3': onTable(sand, bowl('#E2BC80', ...scatter([chip], 34, 180))),
  'chocolate-chip-cookies-step-4': whole(sand, tray(...inRows(dough, 4, 3, 128))),
  'chocolate-chip-cookies-step-5': whole(sand, [
    place(oven({ food: [fill('#E9C78F', disc(-34, -5, 9), disc(0, -5, 9), disc(34, -5, 9))] }), 0, 0, {
      scale: 2.4,
    }),
  ]),
  'chocolate-chip-cookies-step-6': whole(sand, tray(...inRows(paleCookie, 4, 3, 128))),
  'chocolate-chip-cookies-step-9': onTable(sand, plate(...scatter([cookie], 6, 110, 1.3))),
};
