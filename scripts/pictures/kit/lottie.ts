/*
 * Translates pictures and their motions into the JSON structure of a Lottie animation with a
 * single shape layer. `toLottie` walks the shape tree through `write`, which turns groups into
 * Lottie groups and hands paths to `writeMark`; there `outlines` converts the geometry and `paint`
 * the colours. Each animatable value passes through `over`, which yields a constant or keyframes.
 * Lists are reversed on the way, and trims are handed down from group to path.
 */
import { type ColoredPath, type Group, round } from './drawing.ts';
import { type AnimatedGroup, type AnimatedPicture, eases, type Keyframes } from './motion.ts';

type Point = readonly [number, number];

/** Converts `M L C Z` commands to the vertices and handles of a Lottie path. */
function outlines(d: string) {
  const found: { c: boolean; v: Point[]; i: Point[]; o: Point[] }[] = [];
  for (const [, letter = '', list = ''] of d.matchAll(/([A-Za-z])([^A-Za-z]*)/g)) {
    const numbers = (list.match(/-?[\d.]+/g) ?? []).map(Number);
    // Pairs up the numbers by skipping odd positions: `10 -5.52 10 0` becomes [10, -5.52] and [10,
    // 0].
    const points = numbers.flatMap((x, at) => (at % 2 ? [] : [[x, numbers[at + 1] ?? 0] as Point]));
    if (letter === 'M') found.push({ c: false, v: points.slice(0, 1), i: [[0, 0]], o: [[0, 0]] });
    const path = found.at(-1);
    if (!path) throw new Error(`A path begins with ${letter}`);
    // Lottie stores handles relative to their vertex, while SVG's are absolute. A curve from 0 -10
    // with `C5.52 -10 10 -5.52 10 0` leaves the old vertex by [5.52, 0] and arrives at the new one
    // by [0, -5.52]. The three lists must stay equally long, so each call adds one entry to all of
    // them.
    const add = (to: Point, leave?: Point, arrive?: Point) => {
      const from = path.v.at(-1) ?? to;
      path.o[path.v.length - 1] = leave ? [round(leave[0] - from[0]), round(leave[1] - from[1])] : [0, 0];
      path.v.push(to);
      path.i.push(arrive ? [round(arrive[0] - to[0]), round(arrive[1] - to[1])] : [0, 0]);
      path.o.push([0, 0]);
    };
    if (letter === 'L') for (const point of points) add(point);
    else if (letter === 'C')
      for (let at = 0; at < points.length; at += 3) add(points[at + 2] as Point, points[at], points[at + 1]);
    else if (letter === 'Z') close(path);
    else if (letter !== 'M') throw new Error(`The command ${letter} is unknown here`);
  }
  return found;
}

/** Closes a path. If it ends where it started, the two vertices become one. */
function close(path: { c: boolean; v: Point[]; i: Point[]; o: Point[] }) {
  path.c = true;
  const [first, last] = [path.v[0], path.v.at(-1)];
  // The tolerance absorbs coordinates that were rounded to two decimals. A path that ends
  // elsewhere keeps its vertices and is closed by a straight edge.
  if (path.v.length < 2 || !first || !last || Math.hypot(first[0] - last[0], first[1] - last[1]) > 0.02)
    return;
  // The closing curve now ends at the first vertex, so its incoming handle has to move there
  // before the last vertex is removed.
  path.i[0] = path.i.at(-1) ?? [0, 0];
  path.v.pop();
  path.i.pop();
  path.o.pop();
}

const fixed = (value: number | readonly number[]) => ({ a: 0, k: value });

/** Returns a Lottie property: a single value, or keyframes. */
function over<Value>(
  keys: Keyframes<Value> | undefined,
  rate: number,
  rest: Value,
  write: (value: Value) => number[],
) {
  const [first] = keys ?? [];
  const alone = (value: number[]) => fixed(value.length === 1 ? (value[0] ?? 0) : value);
  if (!keys || !first) return alone(write(rest));
  if (keys.length === 1) return alone(write(first[1]));
  return {
    a: 1,
    k: keys.map(([seconds, value, name = 'smooth'], at) => {
      const frame = round(seconds * rate);
      const next = keys[at + 1];
      // A jump takes a tenth of a frame: the phones' players need each keyframe to be later than the previous one.
      const isJump = next && round(next[0] * rate) <= frame;
      // At a rate of 30, two keys at 1 second become 29.9 and 30. No more than two keys in a row
      // may share a frame, or the earlier ones would both land on 29.9.
      const key = { t: isJump ? frame - 0.1 : frame, s: write(value).map(round) };
      const ease = eases[name];
      // Easing describes the way to the next key, so the last one has none. A name without a curve
      // in `eases` holds its value until the next key instead.
      if (at === keys.length - 1) return key;
      if (!ease) return { ...key, h: 1 };
      return { ...key, o: { x: ease[0], y: ease[1] }, i: { x: ease[2], y: ease[3] } };
    }),
  };
}

