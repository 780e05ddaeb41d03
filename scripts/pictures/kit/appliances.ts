/*
 * Builds drawings of kitchen appliances as plain data: lists of paths and groups that are painted
 * from first to last, so an entry hides what comes before it. That is why the hub's body goes from
 * shade to base to light, and why displays and the lid come late. Options choose which entries are
 * included. Drawings that are passed in, such as food or a display, are wrapped with `place` and
 * so keep their own coordinates. Nothing is measured or clipped, so they must already fit their
 * area.
 */
import { arc, box, disc, fill, line, oval, place, type Shape } from './drawing.ts';
import { colors, type Material, materials } from './palette.ts';
import { type ProbeGeneration, type ProbeLook, probe, probeLooks } from './probe.ts';

/* All appliances are centred on their origin and about 200 wide, so that scenes can place them alike. */

interface HubOptions {
  /** The look of the probe in each nest, which is a slot for charging. `undefined` is an empty nest. */
  probes: readonly (ProbeLook | undefined)[];
  body?: Material;
  generation?: ProbeGeneration;
  /** Colour of the status light. */
  light?: string;
  /** Drawing on the strip below the nests, around the strip's middle: 100 wide, 14 high. */
  print?: Shape;
}

/**
 * Height of one row in `hub`. A nest is 26 high, so 5 remain between neighbours.
 */
const NEST = 31;

/** The hub from above, 232 wide, with its probes in their nests. */
export function hub({
  probes,
  body = materials.graphite,
  generation = 3,
  light = colors.lime,
  print = [],
}: HubOptions): Shape {
  // The 40 is 11 above the rows and 29 below them for the light and the print. Four probes give 40
  // + 31 * 4 = 164, so the body runs from -82 to 82 and stays centred for any number of probes.
  const height = 40 + NEST * probes.length;
  const top = -height / 2;
  // Compares objects, not colours: a copy of `materials.white` would count as dark. Pale bodies
  // get their own nest colour, and their marks beside the light use the shade instead of the light
  // tone.
  const isPale = body === materials.white || body === materials.silver;
  const nest = isPale ? '#87928E' : colors.inside;
  return [
    fill(body.shade, box(-116, top, 232, height + 5, 20)),
    fill(body.base, box(-116, top, 232, height, 20)),
    fill(body.light, box(-98, top + 3, 196, 2.6, 1.3)),
    ...probes.flatMap((look, i) => {
      // Middle of the row. With four probes the first is at -82 + 11 + 15.5 = -55.5 and the last
      // at 37.5. That last nest ends at 50.5, clear of the status light at 68.
      const y = top + 11 + NEST * (i + 0.5);
      return [
        fill(nest, box(-106, y - 13, 212, 26, 13)),
        look
          ? place(probe(look, generation), 0, y, { scale: 1.01 })
          : emptyNest(y, isPale ? body.base : '#39423F'),
      ];
    }),
    fill(light, disc(-92, top + height - 14, 4)),
    fill(
      isPale ? body.shade : body.light,
      box(-78, top + height - 16, 22, 4, 2),
      box(76, top + height - 16, 22, 4, 2),
    ),
    ...(print.length ? [place(print, 0, top + height - 14)] : []),
  ];
}

/**
 * Both boxes are drawn around y = 0 and then moved to the row. The thin bar ends at x = 42,
 * exactly where the thicker block starts, so they read as one recess.
 */
const emptyNest = (y: number, color: string) =>
  place([fill(color, box(-92, -2.5, 134, 5, 2.5), box(42, -8, 54, 16, 8))], 0, y);

