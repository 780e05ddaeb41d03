interface Widths {
  optionsLength: number;
  optionGap: number;
  contentWidth: number;
}

/** The options share the strip, with a gap between them and at both ends. */
export const getOptionWidth = ({ optionsLength, optionGap, contentWidth }: Widths): number =>
  optionsLength ? Math.max(0, contentWidth - (optionsLength + 1) * optionGap) / optionsLength : 0;

/** Where an option begins, from the strip's left edge. */
export const getOptionOffset = (index: number, widths: Widths): number =>
  widths.optionGap + index * (getOptionWidth(widths) + widths.optionGap);

/** The option that a pill dragged to this offset stands for. */
export function getOptionAt(offset: number, { optionsLength, contentWidth }: Widths): number {
  if (!contentWidth) return 0;
  const nearest = Math.round(offset / (contentWidth / optionsLength));
  return Math.min(Math.max(nearest, 0), optionsLength - 1);
}
