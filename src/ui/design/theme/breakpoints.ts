import { Errors } from '@/base/errors';

/** Minimum window width of each breakpoint, in points. */
export const breakpoints = { base: 0, sm: 360, md: 600, lg: 840, xl: 1024 } as const;

type Breakpoint = keyof typeof breakpoints;
export type BreakpointMap<T> = Partial<Record<Breakpoint, T>>;

const narrowestFirst = Object.entries(breakpoints).sort(([, a], [, b]) => a - b) as [Breakpoint, number][];

/** Returns the value of the widest breakpoint that the window reaches, or of the narrowest one if it reaches none. */
export function selectClosestBreakpointValue<T>(map: BreakpointMap<T>, windowWidth: number): T {
  const present = narrowestFirst.filter(([name]) => Object.hasOwn(map, name));
  const closest = present.findLast(([, minWidth]) => windowWidth >= minWidth) ?? present[0];
  if (!closest) throw Errors.App.InvalidInput({ message: 'Value was not set' });
  return map[closest[0]] as T;
}
