/*
 * Checks which entries the two lists of choices contain and in what order. Both lists put recent
 * items first and then add the full set without repeats, and they drop ids that can't be shown.
 */
import { expect, test } from 'vitest';
import { i18n } from '@/i18n/i18n';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { getCookingFunctions, getPresets } from './cookChoices';

const t = i18n.bind('common', 'ovenMethod');

test('recent cooking functions come first and only once, and functions without a name are omitted', () => {
  // The last id has no text, so its title comes back empty and the function is left out instead of
  // appearing as a blank row.
  const recent = ['METHOD_BAKE', 'METHOD_TOAST', 'METHOD_FROM_TOMORROW'];
  const items = getCookingFunctions(recent, t);
  expect(items.map(({ title }) => title)).toEqual([
    ...['Bake', 'Toast', 'Air Fry', 'Roast', 'Broil', 'Air Broil'],
    ...['Dehydrate', 'Proof', 'Reheat', 'Keep Warm', 'Slow Cook'],
  ]);
  expect(items[0]).toMatchObject({ id: 'METHOD_BAKE', icon: expect.any(String) });
});

test('deleted presets are omitted, and a recently used kind of food is listed once', () => {
  const node = (path: string, name: string): CalculatorAppTree => ({ node_id: path, path, name });
  const fish = node('root|fish', 'Fish');
  const beef = node('root|beef', 'Beef');
  const cod = node('root|fish|cod', 'Cod');
  const nodes = { 'root|fish': fish, 'root|beef': beef, 'root|fish|cod': cod };
  const recentPresets = ['root|gone', 'root|fish|cod', 'root|beef'];
  // Beef is both recent and a child node. Both places hold the same object, so the set keeps its
  // first position: Cod, Beef, then Fish.
  expect(getPresets({ recentPresets, nodes, currentNodeChildren: [fish, beef] })).toEqual([
    { id: 'root|fish|cod', title: 'Cod' },
    { id: 'root|beef', title: 'Beef' },
    { id: 'root|fish', title: 'Fish' },
  ]);
});
