interface Widths {
  optionsLength: number;
  optionGap: number;
  contentWidth: number;
}

/** Returns the width of an option. All options are equally wide, with a gap between them and at both ends. */
export const getOptionWidth = ({ optionsLength, optionGap, contentWidth }: Widths): number =>
  optionsLength ? Math.max(0, contentWidth - (optionsLength + 1) * optionGap) / optionsLength : 0;

/** Returns the distance of an option from the left edge of the row. */
export const getOptionOffset = (index: number, widths: Widths): number =>
  widths.optionGap + index * (getOptionWidth(widths) + widths.optionGap);

/**
 * Returns the index of the option that is nearest to the dragged pill. `offset` is the distance of the pill from the
 * left edge.
 */
export function getOptionAt(offset: number, { optionsLength, contentWidth }: Widths): number {
  if (!contentWidth) return 0;
  const nearest = Math.round(offset / (contentWidth / optionsLength));
  return Math.min(Math.max(nearest, 0), optionsLength - 1);
}