/** The hub at an angle: its nests in perspective above its front. 220 wide, 40 to 110 high. */
export function hubAtAngle({
  probes,
  body = materials.graphite,
  generation = 3,
  light = colors.lime,
}: HubOptions): Shape {
  // Depth of the top surface; the front adds 28 below it. Three probes give 12 + 57 = 69 and a
  // total height of 97, and without probes 40 remain.
  const depth = 12 + 19 * probes.length;
  const top = -depth / 2 - 12;
  // A deeper top has to narrow more towards the back to keep its slant. Three probes give 22,
  // hence half a width of 88 at the back against 110 at the front.
  const inset = 7 + 5 * probes.length;
  const back = 110 - inset;
  return [
    fill(
      body.light,
      `M${-back + 8} ${top}L${back - 8} ${top}C${back} ${top} ${back + 2} ${top + 3} ${back + 4} ${top + 7}L110 ${top + depth}L-110 ${top + depth}L${-back - 4} ${top + 7}C${-back - 2} ${top + 3} ${-back} ${top} ${-back + 8} ${top}Z`,
    ),
    ...probes.flatMap((look, i) => {
      const y = top + 6 + 19 * (i + 0.5);
      // Interpolates half the width between back and front at this row, as a fraction of the
      // front's 110. With three probes the first row lies 15.5 of 69 deep: (88 + 22 * 0.225) / 110
      // is about 0.845, and the last row gets about 0.955. It narrows x only, so the nests stay 16
      // high.
      const scale = (back + (110 - back) * ((y - top) / depth)) / 110;
      return [
        place([fill(colors.inside, box(-100, -8, 200, 16, 8))], 0, y, { scale: [scale, 1] }),
        ...(look ? [place(probe(look, generation), 0, y - 2, { scale: [scale * 0.95, 0.86] })] : []),
      ];
    }),
    fill(body.shade, box(-110, top + depth, 220, 28, [3, 3, 14, 14])),
    fill(body.base, box(-110, top + depth, 220, 22, [3, 3, 12, 12])),
    fill(light, disc(-92, top + depth + 11, 3.6)),
    fill(body.light, box(-80, top + depth + 9.2, 24, 3.6, 1.8)),
  ];
}

/** The hub's cover, seen from the same angle as `hubAtAngle`. */
export const hubCover = (body: Material = materials.graphite): Shape => [
  fill(body.shade, 'M-96 -8L96 -8L110 14L-110 14Z'),
  fill(body.light, 'M-92 -14L92 -14C98 -14 100 -12 102 -8L110 8L-110 8L-102 -8C-100 -12 -98 -14 -92 -14Z'),
  fill(body.base, box(-110, 7, 220, 11, [2, 2, 6, 6])),
  fill(body.base, box(-30, -7, 60, 7, 3.5)),
];

interface CookerOptions {
  /** Distance between the lid and the pot. */
  lift?: number;
  /** Angle of the lifted lid. */
  tilt?: number;
  hasLid?: boolean;
  /** Replaces the display's dial. Drawn around the dial's middle, within 44 by 44. */
  display?: Shape;
}

/**
 * The rim's lower edge is at y = 15. `cooker` places the origin at -51, so a closed lid ends at
 * -36 and overlaps the pot's top edge at -38 by 2. A tilt turns the lid around this origin.
 */
const cookerLid: Shape = [
  fill(materials.graphite.shade, box(-26, -38, 52, 20, [8, 8, 3, 3])),
  fill(materials.graphite.light, box(-20, -35, 34, 4, 2)),
  fill(materials.steel.shade, box(44, -26, 12, 16, 4)),
  fill(colors.chili, box(46, -31, 8, 8, 3)),
  fill(materials.graphite.base, 'M-84 6C-84 -12 -56 -22 0 -22C56 -22 84 -12 84 6Z'),
  fill(materials.graphite.light, 'M-72 -1C-64 -12 -38 -16.5 -8 -17C-34 -14 -56 -8 -62 -1Z'),
  fill(materials.steel.shade, box(-90, 4, 180, 11, 5)),
  fill(materials.steel.light, box(-90, 4, 150, 7, 3.5)),
];

/**
 * A full dark ring lies under a lime one that stops at 250 of 360 degrees. Radius 17 plus half the
 * stroke of 5 reaches 19.5, within the 22 a display may use on each side.
 */
const cookTime: Shape = [
  line('#39423F', 5, arc(0, 0, 17, 0, 360)),
  line(colors.lime, 5, arc(0, 0, 17, 0, 250)),
  fill(colors.white, box(-6, -5, 3.6, 10, 1), box(2.4, -5, 3.6, 10, 1)),
];

