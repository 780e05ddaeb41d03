/** A row of tabs of different widths that moves below the middle of its window. All in points. */
export interface TabRow {
  windowWidth: number;
  widths: readonly number[];
  /** Where the middle of each tab lies, from the row's left end. */
  centers: readonly number[];
}

export const TAB_GAP = 24;

/** Nothing until everything has been measured. */
export function layOutTabs(widths: readonly number[], windowWidth: number): TabRow | undefined {
  if (windowWidth <= 0 || !widths.length || widths.some((width) => width <= 0)) return undefined;
  let start = 0;
  const centers = widths.map((width) => {
    const center = start + width / 2;
    start += width + TAB_GAP;
    return center;
  });
  return { windowWidth, widths, centers };
}

/** How far the row is moved for a tab to stand in the middle. */
export function getRowOffset({ windowWidth, centers }: TabRow, index: number): number {
  'worklet';
  return windowWidth / 2 - (centers[index] ?? 0);
}

/** The tab nearest to the middle. Of two equally near ones the left one. */
export function findMiddleTab({ windowWidth, centers }: TabRow, rowOffset: number): number {
  'worklet';
  const middle = windowWidth / 2 - rowOffset;
  let nearest = 0;
  for (let index = 1; index < centers.length; index += 1) {
    const distance = Math.abs((centers[index] ?? 0) - middle);
    if (distance < Math.abs((centers[nearest] ?? 0) - middle)) nearest = index;
  }
  return nearest;
}

/** The tab under a finger, with half of the gap around it; -1 beside the row. */
export function findTabAt({ centers, widths }: TabRow, place: number): number {
  'worklet';
  return centers.findIndex(
    (center, index) => Math.abs(place - center) <= ((widths[index] ?? 0) + TAB_GAP) / 2,
  );
}
