interface TagRowProps {
  sizes?: readonly number[];
  pagePadding?: number;
  height?: number;
  padding?: number;
  deviceWidth?: number;
}

/**
 * Arranges tags with the given widths in rows. If the first tag is too wide for the first row, that row stays empty.
 */
export function getTagPositionsAndRows({
  sizes = [],
  pagePadding = 0,
  height = 0,
  padding = 0,
  deviceWidth = 0,
}: TagRowProps) {
  const xPositions: number[] = [];
  const yPositions: number[] = [];
  let row = 0;
  let nextX = pagePadding;
  for (const size of sizes) {
    if (nextX + size >= deviceWidth - pagePadding) {
      row += 1;
      nextX = pagePadding;
    }
    xPositions.push(nextX);
    yPositions.push(row * (height + padding));
    nextX += size + padding;
  }
  return { rows: row + 1, xPositions, yPositions };
}
