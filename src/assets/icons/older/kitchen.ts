/*
 * Assembles the older cooker icons from path pieces that are joined as strings. Most pieces have
 * absolute coordinates that fit together, for example a lid that ends on the rim of the body, so
 * moving one means moving its partners. `level` calculates its icons instead, from the number of
 * filled steps. Outlines go into `line` and solid areas into `fill`, which is why a lock is split
 * between the two.
 */
import type { Drawing } from '@/assets/icons/drawing';

/**
 * Relative, so it needs an `M x y` before it. It ends 64 units straight below its start: from `M80
 * 28` it reaches 80, 92, above the rim of `pot`.
 */
const wave = 'c-12 12-12 20 0 32s12 20 0 32';
/**
 * The rim is at 128 and the bottom at 216. The cooking icons draw the lid, steam or clock in the
 * space above the rim.
 */
const pot = 'M24 128h208M56 128v64a24 24 0 0 0 24 24h96a24 24 0 0 0 24-24v-64';
/**
 * Runs from 40 to 216 in both directions and is centred on the grid, like `ring`.
 */
const square = 'M48 40h160a8 8 0 0 1 8 8v160a8 8 0 0 1-8 8H48a8 8 0 0 1-8-8V48a8 8 0 0 1 8-8Z';
const ring = 'M128 24a104 104 0 1 0 0 208a104 104 0 0 0 0-208Z';
/**
 * Small enough to fit within both `ring` and `square`, and also used without a frame.
 */
const circularArrow = 'M169 108a45 45 0 1 0 2 36M172 76v34h-34';
const jar =
  'M72 32h112v28H72ZM84 60c0 20-28 24-28 52v88a24 24 0 0 0 24 24h96a24 24 0 0 0 24-24v-88c0-28-28-32-28-52';
/**
 * The top of the valve is at 176. The release icons end their strokes at 144 or higher, so that a
 * gap remains above it.
 */
const valve = 'M56 224h144M96 224v-40a8 8 0 0 1 8-8h48a8 8 0 0 1 8 8v40';

/** Parts of the cooker icons: with the lid on, lifted or locked. */
const body = 'M24 140h208M56 140v52a24 24 0 0 0 24 24h96a24 24 0 0 0 24-24v-52';
/**
 * Both ends lie at 140, on the rim of `body`, and the top is at 92.
 */
const lidOn = 'M64 140a64 48 0 0 1 128 0';
/**
 * Starts at 92, exactly on top of `lidOn`. It doesn't fit `lidUp`, whose top is at 32.
 */
const knob = 'M128 92V68M104 68h48';
/**
 * The lower edge is at 72 and the rim of `body` at 140. The arrows of `closeLockLid` and `openLid`
 * are drawn in between.
 */
const lidUp = 'M48 72h160M72 72a56 40 0 0 1 112 0';
/**
 * Belongs in `fill`. The shackle is a stroke and must be added to `line` separately.
 */
const lockBody = 'M104 176a4 4 0 0 1 4-4h40a4 4 0 0 1 4 4v24a4 4 0 0 1-4 4h-40a4 4 0 0 1-4-4Z';
/**
 * Both ends of the shackle meet the lock's upper edge at 172. The unlocked icons use another
 * shackle, which starts at 140 and ends at 166, beyond the lock's right side at 152.
 */
const locked = 'M116 172v-4a12 12 0 0 1 24 0v4';

/** An icon with four steps. Steps above the level are only short lines. */
const level = (count: 1 | 2 | 3 | 4): Drawing => {
  // The middles of the steps are at 44, 100, 156 and 212, and their tops at 168, 126, 84 and 42.
  const steps = [0, 1, 2, 3].map((step) => ({ x: 44 + step * 56, top: 168 - step * 42 }));
  // The two slices split the steps at `count`, so each step is drawn exactly once. For 2, the
  // first two are filled and the last two are short lines. A bar starts at `top + 8`, below its
  // rounded corner, and goes down by `208 - top`, so all bars end at 216 whatever their height.
  return {
    fill: steps
      .slice(0, count)
      .map(({ x, top }) => `M${x - 18} ${top + 8}a8 8 0 0 1 8-8h20a8 8 0 0 1 8 8v${208 - top}h-36Z`)
      .join(''),
    line: steps
      .slice(count)
      .map(({ x }) => `M${x - 8} 208h16`)
      .join(''),
  };
};

