import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

export type TooltipPlacement = 'outside-top' | 'outside-bottom' | 'inside-top' | 'inside-bottom';

export const TRIANGLE_HEIGHT = 10;
export const TRIANGLE_WIDTH = 20;

interface Size {
  w: number;
  h: number;
}

export interface TooltipOffset {
  left?: number;
  right?: number;
}

export const isTop = (placement: TooltipPlacement): boolean => placement.includes('top');
export const isBottom = (placement: TooltipPlacement): boolean => placement.includes('bottom');

/**
 * Returns the side of the target on which to show the bubble: the preferred one, or the opposite one if the bubble
 * would leave the screen there.
 */
export function getFreeSide(
  preferred: TooltipPlacement,
  target: Size & { py: number },
  container: Size | undefined,
  screen: { top: number; bottom: number },
): TooltipPlacement {
  if (!container) return preferred;
  if (preferred === 'outside-top' && target.py - container.h < screen.top) return 'outside-bottom';
  const isTooLow = target.py + target.h + container.h > screen.bottom;
  return preferred === 'outside-bottom' && isTooLow ? 'outside-top' : preferred;
}

interface ContainerInput {
  placement: TooltipPlacement;
  wrapperMeasurements?: Size;
  tipContainerMeasurements?: Size;
}

/**
 * Returns the position of the bubble's container, relative to the top left corner of the target. The container is
 * centred on the target.
 */
export function getTipContainerCoordinates({
  placement,
  wrapperMeasurements: target,
  tipContainerMeasurements: container,
}: ContainerInput): { top: number; left: number } {
  if (!target || !container) return { top: 0, left: 0 };
  const tops: Record<TooltipPlacement, number> = {
    'outside-top': -container.h,
    'outside-bottom': target.h,
    'inside-top': 0,
    'inside-bottom': target.h - container.h,
  };
  return { top: tops[placement] ?? 0, left: target.w / 2 - container.w / 2 };
}

interface TipInput {
  tipMeasurements?: { w: number; px: number };
  offsetProp?: TooltipOffset;
  /** Current width of the window. By default, the width when the app was started. */
  deviceWidth?: number;
}

/**
 * Returns how far the bubble must move sideways to stay on the screen. If it is too wide, its left edge stays visible.
 */
export function getTipCoordinates({
  tipMeasurements: tip,
  offsetProp = {},
  deviceWidth = deprecatedVars.deviceWidth,
}: TipInput): number {
  if (!tip) return 0;
  const { left = 0, right = 0 } = offsetProp;
  if (tip.px < left) return left - tip.px;
  return Math.min(0, deviceWidth - (tip.px + tip.w + right));
}

interface TriangleInput {
  tipMeasurements?: { w: number };
  placement: TooltipPlacement;
}

/**
 * Returns the position of the triangle for a bubble that hasn't moved sideways, and the triangle's corners. Unknown
 * placements have no corners.
 */
export function getTriangleCoordinates({ tipMeasurements: tip, placement }: TriangleInput) {
  const [w, h] = [TRIANGLE_WIDTH, TRIANGLE_HEIGHT];
  let points: string | undefined;
  if (isTop(placement)) points = `0,0 ${w},0 ${w / 2},${h}`;
  else if (isBottom(placement)) points = `0,${h} ${w / 2},0 ${w},${h}`;
  return { left: tip ? tip.w / 2 - w / 2 : 0, points };
}
