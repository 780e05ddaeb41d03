import type { Rectangle, Size } from '@/platform/photos/photoEditor';

export interface Point {
  x: number;
  y: number;
}

/**
 * How a photo lies under the square frame: the way from the frame's middle to its own, in points along its own sides,
 * and how much larger it is than it has to be to fill the frame.
 */
interface Placement extends Point {
  zoom: number;
}

export const START: Placement = { x: 0, y: 0, zoom: 1 };
export const MAX_ZOOM = 4;

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/** Points per pixel. */
export const getScale = (photo: Size, frame: number, zoom = 1): number =>
  (zoom * frame) / Math.min(photo.width, photo.height);

/** The nearest placement in which the photo fills the frame. */
function fill(photo: Size, frame: number, { x, y, zoom: wanted }: Placement): Placement {
  const zoom = clamp(wanted, 1, MAX_ZOOM);
  const scale = getScale(photo, frame, zoom);
  const limit = (way: number, side: number) => {
    const most = Math.max(0, (side * scale - frame) / 2);
    return clamp(way, -most, most);
  };
  return { x: limit(x, photo.width), y: limit(y, photo.height), zoom };
}

export const toQuarter = (turns: number): number => ((turns % 4) + 4) % 4;

/** A way on the screen, as it goes along the sides of a photo that was turned clockwise by so many quarters. */
function toPhoto({ x, y }: Point, turns: number): Point {
  const ways: Point[] = [
    { x, y },
    { x: y, y: -x },
    { x: -x, y: -y },
    { x: -y, y: x },
  ];
  return ways[toQuarter(turns)] as Point;
}

export interface Movement {
  /** Where the middle of the fingers was and is, seen from the frame's middle. */
  from: Point;
  to: Point;
  /** How much farther apart the fingers are. */
  growth: number;
}

const CENTER: Point = { x: 0, y: 0 };
/** How far a key moves the section, as a part of its side. */
const KEY_SHARE = 0.1;
const KEY_GROWTH = MAX_ZOOM ** (1 / 6);

/** What a key does: the section goes where an arrow points, and plus and minus zoom. */
export function getKeyMovement(key: string, frame: number): Movement | undefined {
  const step = frame * KEY_SHARE;
  const ways: Record<string, Point> = {
    ArrowLeft: { x: step, y: 0 },
    ArrowRight: { x: -step, y: 0 },
    ArrowUp: { x: 0, y: step },
    ArrowDown: { x: 0, y: -step },
  };
  const to = ways[key];
  if (to) return { from: CENTER, to, growth: 1 };
  if (key === '+' || key === '=') return { from: CENTER, to: CENTER, growth: KEY_GROWTH };
  return key === '-' ? { from: CENTER, to: CENTER, growth: 1 / KEY_GROWTH } : undefined;
}

interface Frame {
  photo: Size;
  frame: number;
  turns: number;
}

/** Keeps what is under the fingers there. */
export function move(
  placement: Placement,
  { from, to, growth }: Movement,
  { photo, frame, turns }: Frame,
): Placement {
  const zoom = clamp(placement.zoom * growth, 1, MAX_ZOOM);
  const factor = zoom / placement.zoom;
  const start = toPhoto(from, turns);
  const end = toPhoto(to, turns);
  const x = end.x + (placement.x - start.x) * factor;
  const y = end.y + (placement.y - start.y) * factor;
  return fill(photo, frame, { x, y, zoom });
}

/** What lies under the frame, in the photo's pixels. */
export function getRectangle(photo: Size, frame: number, { x, y, zoom }: Placement): Rectangle {
  const scale = getScale(photo, frame, zoom);
  const side = Math.min(Math.round(frame / scale), photo.width, photo.height);
  const origin = (length: number, way: number) =>
    clamp(Math.round(length / 2 - way / scale - side / 2), 0, length - side);
  return { originX: origin(photo.width, x), originY: origin(photo.height, y), width: side, height: side };
}
