/**
 * Rounds by scaling up and back. Both conversions round only their final result: 100 °F is 37.78
 * °C, which gives 38.
 */
export function roundDegrees(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  // Adding 0 turns -0 into 0.
  return Math.round(value * scale) / scale + 0;
}

export function FtoC(fahrenheit: number, decimals = 0): number {
  return roundDegrees(((fahrenheit - 32) * 5) / 9, decimals);
}

export function CtoF(celsius: number, decimals = 0): number {
  return roundDegrees((celsius * 9) / 5 + 32, decimals);
}
