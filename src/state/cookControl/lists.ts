/** How many recent cooking functions and presets to keep per appliance. */
export const RECENT_COOKS_LIMIT = 5;
/** How many recent searches to keep for each kind of search. */
export const RECENT_SEARCH_LIMIT = { TIMES_TEMPS: 5, RECIPES: 5 } as const;

interface LimitedList<Value> {
  list?: Value[];
  value: Value;
  limit?: number;
}

/**
 * Puts `value` first in the list. If the list is full, a new value replaces the last one. An empty value changes
 * nothing.
 */
export function addToLimitedList<Value>({ list = [], value, limit = 5 }: LimitedList<Value>): Value[] {
  if (!value || list[0] === value) return list;
  if (list.includes(value)) return [value, ...list.filter((other) => other !== value)];
  return [value, ...(list.length >= limit ? list.slice(0, -1) : list)];
}

/** Merges two lists of sections. Sections with the same title become one, at the place of the first. */
export function mergeSectionList<Item, Section extends { title?: string; data: Item[] }>(
  first: Section[],
  second: Section[],
): (Section & { title: string })[] {
  const sections = new Map<string, Section & { title: string }>();
  for (const section of [...first, ...second]) {
    const title = section.title ?? '';
    const mergedSection = sections.get(title) ?? { ...section, title, data: [] };
    sections.set(title, { ...mergedSection, data: [...mergedSection.data, ...section.data] });
  }
  return [...sections.values()];
}
