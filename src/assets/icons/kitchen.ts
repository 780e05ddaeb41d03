/*
 * Builds the kitchen icons as path data from shared pieces. Pieces that begin with a lower-case
 * command are relative and need an `M x y` before them, while the others have a fixed place on the
 * grid. Small functions add what varies, such as a digit, a battery level or a badge, and the
 * table at the end joins everything under the icon names. A change to a shared piece therefore
 * changes each icon that contains it.
 */
import type { Drawing } from '@/assets/icons/drawing';

/** Path data of the digits 0 to 5. It is relative to the digit's centre, so put `M x y` before it. */
const digits = [
  'm0-50c-22 0-32 22-32 50s10 50 32 50 32-22 32-50-10-50-32-50z',
  'm-20-34l24-16v100',
  'm-30-24a30 30 0 1 1 54 18l-54 56h62',
  'm-30-50h60l-34 42a31 31 0 1 1-28 46',
  'm12-50l-48 74h72m-24-24v50',
  'm28-50h-48l-8 46a32 32 0 1 1-2 40',
] as const;
/**
 * Three blades around a common centre. Each one closes at the point where it began, so the next
 * relative curve starts from the centre again. `M128 136` before it puts the centre there.
 */
const fan = 'c-34-14-31-56 3-56s31 31-3 56zc29-22 64 2 47 32s-42 11-47-32zc5 36-33 54-50 24s11-42 50-24z';
/** Smaller fan for the icons that show the fan's speed below it. */
const slowFan =
  'M128 84a20 20 0 1 0 0 40a20 20 0 1 0 0-40ZM133 85L147 20A44 44 0 0 0 109 99M142 118L191 162A44 44 0 0 0 142 89M109 109L46 130A44 44 0 0 0 134 123';
/**
 * A wavy line, 80 units high, that ends straight below its start: from `M76 88` it runs to 76,
 * 168.
 */
const heat = 'c-14 16-14 24 0 40s14 24 0 40';

/**
 * A circle with radius 112 around 128, 128, which is also where `numberedDisc` puts the centre of
 * its digit.
 */
const disc = 'M128 16a112 112 0 1 0 0 224a112 112 0 0 0 0-224Z';
/**
 * The round head has radius 92 around 128, 96, so `numberedProbe` centres the digit at that point.
 * The stem ends at the lower edge of the grid.
 */
const probe = 'M128 4a92 92 0 0 0-16 182.6V240a16 16 0 0 0 32 0v-53.4A92 92 0 0 0 128 4Z';
/**
 * The head's centre is 128, 94 here. The dot of `placeholder` and the cross of `missingProbe` are
 * placed around it, so move them together.
 */
const probeOutline = 'M128 16a78 78 0 1 0 0 156a78 78 0 0 0 0-156ZM128 172v72';

/** A probe with its number in the background colour. */
const numberedProbe = (number: 0 | 1 | 2 | 3 | 4 | 5): Drawing => ({
  fill: probe,
  innerLine: `M128 96${digits[number]}`,
});
const numberedDisc = (number: 1 | 2 | 3): Drawing => ({ fill: disc, innerLine: `M128 128${digits[number]}` });

/**
 * Width of the bar at full charge. It starts at 44 and ends at 180, which leaves 28 units to the
 * outline at 16 and 208.
 */
const BATTERY_ROOM = 136;
/**
 * Has absolute coordinates around the middle of the battery, so it stays in place whatever the
 * width of the bar.
 */
const BOLT = 'M124 76L80 136h32L100 180l44-60h-32Z';

/**
 * `level` is a fraction from 0 to 1. For 0.25 the bar is 0.25 * 136 = 34 wide and ends at 78;
 * above 1 it would run towards the outline.
 */
function battery(level: number, isCharging = false): Drawing {
  return {
    line: 'M32 72h160a16 16 0 0 1 16 16v80a16 16 0 0 1-16 16H32a16 16 0 0 1-16-16V88a16 16 0 0 1 16-16ZM236 108v40',
    fill: `M44 100h${level * BATTERY_ROOM}v56H44Z${isCharging ? BOLT : ''}`,
  };
}

/**
 * The strokes of zero length, such as `M196 92v0`, are the knobs. They show up as dots only if
 * lines are drawn with round or square caps.
 */
