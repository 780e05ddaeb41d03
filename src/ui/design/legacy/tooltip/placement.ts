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

/** The other side of the target where the bubble would leave the screen on this one. */
export function getFreeSide(
  wished: TooltipPlacement,
  target: Size & { py: number },
  container: Size | undefined,
  screen: { top: number; bottom: number },
): TooltipPlacement {
  if (!container) return wished;
  if (wished === 'outside-top' && target.py - container.h < screen.top) return 'outside-bottom';
  const isTooLow = target.py + target.h + container.h > screen.bottom;
  return wished === 'outside-bottom' && isTooLow ? 'outside-top' : wished;
}

interface ContainerInput {
  placement: TooltipPlacement;
  wrapperMeasurements?: Size;
  tipContainerMeasurements?: Size;
}

/** Where the container stands, from the top left corner of the target: its middle lies over the target's. */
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
  /** Of the window now, which may have another width than at the start. */
  deviceWidth?: number;
}

/** How far the bubble moves sideways to stay on the screen. Its left edge matters more than its right one. */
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

/** Where the triangle stands under a bubble that has not moved, and its corners; none for an unknown placement. */
export function getTriangleCoordinates({ tipMeasurements: tip, placement }: TriangleInput) {
  const [w, h] = [TRIANGLE_WIDTH, TRIANGLE_HEIGHT];
  let points: string | undefined;
  if (isTop(placement)) points = `0,0 ${w},0 ${w / 2},${h}`;
  else if (isBottom(placement)) points = `0,${h} ${w / 2},0 ${w},${h}`;
  return { left: tip ? tip.w / 2 - w / 2 : 0, points };
}
