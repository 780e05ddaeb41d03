const CHARACTER_WIDTH = 8.5;

export interface Field {
  value?: string;
  placeholder?: string;
  multiline?: boolean;
}

/**
 * Returns how far the text of a field may be enlarged, as a factor. The placeholder of an empty field has only one
 * line, so it may only grow until it fills this line.
 */
export function getMaxFieldTextScale({ value, placeholder = '', multiline }: Field, room: number): number {
  if (value !== '' || multiline || !placeholder) return Infinity;
  return Math.max(room / (placeholder.length * CHARACTER_WIDTH), 1);
}