const miniOven = 'M24 56h208v136H24ZM48 192v20M208 192v20M48 80h112v88H48ZM196 92v0M196 124v0M196 156v0';
const thermometer =
  'M172 124l32-32A28 28 0 0 0 164 52l-32 32A28 28 0 0 0 172 124ZM132 124L36 220M40 132a92 92 0 0 1 64-92M80 124a52 52 0 0 1 28-44';
/**
 * The rack icons add a shelf to this frame at 88, 128 or 168, and `wide2` uses it alone.
 */
const ovenFrame = 'M32 40h192a8 8 0 0 1 8 8v160a8 8 0 0 1-8 8H32a8 8 0 0 1-8-8V48a8 8 0 0 1 8-8Z';
/**
 * Drawn for both `meat` and `steak`.
 */
const steak =
  'M32 156C32 84 88 40 148 40c44 0 76 26 76 60c0 44-40 48-64 64c-28 20-36 52-72 52c-32 0-56-24-56-60ZM152 84a20 20 0 1 0 0 40a20 20 0 0 0 0-40Z';
/**
 * The rim is at 136, which leaves the space above it for the heat waves or the crossing line.
 */
const pan = 'M24 136h136v16a48 48 0 0 1-48 48H72a48 48 0 0 1-48-48ZM160 144h80';

/** A dot at the right edge, with a gap between it and the drawing below. */
const badge = (y: number) => ({
  // Two strokes with touching edges fill the dot.
  line: `M208 ${y - 24}a24 24 0 1 0 0 48a24 24 0 0 0 0-48ZM208 ${y - 8}a8 8 0 1 0 0 16a8 8 0 0 0 0-16Z`,
  innerLine: `M208 ${y - 40}a40 40 0 1 0 0 80a40 40 0 0 0 0-80Z`,
});

/**
 * In `thermometerWithBadge` the `line` must follow the spread, because it replaces the badge's own
 * `line` with one that has both drawings. `satisfies` checks the entries but keeps their exact
 * names in the type, which an annotation as `Record` would lose.
 */
