/*
 * Builds the still pictures of the appliances, keyed by folder and name. Hubs seen from above come
 * from combining an edition (body, probes, generation) with a number of nests, while the oven's
 * accessories share one tray outline and its bars. Both groups are collected under short names
 * first, and `under` then adds the folder and an ending as they join `appliances`. Shapes are
 * painted in the order given, so shaded undersides come before the lighter parts that cover them.
 */
import { cooker, dockedProbeLooks, hub, hubAtAngle, hubCover, oven } from '../kit/appliances.ts';
import { box, disc, fill, line, oval, type Picture, picture, place, type Shape } from '../kit/drawing.ts';
import { chicken, egg } from '../kit/food.ts';
import { colors, type Material, materials } from '../kit/palette.ts';
import { type ProbeGeneration, type ProbeLook, probe, probeLooks } from '../kit/probe.ts';

const { graphite, silver, steel, white, navy, red, wood, night } = materials;

/**
 * What tells one hub from another apart from its number of nests, which `overhead` takes
 * separately.
 */
interface HubEdition {
  body: Material;
  /**
   * In the order of the nests. `overhead` cuts the list but never fills it up, so it needs at
   * least as many looks as the largest number of nests drawn.
   */
  probes: readonly ProbeLook[];
  generation: ProbeGeneration;
  /**
   * Decoration for the body; only the hubs made by `special` have one.
   */
  print?: Shape;
}

const star = 'M0 -8L2 -2.6L7.6 -2.5L3.1 1L4.7 6.5L0 3.2L-4.7 6.5L-3.1 1L-7.6 -2.5L-2 -2.6Z';
const stars = (color: string): Shape => [-24, 0, 24].map((x) => place([fill(color, star)], x, 0));
/**
 * Four slanted bands, 10 wide and 20 apart, so the gaps are as wide as the bands. The first runs
 * from x = -40 at the bottom to -30 at the top, and the last ends at 40.
 */
const stripes = (color: string): Shape => [
  fill(color, ...[-40, -20, 0, 20].map((x) => `M${x} 7L${x + 10} -7L${x + 20} -7L${x + 10} 7Z`)),
];

/**
 * Three looks, to match the three nests that `special` asks for.
 */
const anniversary = [probeLooks['TV12-PRC-00-B'], probeLooks['TV12-PRC-02-R'], probeLooks['TV12-PRC-05-W']];
const first: HubEdition = { body: wood, probes: dockedProbeLooks.first, generation: 1 };
const black: HubEdition = { body: graphite, probes: dockedProbeLooks.second, generation: 2 };
/**
 * Leaves out the first look, because two of the editions below put their own probe in the first
 * nest and share the rest.
 */
const [, ...coloured] = dockedProbeLooks.third;
/**
 * The keys are endings of model names: `-C446` with two nests becomes `TV12-2C-HUB-C446`.
 */
const editions = {
  '': { body: graphite, probes: dockedProbeLooks.third, generation: 3 },
  '-C446': { body: night, probes: [probeLooks['TV12-PRC-01-C446'], ...coloured], generation: 3 },
  '-CCG1': { body: silver, probes: [probeLooks['TV12-PRC-01-CCG1'], ...coloured], generation: 3 },
} satisfies Record<string, HubEdition>;

/**
 * The number of probes passed on is what sets the size: `black` with 2 nests hands only its first
 * two looks to `hub`.
 */
const overhead = ({ probes, ...look }: HubEdition, nests: number): Picture =>
  picture(240, 240, ...hub({ ...look, probes: probes.slice(0, nests) }));

const special = (body: Material, print: Shape) =>
  overhead({ body, probes: anniversary, generation: 3, print }, 3);

/**
 * The nested loops give twelve names, four sizes times three editions. The special hubs have names
 * of their own and follow after them.
 */
const hubs: Record<string, Picture> = {
  'TV12-1-HUB': overhead(first, 1),
  'TV12-1B-HUB': overhead(black, 1),
  'TV12-2B-HUB': overhead(black, 2),
  'TV12-3B-HUB': overhead(black, 3),
  ...Object.fromEntries(
    [1, 2, 3, 4].flatMap((nests) =>
      Object.entries(editions).map(([name, edition]) => [
        `TV12-${nests}C-HUB${name}`,
        overhead(edition, nests),
      ]),
    ),
  ),
  'TV12-3C-HUB-STR-B': special(navy, stars(colors.white)),
  'TV12-3C-HUB-STR-W': special(white, stars(navy.base)),
  'TV12-3C-HUB-STP-R': special(red, stripes(colors.white)),
  'TV12-3C-HUB-STP-W': special(white, stripes(red.base)),
};

