interface Limits {
  min: number;
  max: number;
}

export const isWithin = (value: number, { min, max }: Limits): boolean => value >= min && value <= max;

/**
 * Throws if a value is outside its limits. Without a value or limits, does nothing. Recipes by AI assistants may have
 * values that an appliance would refuse or misinterpret. The user then does the step manually.
 */
export function checkLimits(name: string, value: number | undefined, limits: Limits | undefined): void {
  if (value === undefined || !limits || isWithin(value, limits)) return;
  throw new Error(`Out of range: ${name} ${value}`);
}