export const kitchenDrawings = {
  battery25: battery(0.25),
  battery50: battery(0.5),
  battery75: battery(0.75),
  battery100: battery(1),
  batteryLow: battery(0.1),
  battery25Charging: battery(0.25, true),
  battery50Charging: battery(0.5, true),
  battery75Charging: battery(0.75, true),
  battery100Charging: battery(1, true),
  batteryLowCharging: battery(0.1, true),

  probe0: numberedProbe(0),
  probe1: numberedProbe(1),
  probe2: numberedProbe(2),
  probe3: numberedProbe(3),
  probe4: numberedProbe(4),
  probe5: numberedProbe(5),
  probe1Circle: numberedDisc(1),
  probe2Circle: numberedDisc(2),
  probe3Circle: numberedDisc(3),
  placeholder: { line: `${probeOutline}M128 94v0` },
  missingProbe: { line: `${probeOutline}M104 70l48 48M152 70l-48 48` },
  thermometer: { line: thermometer },
  thermometerWithBadge: { ...badge(196), line: `${thermometer}${badge(196).line}` },
  radar: {
    line: 'M128 24a104 104 0 1 0 104 104M128 76a52 52 0 1 0 52 52M128 128L208 48M128 128v0',
  },

  miniOven: { line: miniOven },
  addMiniOven: { line: 'M160 64H24v136h208v-72M48 200v20M208 200v20M48 88h96v88H48ZM208 24v64M176 56h64' },
  fanLow: { line: `${slowFan}M112 236h32` },
  fanMed: { line: `${slowFan}M76 236h32M148 236h32` },
  bake: { line: `M32 32h192M32 224h192M76 88${heat}M128 88${heat}M180 88${heat}` },
  broil: { line: `M32 40h192M76 80${heat}M128 80${heat}M180 80${heat}M64 208h128` },
  airBroil: { line: 'M32 40h192M64 224h128', fill: `M128 136${fan}` },
  airFry: { line: 'M32 168h192l-20 60H52Z', fill: `M128 84${fan}` },
  proofing: { line: 'M24 208h208M48 208a80 80 0 0 1 160 0M128 96V32M100 60l28-28 28 28' },
  reheat: { line: `M216 128a88 88 0 1 1-28-64M192 24v44h-44M108 88${heat}M148 88${heat}` },
  dualCook: {
    line: 'M96 56a72 72 0 1 0 0 144a72 72 0 0 0 0-144ZM160 56a72 72 0 1 0 0 144a72 72 0 0 0 0-144Z',
  },
  rackTop: { line: `${ovenFrame}M56 88h144` },
  rackMiddle: { line: `${ovenFrame}M56 128h144` },
  rackBottom: { line: `${ovenFrame}M56 168h144` },
  wide2: { line: ovenFrame },
  cookSaute: { line: `${pan}M68 32${heat}M116 32${heat}` },
  cookSauteOff: { line: `${pan}M40 32L216 224` },

  friedFood: { line: 'M52 112h152l-20 120H72ZM80 112V60M112 112V28M144 112V44M176 112V60' },
  chickenLeg: {
    line: 'M96 160C56 104 96 32 160 32a64 64 0 0 1 64 64c0 64-72 104-128 64ZM96 160l-36 36M60 196a18 18 0 1 0-30 0a18 18 0 1 0 30 30a18 18 0 1 0 0-30',
  },
  meat: { line: steak },
  steak: { line: steak },
  ham: {
    line: 'M184 72c32 32 20 88-20 124s-92 40-120 12s-24-80 12-120s96-48 128-16ZM184 72l20-20M204 52a18 18 0 1 1 30 0a18 18 0 1 1-30 0M92 140c8-20 24-32 44-36',
  },
  chickenWhole: {
    line: 'M24 216h208M40 184c0-64 40-112 88-112s88 48 88 112ZM144 184c-28-32-20-68 12-72s48 36 28 72M128 72V44',
  },
  lambChop: {
    line: 'M120 56c44-16 92 12 92 60s-40 88-84 84s-60-44-44-76s-4-52 36-68ZM84 180l-48 48M24 212l28 28M128 104c16-12 40-4 44 16',
  },
  burger: {
    line: 'M32 112c0-44 40-72 96-72s96 28 96 72ZM32 176h192c0 24-16 40-40 40H72c-24 0-40-16-40-40ZM24 144c18-16 34 16 52 0s34 16 52 0s34 16 52 0s34 16 52 0M104 76v0M144 72v0',
  },
  fish: {
    line: 'M24 128c32-56 112-72 160-16l48-40v112l-48-40c-48 56-128 40-160-16ZM76 112v0M116 92c12 24 12 48 0 72',
  },
  roast: { line: `M24 168h208l-16 48H40ZM56 168c0-40 32-64 72-64s72 24 72 64M96 48${heat}M144 48${heat}` },
  grill: {
    line: 'M32 104h192a96 80 0 0 1-192 0ZM40 104a88 64 0 0 1 176 0M128 40V24M88 176l-32 60M168 176l32 60',
  },
  smoker: {
    line: 'M24 120h176v16a56 56 0 0 1-56 56H80a56 56 0 0 1-56-56ZM24 120a56 56 0 0 1 56-56h64a56 56 0 0 1 56 56M200 136h32V32M72 192l-12 40M152 192l12 40',
  },

  flatChevronDown: { line: 'M40 104l88 48 88-48' },
  flatChevronUp: { line: 'M40 152l88-48 88 48' },
  infoSquare: {
    line: 'M48 40h160a8 8 0 0 1 8 8v160a8 8 0 0 1-8 8H48a8 8 0 0 1-8-8V48a8 8 0 0 1 8-8ZM128 120v56M128 84v0',
  },
  reorderSquare: {
    line: 'M48 40h160a8 8 0 0 1 8 8v160a8 8 0 0 1-8 8H48a8 8 0 0 1-8-8V48a8 8 0 0 1 8-8ZM100 176V84M76 108l24-24 24 24M156 80v92M132 148l24 24 24-24',
  },
  flashAuto: { line: 'M104 24L32 136h56L72 232l80-112H96ZM164 104l32-80 32 80M176 76h40' },

  Torvel: {
    fill: 'M24 40h208l-28 52h-44v92l-32 52-32-52V92H52Z',
  },
} satisfies Record<string, Drawing>;

/**
 * Puts the badge at the upper right of a filled icon. With its centre at 52, the dot's outer
 * circle runs from 28 to 76. The `innerLine` cuts the gap out of the fill.
 */
export const withBadge = (fill: string): Drawing => ({ ...badge(52), fill });