/** The oven's accessories, seen at an angle: 200 wide, with their front edge at y = 40. */
const accessory = (...shape: Shape) => picture(240, 160, ...shape);
/**
 * Rim of the trays in perspective: about 76 to each side at the back (y = -36) and 106 at the
 * front (y = 32).
 */
const trayTop =
  'M-76 -36L76 -36C82 -36 85 -33 88 -28L106 22C108 28 105 32 99 32L-99 32C-105 32 -108 28 -106 22L-88 -28C-85 -33 -82 -36 -76 -36Z';
/**
 * Lies inside `trayTop` on every side, so that a strip of the rim stays visible around it.
 */
const trayFloor =
  'M-72 -27L72 -27C76 -27 78 -26 80 -22L94 17C95 21 93 23 89 23L-89 23C-93 23 -95 21 -94 17L-80 -22C-78 -26 -76 -27 -72 -27Z';
/**
 * `depth` lowers the front wall and also narrows it by a third of its value. With a depth of 22
 * the wall ends at y = 60, and its lower right corner starts near x = 92.7 instead of 100. The
 * wall begins at y = 24, above the front of the rim, and is painted first so that the rim covers
 * the seam.
 */
const tray = (depth: number, { light, base, shade }: Material): Shape => [
  fill(
    shade,
    `M-106 24L106 24L${100 - depth / 3} ${30 + depth}C${98 - depth / 3} ${36 + depth} ${94 - depth / 3} ${38 + depth} ${88 - depth / 3} ${38 + depth}L${-88 + depth / 3} ${38 + depth}C${-94 + depth / 3} ${38 + depth} ${-98 + depth / 3} ${36 + depth} ${-100 + depth / 3} ${30 + depth}Z`,
  ),
  fill(light, trayTop),
  fill(base, trayFloor),
];
/** Bars that run from the back of a tray to its front. `crossBars` run across it. */
const bars = (count: number) =>
  Array.from({ length: count }, (_, i) => {
    // Spreads the bars evenly between -1 and 1 without touching either end: three bars give -0.5,
    // 0 and 0.5.
    const part = (2 * (i + 1)) / (count + 1) - 1;
    // The front is wider than the back, so the bars fan out like the sides of the tray: a part of
    // 0.5 runs from x = 39 to 49.
    return `M${(78 * part).toFixed(1)} -30L${(98 * part).toFixed(1)} 27`;
  });
/**
 * Longer towards the front, to follow the slanted sides.
 */
const crossBars = ['M-84 -15L84 -15', 'M-90 2L90 2', 'M-95 17L95 17'];
/**
 * An open rack: no floor is filled, and the rim comes last so that it lies over the bars.
 */
const wire = (count: number, weight: number): Shape => [
  line('#7F8A86', weight, ...bars(count), ...crossBars),
  { ...line(steel.shade, 7, trayTop) },
];
/**
 * Calls `shape` for two rows of three, back row first so that the front row overlaps it. The
 * columns are 50 apart at the back and 57 at the front, for the perspective.
 */
const cups = (shape: (x: number, y: number) => Shape) =>
  [-13, 13].flatMap((y, row) => [-1, 0, 1].flatMap((column) => shape(column * (50 + row * 7), y)));

/**
 * The names become `TV11/...` in `appliances`. `grillRack` draws the same bars twice, 9 wide in a
 * dark colour and then 3 wide in a light one, which gives them edges.
 */