/** The pressure cooker from the front: 204 wide, 190 high. */
export function cooker({ lift = 0, tilt = 0, hasLid = true, display = cookTime }: CookerOptions = {}): Shape {
  const { steel, graphite } = materials;
  // The opening is added only when the lid is lifted or absent, so a tilt without a lift doesn't
  // show it. It comes before the steel body, which then covers its lower part.
  return [
    fill(graphite.shade, box(-102, -24, 204, 20, [6, 6, 9, 9])),
    fill(graphite.base, box(-102, -24, 204, 14, 6)),
    ...(lift || !hasLid
      ? [
          fill(colors.inside, box(-82, -46, 164, 22, [10, 10, 0, 0])),
          fill(steel.shade, box(-86, -42, 172, 8, 4)),
        ]
      : []),
    fill(steel.base, box(-86, -38, 172, 112, [3, 3, 14, 14])),
    fill(steel.light, box(-74, -38, 16, 112)),
    fill(steel.shade, box(66, -38, 20, 112, [0, 3, 14, 0])),
    fill(graphite.base, box(-86, 62, 172, 26, [0, 0, 18, 18])),
    fill(
      graphite.shade,
      box(-60, 86, 26, 7, [0, 0, 4, 4]),
      box(34, 86, 26, 7, [0, 0, 4, 4]),
      box(66, 62, 20, 26, [0, 0, 18, 0]),
    ),
    fill(colors.inside, box(-36, -24, 72, 80, 14)),
    place(display, 0, 6),
    fill(colors.lime, disc(0, 43, 5)),
    fill(graphite.light, disc(-19, 43, 4), disc(19, 43, 4)),
    ...(hasLid ? [place(cookerLid, 0, -51 - lift, { turn: tilt })] : []),
  ];
}

interface OvenOptions {
  isScreenOn?: boolean;
  /** Food on the rack. Its origin is the middle of the rack. */
  food?: Shape;
}

/** The mini oven from the front: 228 wide, 156 high. */
export function oven({ isScreenOn = true, food = [] }: OvenOptions = {}): Shape {
  const { steel, graphite } = materials;
  const glow = isScreenOn ? '#5A3018' : '#262B29';
  // Food follows the rack and precedes the pale streak, so it stands in front of the rack but
  // behind the glass. Its x of -27 is the window's middle, (-94 + 40) / 2. Only its origin is put
  // on the rack: a food with its underside at y = 40 has to be shifted up by the caller.
  return [
    fill(graphite.shade, box(-94, 66, 26, 12, [0, 0, 5, 5]), box(68, 66, 26, 12, [0, 0, 5, 5])),
    fill(graphite.shade, box(-114, -76, 228, 146, 18)),
    fill(graphite.base, box(-114, -76, 228, 140, 18)),
    fill(graphite.light, box(-96, -72, 192, 3, 1.5)),
    fill(colors.inside, box(-102, -62, 150, 116, 10)),
    fill(glow, box(-94, -40, 134, 86, 6)),
    ...(isScreenOn
      ? [line(colors.orange, 4, 'M-82 -32L28 -32M-82 38L28 38')]
      : [line('#434D4A', 4, 'M-82 -32L28 -32M-82 38L28 38')]),
    line(steel.shade, 3, 'M-92 20L38 20'),
    place(food, -27, 18),
    fill('#FFFFFF1F', 'M-78 -40L-52 -40L-84 46L-94 46L-94 4Z'),
    fill(steel.shade, box(-92, -57, 130, 10, 5)),
    fill(steel.light, box(-92, -57, 130, 6, 3)),
    fill(colors.inside, box(58, -60, 46, 52, 8)),
    ...(isScreenOn
      ? [line('#39423F', 4.5, arc(81, -34, 13, 0, 360)), line(colors.orange, 4.5, arc(81, -34, 13, 0, 270))]
      : []),
    fill(steel.shade, disc(81, 24, 19)),
    fill(steel.base, disc(80, 22.5, 17.5)),
    line(graphite.shade, 4, 'M80 10L80 18'),
    fill(graphite.light, disc(68, 53, 3), disc(81, 53, 3), disc(94, 53, 3)),
  ];
}

