const CHARACTER_WIDTH = 8.5;

export interface Field {
  value?: string;
  placeholder?: string;
  multiline?: boolean;
}

/** How far a field's text may grow. The hint in an empty one has a single line: a long one grows only as far as it fits. */
export function getFieldGrowth({ value, placeholder = '', multiline }: Field, room: number): number {
  if (value !== '' || multiline || !placeholder) return Infinity;
  return Math.max(room / (placeholder.length * CHARACTER_WIDTH), 1);
}
