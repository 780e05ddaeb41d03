import type { Rectangle, Size } from '@/platform/photos/photoEditor';

export interface Point {
  x: number;
  y: number;
}

/**
 * Position and size of a photo in the square frame. `x` and `y` are the distance between the centres of the frame and
 * the photo, in points along the photo's own sides. `zoom` is 1 if the photo just fills the frame.
 */
interface Placement extends Point {
  zoom: number;
}

export const START: Placement = { x: 0, y: 0, zoom: 1 };
export const MAX_ZOOM = 4;

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/** Returns the number of points per pixel. */
export const getScale = (photo: Size, frame: number, zoom = 1): number =>
  (zoom * frame) / Math.min(photo.width, photo.height);

/** Returns the nearest placement in which the photo fills the frame. */
function fill(photo: Size, frame: number, { x, y, zoom: wanted }: Placement): Placement {
  const zoom = clamp(wanted, 1, MAX_ZOOM);
  const scale = getScale(photo, frame, zoom);
  const limit = (offset: number, side: number) => {
    const most = Math.max(0, (side * scale - frame) / 2);
    return clamp(offset, -most, most);
  };
  return { x: limit(x, photo.width), y: limit(y, photo.height), zoom };
}

export const normalizeTurns = (turns: number): number => ((turns % 4) + 4) % 4;

/**
 * Converts a movement on the screen to the photo's own axes. `turns` is the photo's clockwise rotation in quarter
 * turns.
 */
function toPhoto({ x, y }: Point, turns: number): Point {
  const rotations: Point[] = [
    { x, y },
    { x: y, y: -x },
    { x: -x, y: -y },
    { x: -y, y: x },
  ];
  return rotations[normalizeTurns(turns)] as Point;
}

export interface Movement {
  /** Previous and current centre of the fingers, relative to the frame's centre. */
  from: Point;
  to: Point;
  /** Factor by which the distance between the fingers has changed. */
  growth: number;
}

const CENTER: Point = { x: 0, y: 0 };
/** How far an arrow key moves the frame over the photo, as a fraction of the frame's side. */
const KEY_SHARE = 0.1;
const KEY_GROWTH = MAX_ZOOM ** (1 / 6);

/** Returns the movement for a key. Arrow keys move the frame over the photo, plus and minus change the zoom. */
export function getKeyMovement(key: string, frame: number): Movement | undefined {
  const step = frame * KEY_SHARE;
  const movements: Record<string, Point> = {
    ArrowLeft: { x: step, y: 0 },
    ArrowRight: { x: -step, y: 0 },
    ArrowUp: { x: 0, y: step },
    ArrowDown: { x: 0, y: -step },
  };
  const to = movements[key];
  if (to) return { from: CENTER, to, growth: 1 };
  if (key === '+' || key === '=') return { from: CENTER, to: CENTER, growth: KEY_GROWTH };
  return key === '-' ? { from: CENTER, to: CENTER, growth: 1 / KEY_GROWTH } : undefined;
}

interface Frame {
  photo: Size;
  frame: number;
  turns: number;
}

/** Moves and zooms the photo, so that the same part of it stays below the fingers. */
export function movePhoto(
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

/** Returns the part of the photo inside the frame, in the photo's pixels. */
export function getCropRectangle(photo: Size, frame: number, { x, y, zoom }: Placement): Rectangle {
  const scale = getScale(photo, frame, zoom);
  const side = Math.min(Math.round(frame / scale), photo.width, photo.height);
  const origin = (length: number, offset: number) =>
    clamp(Math.round(length / 2 - offset / scale - side / 2), 0, length - side);
  return { originX: origin(photo.width, x), originY: origin(photo.height, y), width: side, height: side };
}