/** Kitchen icons of the older controls. The open icon set has none of them. */
export const olderKitchenDrawings = {
  amount: {
    line: 'M48 48h136v144a24 24 0 0 1-24 24H72a24 24 0 0 1-24-24ZM184 80h16a24 24 0 0 1 24 24v24a24 24 0 0 1-24 24h-16M48 96h36M48 136h52M48 176h36',
  },
  litre: {
    line: 'M96 24h64v36c0 24 32 32 32 64v84a24 24 0 0 1-24 24H88a24 24 0 0 1-24-24v-84c0-32 32-40 32-64ZM112 132v52h36',
  },
  weight: { line: 'M72 96h112l32 120H40ZM128 40a28 28 0 1 0 0 56a28 28 0 0 0 0-56Z' },
  scale: {
    line: 'M24 48h208c-4 36-36 52-64 52H88c-28 0-60-16-64-52ZM128 100v36M64 136h128l24 80H40ZM108 176h40',
  },
  stir: {
    line: 'M24 128h208c0 56-40 88-104 88S24 184 24 128ZM168 128l32-96M56 92c16-32 56-40 84-20M144 36v38h-38',
  },
  dial: {
    line: 'M128 72a64 64 0 1 0 0 128a64 64 0 0 0 0-128ZM128 136V104M44 180v0M32 128v0M52 72v0M96 40v0M160 40v0M204 72v0M224 128v0M212 180v0',
  },
  connectSquare: { line: `${square}M112 96h-8a32 32 0 0 0 0 64h8M144 96h8a32 32 0 0 1 0 64h-8M112 128h32` },
  hubConnection: {
    fill: 'M144 172h48a12 12 0 0 1 0 24h-48Z',
    line: 'M40 152h176a16 16 0 0 1 16 16v32a16 16 0 0 1-16 16H40a16 16 0 0 1-16-16v-32a16 16 0 0 1 16-16ZM56 184h88M92 112a52 52 0 0 1 72 0M60 76a98 98 0 0 1 136 0',
  },

  cookPressure: {
    line: `${pot}M60 128a68 52 0 0 1 136 0M128 76V52M100 52h56M72 44L56 28M184 44l16-16M128 28v0`,
  },
  cookSteam: { line: `${pot}M80 28${wave}M128 28${wave}M176 28${wave}` },
  cookSlow: { line: `${pot}M128 20a40 40 0 1 0 0 80a40 40 0 0 0 0-80ZM128 40v22l14 8` },
  cookSousVide: {
    line: 'M32 72v120a24 24 0 0 0 24 24h144a24 24 0 0 0 24-24V72M32 112c20-14 40-14 60 0s40 14 60 0M184 24v128M160 24h48M72 148h64v36H72Z',
  },
  cookFerment: { line: `${jar}M100 192v0M148 184v0M124 156v0M156 136v0M96 128v0` },
  cookSterilize: {
    line: 'M96 60a20 20 0 0 1 40 0M72 64h88M80 64v20c-16 8-24 20-24 40v84a16 16 0 0 0 16 16h88a16 16 0 0 0 16-16v-84c0-20-8-32-24-40V64M56 148h36M56 184h36M212 28v40M192 48h40',
  },

  levelx1: level(1),
  levelx2: level(2),
  levelx3: level(3),
  levelx4: level(4),

  pausePadded: { fill: 'M84 80h28v96H84ZM144 80h28v96h-28Z' },
  playPadded: { fill: 'M96 76a6 6 0 0 1 9-5l80 52a6 6 0 0 1 0 10l-80 52a6 6 0 0 1-9-5Z' },
  refreshCircle: { line: `${ring}${circularArrow}` },
  refreshSmall: { line: circularArrow },
  refreshSquare: { line: `${square}${circularArrow}` },

  release: { line: `${valve}M128 144V32M88 72l40-40 40 40` },
  releaseNatural: { line: `${valve}M100 40${wave}c-10 10-10 16-4 24M156 40${wave}c-10 10-10 16-4 24` },
  releasePulse: {
    line: `${valve}M128 144v-16M128 96V72M128 40V24M80 136v-12M80 92V72M176 136v-12M176 92V72`,
  },
  releaseQuick: { line: `${valve}M128 144V24M84 140L60 48M172 140l24-92` },

  smartCooker: {
    line: 'M24 108h208M48 108v84a24 24 0 0 0 24 24h112a24 24 0 0 0 24-24v-84M56 108a72 52 0 0 1 144 0M128 56V36M100 36h56M104 144h48v36h-48Z',
  },
  smartCookerCircle: {
    line: `${ring}M68 120h120M80 120v40a16 16 0 0 0 16 16h64a16 16 0 0 0 16-16v-40M88 120a40 32 0 0 1 80 0M128 88V76`,
  },
  thermometerCircle: {
    line: `${ring}M158 122l18-18a17 17 0 0 0-24-24l-18 18a17 17 0 0 0 24 24ZM134 122L84 172`,
  },
  timesTempsInactive: {
    line: 'M88 48a64 64 0 1 0 0 128a64 64 0 0 0 0-128ZM88 80v32l24 16M184 136V56a20 20 0 0 1 40 0v80a36 36 0 1 1-40 0ZM204 104v64',
  },
  tempGuide: {
    line: 'M64 144V56a28 28 0 0 1 56 0v88a48 48 0 1 1-56 0ZM92 100v80M160 56h64M160 104h40M176 152h48',
  },

  closeLockLid: { fill: lockBody, line: `${body}${lidUp}${locked}M108 96l20 16 20-16` },
  openLid: { line: `${body}${lidUp}M108 112l20-16 20 16` },
  lidLock: { fill: lockBody, line: `${body}${lidOn}${knob}${locked}` },
  lidUnlocked: { fill: lockBody, line: `${body}${lidOn}${knob}M140 172v-6a13 13 0 0 1 26 0` },
  lockLid: { fill: lockBody, line: `${body}${lidOn}${locked}M56 68c40-32 104-32 140-4M200 28v38h-38` },
  unlockLid: {
    fill: lockBody,
    line: `${body}${lidOn}M140 172v-6a13 13 0 0 1 26 0M200 68c-40-32-104-32-140-4M56 28v38h38`,
  },
  smartCookerError: { line: `${body}${lidOn}${knob}M128 160v20M128 200v0M56 84L40 60M200 84l16-24` },
  sensorFail: {
    line: 'M72 144V56a28 28 0 0 1 56 0v88a48 48 0 1 1-56 0ZM100 180v0M168 80l48 48M216 80l-48 48',
  },
  tempUnusuallyHigh: {
    line: 'M72 144V56a28 28 0 0 1 56 0v88a48 48 0 1 1-56 0ZM100 76v104M192 168V72M160 104l32-32 32 32',
  },
  tempUnusualPreheat: { line: 'M40 184a96 96 0 1 1 176 0M128 152L72 128M48 216h160M128 60v16M200 96l-14 8' },
} satisfies Record<string, Drawing>;
