/*
 * Draws pictures of roast probes and collects them in one record, keyed by picture name. Two
 * tables are computed when the module loads: one from the keys of `probeLooks`, one from three
 * generations crossed with two kinds of warning. The exported record spreads both in ahead of the
 * pictures written out by hand. The tables are cast to `Record<string, Picture>`, so the compiler
 * doesn't notice a misspelt picture name.
 */
import { dockedProbeLooks } from '../kit/appliances.ts';
import { arc, box, disc, fill, line, type Picture, picture, place, type Shape } from '../kit/drawing.ts';
import { flame, roast } from '../kit/food.ts';
import { colors, materials } from '../kit/palette.ts';
import {
  INSERTION_LINE,
  type ProbeGeneration,
  type ProbeLook,
  probe,
  probeHandle,
  probeLooks,
} from '../kit/probe.ts';
import { badges } from '../kit/signs.ts';

const variants = Object.fromEntries(
  Object.entries(probeLooks).flatMap(([variant, look]) => {
    // The generation is read from the variant's key: `TV12-PRC-04` gives 3. A key with neither
    // marker counts as generation 1, without an error.
    const generation = variant.includes('-PRC-') ? 3 : variant.includes('-QPR-') ? 2 : 1;
    return [
      [`${variant}-handle`, picture(96, 96, place(probeHandle(look), 0, 0, { scale: 0.98 }))],
      [`${variant}-full`, picture(216, 28, place(probe(look, generation), 0, 0, { scale: 1.06 }))],
    ];
  }),
) as Record<string, Picture>;

/**
 * The number also ends the picture's name, as in `overheatProperV2`.
 */
const generations: readonly [ProbeGeneration, ProbeLook][] = [
  [1, dockedProbeLooks.first[0]],
  [2, dockedProbeLooks.second[0]],
  [3, dockedProbeLooks.third[1]],
];

const TILT = -36;

/** A roast cut open, with a probe that has been pulled out by `out`. */
function inRoast(generation: ProbeGeneration, look: ProbeLook, out: number): Shape {
  // Moves the probe along its own axis, because the same angle turns it below. Pulled out by 40,
  // it goes from (19, 3) to about (51.4, -20.5).
  const x = 19 + out * Math.cos((TILT * Math.PI) / 180);
  const y = 3 + out * Math.sin((TILT * Math.PI) / 180);
  return [
    place(roast('medium'), -24, 36, { scale: [1.12, 1.06] }),
    place([...probe(look, generation), fill(colors.orange, box(INSERTION_LINE - 3, -9, 7, 18, 3))], x, y, {
      scale: 0.72,
      turn: TILT,
    }),
  ];
}

/**
 * Three generations, two kinds and two outcomes give 12 pictures. The proper picture is drawn
 * alike for both kinds.
 */
const warnings = Object.fromEntries(
  generations.flatMap(([generation, look]) =>
    (['insertion', 'overheat'] as const).flatMap((kind) => {
      const flames = [56, 80, 104].map((x, i) => place(flame, x, 18 + (i % 2) * 4, { scale: 0.42 }));
      const improper =
        kind === 'insertion' ? inRoast(generation, look, 40) : [...inRoast(generation, look, 26), ...flames];
      return [
        [`${kind}ImproperV${generation}`, picture(240, 172, ...improper, place(badges.wrong, -84, -50))],
        [
          `${kind}ProperV${generation}`,
          picture(240, 172, ...inRoast(generation, look, 0), place(badges.right, -84, -50)),
        ],
      ];
    }),
  ),
) as Record<string, Picture>;

const fanned = (looks: readonly ProbeLook[]): Picture => {
  // Offsets from the middle stay symmetric for even counts too. Four looks give x = -75, -25, 25,
  // 75 and turns of -10.5, -3.5, 3.5, 10.5, with the outer handles 5 lower than the inner ones. A
  // single look stands upright in the centre.
  const middle = (looks.length - 1) / 2;
  return picture(
    240,
    160,
    ...looks.map((look, i) =>
      place(probeHandle(look), (i - middle) * 50, Math.abs(i - middle) * 5, {
        scale: 1.16,
        turn: (i - middle) * 7,
      }),
    ),
  );
};

/** Height of a row of the thickness gauge, which is behind the probe: 80, and 1 for the line between two rows. */
const ROW = 81;
/**
 * The steel bars end at 184 and their tips start at 180, so the overlap leaves no gap at the
 * rounded corners.
 */
const measurement: Shape = [
  place(
    [
      fill(materials.steel.shade, box(-9, -202, 18, 386, 3), 'M-9 180L9 180L1.5 200C1 202 -1 202 -1.5 200Z'),
      fill(materials.steel.base, box(-9, -202, 13, 386, 3), 'M-9 180L4 180L0 200Z'),
      fill(materials.steel.light, box(-5.5, -202, 3.5, 380, 1.5)),
    ],
    0,
    0,
  ),
  ...[0, 1, 2, 3, 4].flatMap((row) => {
    // Rows start at -202, -121, -40, 41 and 122. Five rows of 80 and four lines of 1 fill the
    // picture's height of 404, so row 0 gets no line above it.
    const y = -202 + ROW * row;
    return [
      ...(row ? [fill(materials.graphite.shade, box(-14, y - 2, 28, 4, 2))] : []),
      fill(materials.steel.shade, ...[1, 2, 3].map((part) => box(-9, y + (ROW / 4) * part - 1, 10, 2, 1))),
    ];
  }),
];

const blank: ProbeLook = { number: -1, handle: materials.graphite, ink: colors.white };

export const probes: Record<string, Picture> = {
  ...variants,
  ...warnings,
  multiProbesAllBlack: fanned(dockedProbeLooks.second),
  multiProbesColorful: fanned(dockedProbeLooks.third),
  // Pictures of a probe without a number, for any probe.
  sideView: picture(240, 48, place(probe(blank, 1), 0, 0, { scale: 1.16 })),
  sideViewV2: picture(240, 48, place(probe(blank, 2), 0, 0, { scale: 1.16 })),
  probeMeasurementView: picture(45, 404, ...measurement),
  genericProbeHandle: picture(
    96,
    96,
    ...probeHandle(blank),
    line(colors.white, 5, arc(0, -10, 9, -50, 50), arc(0, -10, 17, -50, 50)),
    fill(colors.white, disc(0, -8, 4)),
  ),
};