function paint(color: string, opacity = 1) {
  // Needs two hex digits per channel. A fourth pair is the alpha: `#FFFFFF1A` gives 26 / 255, an
  // opacity of 10.2 percent. Without it the colour is opaque.
  const [red = 0, green = 0, blue = 0, alpha = 255] = (color.match(/[\dA-F]{2}/gi) ?? []).map((part) =>
    Number.parseInt(part, 16),
  );
  return {
    c: fixed([red, green, blue].map((part) => Math.round((part / 255) * 1000) / 1000).concat(1)),
    o: fixed(round((alpha / 255) * opacity * 100)),
  };
}

type Item = Record<string, unknown>;

/**
 * Order matters within the group: a trim affects the paths before it, and the stroke precedes the
 * fill because earlier items lie on top, which matches SVG's stroke over fill.
 */
function writeMark({ d, fill, line, width = 1, opacity, cut }: ColoredPath, draw: Item[]): Item {
  return {
    ty: 'gr',
    it: [
      ...outlines(d).map((path) => ({ ty: 'sh', ks: fixed(path as never) })),
      ...draw,
      ...(line ? [{ ty: 'st', ...paint(line, opacity), w: fixed(width), lc: 2, lj: 2 }] : []),
      ...(fill ? [{ ty: 'fl', ...paint(fill, opacity), r: cut ? 2 : 1 }] : []),
      { ty: 'tr', p: fixed([0, 0]), a: fixed([0, 0]), s: fixed([100, 100]), r: fixed(0), o: fixed(100) },
    ],
  };
}

function write(part: ColoredPath | Group, rate: number, draw: Item[]): Item[] {
  if ('d' in part) return [writeMark(part, draw)];
  const { shape, x, y, scale, turn, opacity } = part;
  const motion = 'motion' in part ? (part as AnimatedGroup).motion : undefined;
  // A group's own trim replaces the inherited one, so the two are not combined. Without one, the
  // parent's trim is passed on to each path below.
  const own = motion?.draw
    ? [
        {
          ty: 'tm',
          s: fixed(0),
          e: over(motion.draw, rate, 1, (value) => [value * 100]),
          o: fixed(0),
          m: 1,
        },
      ]
    : draw;
  // Reverse the order, because Lottie lists the top shape first.
  const inner = shape.toReversed().flatMap((child) => write(child, rate, own));
  // A group that changes nothing is dissolved into its parent, which keeps the document smaller.
  if (!motion && !x && !y && !turn && scale[0] === 1 && scale[1] === 1 && opacity === 1) return inner;
  return [
    {
      ty: 'gr',
      it: [
        ...inner,
        {
          ty: 'tr',
          p: over(motion?.shift, rate, [0, 0] as Point, ([dx, dy]) => [round(x + dx), round(y + dy)]),
          a: fixed([0, 0]),
          s: over(motion?.scale, rate, 1 as number | Point, (value) => {
            // Motion multiplies the group's fixed scale, axis by axis, and Lottie counts in
            // percent: a fixed 0.5 with an animated 1.2 gives 60. Shift and turn are added
            // instead.
            const [sx, sy] = typeof value === 'number' ? [value, value] : value;
            return [round(scale[0] * sx * 100), round(scale[1] * sy * 100)];
          }),
          r: over(motion?.turn, rate, 0, (value) => [turn + value]),
          o: over(motion?.opacity, rate, 1, (value) => [opacity * value * 100]),
        },
      ],
    },
  ];
}

/** Returns a Lottie document, which both phones and browsers can play. */
export function toLottie(
  name: string,
  { width, height, seconds, rate = 30, stillAtSec = seconds, shape }: AnimatedPicture,
) {
  // `op` is the first frame after the end, so the still marker is capped one frame earlier. Two
  // seconds at 30 give 60 frames, and the default still is frame 59.
  const frames = Math.round(seconds * rate);
  return {
    v: '5.9.0',
    fr: rate,
    ip: 0,
    op: frames,
    w: width,
    h: height,
    nm: name,
    ddd: 0,
    assets: [],
    layers: [
      {
        ddd: 0,
        ind: 1,
        ty: 4,
        nm: name,
        sr: 1,
        ks: {
          o: fixed(100),
          r: fixed(0),
          p: fixed([0, 0, 0]),
          a: fixed([0, 0, 0]),
          s: fixed([100, 100, 100]),
        },
        ao: 0,
        shapes: shape.toReversed().flatMap((part) => write(part, rate, [])),
        ip: 0,
        op: frames,
        st: 0,
        bm: 0,
      },
    ],
    markers: [{ tm: Math.min(frames - 1, Math.round(stillAtSec * rate)), cm: 'still', dr: 0 }],
  };
}
