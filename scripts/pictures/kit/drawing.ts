/**
 * A path with its colours. Pictures are data, so that the same shapes can be written as SVG files and moved by
 * animations.
 */
export interface ColoredPath {
  /** SVG path. The helpers below write only absolute `M L C Z` commands. */
  d: string;
  fill?: string;
  line?: string;
  width?: number;
  opacity?: number;
  /** Whether overlapping paths cut holes into each other (`fill-rule: evenodd`). */
  cut?: boolean;
}

export interface Group {
  shape: Shape;
  x: number;
  y: number;
  scale: readonly [number, number];
  /** Degrees, clockwise. */
  turn: number;
  opacity: number;
}

export type Shape = readonly (ColoredPath | Group)[];

export interface Picture {
  width: number;
  height: number;
  shape: Shape;
}

/** Length of the Bézier handles that approximate a quarter of a circle, as a fraction of the radius. */
const ROUND = 0.5523;
export const round = (value: number) => Math.round(value * 100) / 100;

const command = (letter: string, ...numbers: number[]) => letter + numbers.map(round).join(' ');

/** A rectangle with one radius, or with four from the top left clockwise. */
export function box(
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number | number[] = 0,
): string {
  const radii = Array.isArray(radius) ? radius : [radius, radius, radius, radius];
  const [a = 0, b = 0, c = 0, d = 0] = radii.map((r) => Math.min(r, width / 2, height / 2));
  const [right, bottom, k] = [x + width, y + height, 1 - ROUND];
  return [
    command('M', x + a, y),
    command('L', right - b, y),
    b && command('C', right - b * k, y, right, y + b * k, right, y + b),
    command('L', right, bottom - c),
    c && command('C', right, bottom - c * k, right - c * k, bottom, right - c, bottom),
    command('L', x + d, bottom),
    d && command('C', x + d * k, bottom, x, bottom - d * k, x, bottom - d),
    command('L', x, y + a),
    a && command('C', x, y + a * k, x + a * k, y, x + a, y),
    'Z',
  ]
    .filter(Boolean)
    .join('');
}

export const oval = (x: number, y: number, rx: number, ry: number): string =>
  [
    command('M', x, y - ry),
    command('C', x + rx * ROUND, y - ry, x + rx, y - ry * ROUND, x + rx, y),
    command('C', x + rx, y + ry * ROUND, x + rx * ROUND, y + ry, x, y + ry),
    command('C', x - rx * ROUND, y + ry, x - rx, y + ry * ROUND, x - rx, y),
    command('C', x - rx, y - ry * ROUND, x - rx * ROUND, y - ry, x, y - ry),
    'Z',
  ].join('');

export const disc = (x: number, y: number, radius: number): string => oval(x, y, radius, radius);

/** Part of a circle between two angles, in degrees clockwise from the top. */
export function arc(x: number, y: number, radius: number, from: number, to: number): string {
  const steps = Math.max(1, Math.ceil(Math.abs(to - from) / 90));
  const step = ((to - from) / steps) * (Math.PI / 180);
  const reach = (4 / 3) * Math.tan(step / 4) * radius;
  const at = (angle: number) => [x + radius * Math.sin(angle), y - radius * Math.cos(angle)] as const;
  let angle = from * (Math.PI / 180);
  let path = command('M', ...at(angle));
  for (let i = 0; i < steps; i++) {
    const next = angle + step;
    const [x1, y1] = at(angle);
    const [x2, y2] = at(next);
    path += command(
      'C',
      x1 + reach * Math.cos(angle),
      y1 + reach * Math.sin(angle),
      x2 - reach * Math.cos(next),
      y2 - reach * Math.sin(next),
      x2,
      y2,
    );
    angle = next;
  }
  return path;
}

export const fill = (color: string, ...paths: string[]): ColoredPath => ({ d: paths.join(''), fill: color });
/** An area in which overlapping paths are holes. */
export const cut = (color: string, ...paths: string[]): ColoredPath => ({
  ...fill(color, ...paths),
  cut: true,
});
export const line = (color: string, width: number, ...paths: string[]): ColoredPath => ({
  d: paths.join(''),
  line: color,
  width,
});

export interface Placement {
  scale?: number | readonly [number, number];
  turn?: number;
  opacity?: number;
}

/** Places a shape in a picture, with the shape's origin at the given point. */
export const place = (shape: Shape, x: number, y: number, placing: Placement = {}): Group => {
  const { scale = 1, turn = 0, opacity = 1 } = placing;
  return { shape, x, y, scale: typeof scale === 'number' ? [scale, scale] : scale, turn, opacity };
};

const attributes = (values: Record<string, string | number | undefined>) =>
  Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => ` ${name}="${value}"`)
    .join('');

function write(part: ColoredPath | Group): string {
  if ('d' in part) {
    return `<path${attributes({
      d: part.d,
      fill: part.fill ?? 'none',
      'fill-rule': part.cut ? 'evenodd' : undefined,
      stroke: part.line,
      'stroke-width': part.width,
      'stroke-linecap': part.line && 'round',
      'stroke-linejoin': part.line && 'round',
      opacity: part.opacity,
    })}/>`;
  }
  const { x, y, turn, scale, opacity, shape } = part;
  const transform = [
    (x || y) && `translate(${round(x)} ${round(y)})`,
    turn && `rotate(${round(turn)})`,
    (scale[0] !== 1 || scale[1] !== 1) &&
      `scale(${scale.map((value) => Math.round(value * 1000) / 1000).join(' ')})`,
  ]
    .filter(Boolean)
    .join(' ');
  return `<g${attributes({ transform, opacity: opacity === 1 ? undefined : opacity })}>${shape.map(write).join('')}</g>`;
}

/** Returns a picture as SVG. Uses only paths, groups and plain colours, which phones and all browsers render alike. */
export const toSvg = ({ width, height, shape }: Picture): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${shape.map(write).join('')}</svg>\n`;

/** A picture whose origin is its middle. */
export const picture = (width: number, height: number, ...shape: Shape): Picture => ({
  width,
  height,
  shape: [place(shape, width / 2, height / 2)],
});
