interface Limits {
  min: number;
  max: number;
}

export const isWithin = (value: number, { min, max }: Limits): boolean => value >= min && value <= max;

/**
 * Assistants write numbers that no appliance can cook by. It would refuse them for ever, or do something else: such a step
 * is done by hand. What isn't given has no limits.
 */
export function checkLimits(name: string, value: number | undefined, limits: Limits | undefined): void {
  if (value === undefined || !limits || isWithin(value, limits)) return;
  throw new Error(`Out of range: ${name} ${value}`);
}
