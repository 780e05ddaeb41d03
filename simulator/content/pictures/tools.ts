import {
  box,
  cut,
  disc,
  fill,
  line,
  oval,
  picture,
  place,
  type Shape,
} from '../../../scripts/pictures/kit/drawing.ts';
import { materials } from '../../../scripts/pictures/kit/palette.ts';

const { graphite, steel, white, wood } = materials;

/** A picture of a tool, in the size that recipes use. */
const onCounter = (...tool: Shape) => picture(620, 400, fill('#DCE3DA', box(-310, -200, 620, 400)), ...tool);

/** Parallel vertical lines between two heights. */
const stripes = (count: number, gap: number, from: number, to: number): string[] =>
  Array.from({ length: count }, (_, index) => {
    const x = (index - (count - 1) / 2) * gap;
    return `M${x} ${from}L${x} ${to}`;
  });

const holes = (columns: number, rows: number, gap: number, radius: number): string[] =>
  Array.from({ length: columns * rows }, (_, index) =>
    disc(
      ((index % columns) - (columns - 1) / 2) * gap,
      (Math.floor(index / columns) - (rows - 1) / 2) * gap,
      radius,
    ),
  );

const spoon: Shape = [
  fill(wood.base, box(-230, -11, 330, 22, 11), oval(150, 0, 88, 56)),
  fill(wood.shade, oval(154, 4, 66, 38)),
];

const fork: Shape = [
  line(steel.shade, 18, 'M-210 0L60 0'),
  line(steel.shade, 10, 'M60 0C90 0 80 -34 110 -34L210 -34', 'M60 0L210 0', 'M60 0C90 0 80 34 110 34L210 34'),
];

const roll = (paper: { light: string; base: string; shade: string }): Shape => [
  fill(paper.base, box(-200, -40, 400, 180, 6)),
  line(paper.light, 8, 'M-150 40L-60 110', 'M40 30L130 110'),
  fill(paper.shade, box(-220, -110, 440, 84, 42)),
  fill(paper.light, box(-210, -104, 420, 34, 17)),
  fill(wood.base, disc(206, -68, 20)),
];

const toolDrawings = {
  'cutting-board': onCounter(
    cut(wood.light, box(-220, -130, 440, 260, 34), disc(172, 0, 20)),
    line(wood.base, 6, 'M-180 -60L110 -60', 'M-180 10L110 10', 'M-180 80L110 80'),
  ),
  'wooden-spoon': onCounter(place(spoon, 0, 0, { turn: -20 })),
  'steam-rack': onCounter(
    line(steel.shade, 14, disc(0, 0, 150)),
    line(
      steel.shade,
      8,
      disc(0, 0, 90),
      'M-150 0L150 0',
      'M0 -150L0 150',
      'M-106 -106L106 106',
      'M106 -106L-106 106',
    ),
  ),
  grater: onCounter(
    line(graphite.base, 20, 'M-50 -110C-50 -170 50 -170 50 -110'),
    fill(steel.base, 'M-80 -120L80 -120L110 160L-110 160Z'),
    place([fill(steel.shade, ...holes(4, 6, 38, 10))], 0, 22),
  ),
  'mixing-bowl': onCounter(
    fill(steel.shade, disc(0, 6, 168)),
    fill(steel.light, disc(0, 0, 166)),
    fill(steel.base, disc(0, 0, 146)),
    fill(steel.light, oval(-46, -46, 50, 40)),
  ),
  'baking-dish': onCounter(
    fill(white.shade, box(-250, -46, 500, 92, 40), box(-206, -130, 412, 264, 44)),
    fill(white.light, box(-206, -136, 412, 260, 44)),
    fill(white.base, box(-176, -106, 352, 200, 28)),
  ),
  'rolling-pin': onCounter(
    place(
      [fill(wood.shade, box(-260, -16, 520, 32, 16)), fill(wood.light, box(-170, -44, 340, 88, 24))],
      0,
      0,
      {
        turn: -18,
      },
    ),
  ),
  'bread-knife': onCounter(
    place(
      [
        fill(steel.base, 'M-40 -30L220 -30C250 -30 260 0 240 26L-40 26Z'),
        line(steel.shade, 8, `M-30 26${Array.from({ length: 13 }, () => 'q10 14 20 0').join('')}`),
        fill(graphite.base, box(-250, -34, 216, 62, 24)),
        fill(steel.base, disc(-200, -3, 8), disc(-90, -3, 8)),
      ],
      0,
      0,
      { turn: -14 },
    ),
  ),
  'roasting-tray': onCounter(
    line(steel.shade, 16, 'M-240 -50L-270 -50L-270 50L-240 50', 'M240 -50L270 -50L270 50L240 50'),
    fill(graphite.base, box(-240, -146, 480, 292, 34)),
    fill(graphite.light, box(-206, -112, 412, 224, 18)),
    line(graphite.base, 8, ...stripes(7, 54, -80, 80)),
  ),
  'kitchen-string': onCounter(
    line(wood.light, 10, 'M90 90C170 150 210 60 270 130'),
    fill(wood.light, disc(0, 0, 130)),
    line(
      wood.base,
      8,
      'M-100 -70C-20 -90 70 -20 100 74',
      'M-122 -20C-40 -40 40 30 60 110',
      'M-60 -110C20 -120 110 -60 124 10',
    ),
  ),
  foil: onCounter(...roll(steel)),
  'baking-paper': onCounter(...roll(white)),
  'two-forks': onCounter(place(fork, 0, -52, { turn: -8 }), place(fork, 0, 62, { turn: -8 })),
  tongs: onCounter(
    line(steel.shade, 24, 'M-220 0C-100 -90 60 -90 190 -44', 'M-220 0C-100 90 60 90 190 44'),
    fill(graphite.base, oval(206, -36, 40, 22), oval(206, 36, 40, 22), disc(-220, 0, 26)),
  ),
  'fine-sieve': onCounter(
    line(graphite.base, 26, 'M110 0L270 0'),
    fill(steel.light, disc(-20, 0, 132)),
    place([fill(steel.base, ...holes(9, 9, 20, 6))], -20, 0),
    line(steel.shade, 18, disc(-20, 0, 132)),
  ),
};

/** The pictures of the tools, with names like "tool-grater". */
export const toolPictures = Object.fromEntries(
  Object.entries(toolDrawings).map(([name, drawing]) => [`tool-${name}`, drawing]),
);
