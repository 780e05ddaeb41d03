/** The frame, an icon and the margins of the screen. */
const BESIDE_TEXT = 100;
const CHARACTER_WIDTH = 8;

export interface Field {
  value?: string;
  placeholder?: string;
  multiline?: boolean;
}

/** How far a field's text may grow. The hint in an empty one has a single line: a long one grows only as far as it fits. */
export function getFieldGrowth({ value, placeholder = '', multiline }: Field, windowWidth: number): number {
  if (value !== '' || multiline || !placeholder) return Infinity;
  return Math.max((windowWidth - BESIDE_TEXT) / (placeholder.length * CHARACTER_WIDTH), 1);
}
