/** How many of an appliance's last functions and presets are offered again. */
export const RECENT_COOKS_LIMIT = 5;
/** How many past searches are offered again, by what was searched. */
export const RECENT_SEARCH_LIMIT = { TIMES_TEMPS: 5, RECIPES: 5 } as const;

interface LimitedList<Value> {
  list?: Value[];
  value: Value;
  limit?: number;
}

/** Puts `value` first. A new value pushes the last one out of a full list; an empty one changes nothing. */
export function addToLimitedList<Value>({ list = [], value, limit = 5 }: LimitedList<Value>): Value[] {
  if (!value || list[0] === value) return list;
  if (list.includes(value)) return [value, ...list.filter((other) => other !== value)];
  return [value, ...(list.length >= limit ? list.slice(0, -1) : list)];
}

/** Joins two lists of titled sections; a title that comes again adds its data to the first section of that title. */
export function mergeSectionList<Item, Section extends { title?: string; data: Item[] }>(
  first: Section[],
  second: Section[],
): (Section & { title: string })[] {
  const sections = new Map<string, Section & { title: string }>();
  for (const section of [...first, ...second]) {
    const title = section.title ?? '';
    const kept = sections.get(title) ?? { ...section, title, data: [] };
    sections.set(title, { ...kept, data: [...kept.data, ...section.data] });
  }
  return [...sections.values()];
}