const accessories: Record<string, Picture> = {
  airFryBasket: accessory(
    fill(graphite.shade, 'M-106 26L106 26L92 58C91 62 88 64 84 64L-84 64C-88 64 -91 62 -92 58Z'),
    line(graphite.light, 4, ...[-80, -60, -40, -20, 0, 20, 40, 60, 80].map((x) => `M${x} 38L${x * 0.95} 54`)),
    fill(graphite.base, trayTop),
    fill(colors.inside, trayFloor),
    line(graphite.light, 3, ...bars(11), ...crossBars),
  ),
  crumbTray: accessory(
    ...tray(2, steel),
    fill(steel.shade, box(-34, 36, 68, 10, 5)),
    fill(
      colors.golden,
      disc(-34, -4, 3.4),
      disc(-20, 9, 2.6),
      disc(10, -8, 3),
      disc(26, 8, 3.6),
      disc(44, -2, 2.4),
      disc(-52, 10, 2.6),
    ),
  ),
  eggTray: accessory(
    ...tray(6, graphite),
    ...cups((x, y) => [
      fill(graphite.shade, oval(x, y + 1, 20, 10)),
      place(egg, x, y - 6, { scale: [0.5, 0.42] }),
    ]),
  ),
  glideRack: accessory(
    ...wire(9, 4),
    line(graphite.light, 9, 'M-112 36L-84 -44', 'M112 36L84 -44'),
    line(colors.orange, 7, 'M-14 44L0 56L14 44'),
  ),
  bakingPan: accessory(...tray(22, graphite), fill('#FFFFFF14', 'M-60 -27L-20 -27L-46 23L-88 23Z')),
  wireRack: accessory(...wire(13, 4)),
  muffinTray: accessory(
    ...tray(10, graphite),
    ...cups((x, y) => [
      fill(colors.inside, oval(x, y + 2, 21, 10)),
      fill(colors.goldenDark, oval(x, y - 2, 17, 9)),
      fill(colors.golden, oval(x, y - 5, 17, 9)),
      fill(colors.goldenLight, oval(x - 5, y - 8, 6, 3)),
    ]),
  ),
  pizzaStone: accessory(
    fill('#A88E74', oval(0, 12, 104, 46)),
    fill('#D9C3A8', oval(0, 3, 104, 46)),
    fill(colors.golden, oval(0, -1, 78, 33)),
    fill(colors.rare, oval(0, -2, 68, 27)),
    fill(colors.crumb, oval(0, -2, 63, 24)),
    fill(
      colors.rare,
      ...[
        [-30, -8],
        [8, -14],
        [34, 0],
        [-8, 10],
        [-44, 6],
        [22, 12],
      ].map(([x = 0, y = 0]) => oval(x, y, 9, 4.6)),
    ),
    fill(colors.leaf, oval(-14, -4, 6, 2.6), oval(24, -8, 5, 2.4), oval(4, 3, 5, 2.4)),
  ),
  grillRack: accessory(
    ...tray(8, graphite),
    line(colors.inside, 9, ...bars(7)),
    line(graphite.light, 3, ...bars(7)),
  ),
};

/** The hub with a probe floating above it, so that users recognise it at once. */
const hubFront = picture(
  240,
  160,
  place(hub({ probes: [undefined], body: graphite, generation: 2 }), 0, 36, { scale: 0.94 }),
  place(probe(dockedProbeLooks.second[0], 2), 2, -40, { scale: 1.06, turn: -13 }),
);

/**
 * For example, `TV12-2B-HUB` with the folder `TV12` and the ending `-overhead` becomes
 * `TV12/TV12-2B-HUB-overhead`.
 */
const under = (folder: string, pictures: Record<string, Picture>, ending = '') =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${folder}/${name}${ending}`, drawn]));

/**
 * The ending keeps the overhead hubs apart from the other views of the same models.
 */
export const appliances: Record<string, Picture> = {
  'TP21/TP21-6-WIFI-frontView': picture(240, 240, place(cooker(), 0, 4, { scale: 1.1 })),
  'TV11/TV11-frontView': picture(240, 180, ...oven({ food: [place(chicken, 0, -20, { scale: 0.55 })] })),
  'TV11/TV11-frontView-dark-screen': picture(240, 180, ...oven({ isScreenOn: false })),
  'TV12/TV12-1B-HUB-frontView': hubFront,
  'TV12/TV12-3B-HUB-sideView': picture(
    240,
    160,
    place(hubAtAngle({ probes: dockedProbeLooks.second, generation: 2 }), 0, 6, { scale: 1.05 }),
  ),
  'TV12/TV12-2C-HUB-floatingOpen': picture(
    240,
    180,
    place(hubAtAngle({ probes: dockedProbeLooks.third.slice(0, 2) }), 0, 40),
    place(hubCover(), 0, -34, { turn: -7 }),
  ),
  ...under('TV12', hubs, '-overhead'),
  ...under('TV11', accessories),
};
