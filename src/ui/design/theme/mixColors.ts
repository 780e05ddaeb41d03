/** `#` and six digits. */
const toChannels = (color: string) =>
  [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));

/** Two opaque colours, written with six digits; the weight is the second one's share, from 0 to 1. */
export function mixColors(color: string, other: string, weight: number): string {
  const others = toChannels(other);
  const mixed = toChannels(color).map((channel, index) =>
    Math.round(channel + ((others[index] ?? channel) - channel) * weight)
      .toString(16)
      .padStart(2, '0'),
  );
  return `#${mixed.join('')}`;
}
