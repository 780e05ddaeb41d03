/**
 * Layout of a row of tabs with different widths, in points. The row slides inside a window, so that the selected tab is
 * in the middle.
 */
export interface TabRowLayout {
  windowWidth: number;
  widths: readonly number[];
  /** Distance of each tab's middle from the row's left end. */
  centers: readonly number[];
}

export const TAB_GAP = 24;

/** Returns the layout of the row. Undefined until all tabs and the window have been measured. */
export function layOutTabs(widths: readonly number[], windowWidth: number): TabRowLayout | undefined {
  if (windowWidth <= 0 || !widths.length || widths.some((width) => width <= 0)) return undefined;
  let start = 0;
  const centers = widths.map((width) => {
    const center = start + width / 2;
    start += width + TAB_GAP;
    return center;
  });
  return { windowWidth, widths, centers };
}

/** Returns the row's position at which this tab is in the middle of the window. */
export function getTabRowOffset({ windowWidth, centers }: TabRowLayout, index: number): number {
  'worklet';
  return windowWidth / 2 - (centers[index] ?? 0);
}

/** Returns the index of the tab nearest to the middle. If two tabs are equally near, returns the left one. */
export function findMiddleTab({ windowWidth, centers }: TabRowLayout, rowOffset: number): number {
  'worklet';
  const middle = windowWidth / 2 - rowOffset;
  let nearest = 0;
  for (let index = 1; index < centers.length; index += 1) {
    const distance = Math.abs((centers[index] ?? 0) - middle);
    if (distance < Math.abs((centers[nearest] ?? 0) - middle)) nearest = index;
  }
  return nearest;
}

/**
 * Returns the index of the tab under a finger. Half of the gap on each side belongs to the tab. Returns -1 if the
 * finger is beside the row.
 */
export function findTabAt({ centers, widths }: TabRowLayout, place: number): number {
  'worklet';
  return centers.findIndex(
    (center, index) => Math.abs(place - center) <= ((widths[index] ?? 0) + TAB_GAP) / 2,
  );
}
