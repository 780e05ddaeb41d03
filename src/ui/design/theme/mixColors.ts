/** Returns red, green and blue of a colour `#rrggbb`. */
const toChannels = (color: string) =>
  [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));

/** Mixes two colours `#rrggbb`. `weight` is the fraction of the second colour, from 0 to 1. */
export function mixColors(color: string, other: string, weight: number): string {
  const others = toChannels(other);
  const mixed = toChannels(color).map((channel, index) =>
    Math.round(channel + ((others[index] ?? channel) - channel) * weight)
      .toString(16)
      .padStart(2, '0'),
  );
  return `#${mixed.join('')}`;
}