/**
 * Rind and flesh colours, one pair for each tray from the top down.
 */
const driedFruit = [
  [colors.orange, '#FFC58A'],
  ['#D64550', '#F6A5A0'],
  [colors.lime, '#C9F0B8'],
  ['#F2B430', '#FFE39A'],
] as const;

/** The dehydrator from the front, with fruit on its trays: 172 wide, 200 high. */
export function dehydrator(): Shape {
  const { steel, graphite } = materials;
  return [
    fill(graphite.shade, box(-66, 92, 24, 8, [0, 0, 4, 4]), box(42, 92, 24, 8, [0, 0, 4, 4])),
    fill(graphite.shade, box(-86, -100, 172, 196, 18)),
    fill(graphite.base, box(-86, -100, 172, 190, 18)),
    fill(graphite.light, box(-68, -96, 136, 3, 1.5)),
    fill(colors.inside, box(-72, -86, 144, 28, 8)),
    fill(colors.lime, disc(-56, -72, 5)),
    fill(colors.white, box(-12, -76, 24, 8, 2)),
    fill(graphite.light, disc(42, -72, 4), disc(56, -72, 4)),
    fill(colors.inside, box(-72, -50, 144, 128, 10)),
    ...driedFruit.flatMap(([rind, flesh], tray) => {
      // Four trays give -24, 5, 34 and 63, and the last rack line at 66 is still inside the
      // cavity, which ends at 78. A fifth pair would land at 92, so it would need a smaller step.
      const y = -24 + tray * 29;
      // The flesh is smaller than the rind and 1 higher, which leaves 3.6 of rind visible below it
      // but only 1.6 above.
      return [
        fill(rind, ...[-42, -14, 14, 42].map((x) => oval(x, y - 5, 12, 7))),
        fill(flesh, ...[-42, -14, 14, 42].map((x) => oval(x, y - 6, 8.5, 4.4))),
        line(steel.shade, 3, `M-64 ${y + 3}L64 ${y + 3}`),
      ];
    }),
    fill('#FFFFFF1A', 'M-52 -50L-22 -50L-62 78C-68 78 -72 74 -72 68L-72 14Z'),
    fill(steel.base, box(74, -20, 6, 60, 3)),
  ];
}

/** Blades of a fan, seen from above, 40 wide. Can be rotated. */
export const fan = (color: string): Shape =>
  [0, 120, 240].map((turn) =>
    place([fill(color, 'M0 -2C-16 -8 -14 -26 1 -26C15 -26 16 -12 0 -2Z')], 0, 0, { turn }),
  );

/**
 * The screen is drawn last, around the phone's middle, and isn't clipped. The glass spans -33 to
 * 32 across and -66 to 66 down; anything larger covers the casing.
 */
export const phone = (screen: Shape = []): Shape => [
  fill(materials.graphite.shade, box(-38, -72, 76, 146, 14)),
  fill(materials.graphite.light, box(-38, -72, 74, 143, 14)),
  fill(colors.inside, box(-33, -66, 65, 132, 9)),
  fill(materials.graphite.light, box(-9, -62, 18, 4, 2)),
  place(screen, 0, 0),
];

/** Looks of the docked probes, by the hub's generation. */
export const dockedProbeLooks = {
  first: [probeLooks['TV12-PR-01'], probeLooks['TV12-PR-02'], probeLooks['TV12-PR-03']],
  second: [probeLooks['TV12-QPR-01'], probeLooks['TV12-QPR-02'], probeLooks['TV12-QPR-03']],
  third: [
    probeLooks['TV12-PRC-01'],
    probeLooks['TV12-PRC-02'],
    probeLooks['TV12-PRC-03'],
    probeLooks['TV12-PRC-04'],
  ],
} as const satisfies Record<string, readonly ProbeLook[]>;
