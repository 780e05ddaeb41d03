import { expect, test } from 'vitest';
import type { CalculatorNodes } from '@/state/calculator/types';
import { getFoodPathsToUse, getQuickPicks, readCookedPresets } from './quickPicks';

const DAY_MS = 86_400_000;
const now = Date.parse('2026-12-23T12:00:00Z');

const pathsOf = (food: string) => ({ foodPath: `root|${food}`, resultPath: `root|${food}|rare|results` });
const cook = (food: string, daysAgo: number) => ({
  ...pathsOf(food),
  date: new Date(now - daysAgo * DAY_MS).toISOString(),
});

/** Foods with one preset each. The path of "ribeye" begins like that of "rib". */
const nodes: CalculatorNodes = Object.fromEntries(
  ['a', 'b', 'ribeye', 'rib', 'cod', 'egg', 'ham'].flatMap((food) => {
    const { foodPath, resultPath } = pathsOf(food);
    const results = { name: `Best ${food}`, icon: 'ico.png' };
    return [
      [foodPath, { node_id: foodPath, path: foodPath, name: food }],
      [resultPath, { node_id: resultPath, path: resultPath, name: food, data: { results } }],
    ];
  }),
);

test.each([
  ['five old cooks come before one from today', [cook('b', 0), ...Array(5).fill(cook('a', 40))], ['a', 'b']],
  ['three old cooks come after one from today', [...Array(3).fill(cook('a', 40)), cook('b', 0)], ['b', 'a']],
  ['a cook without a date comes last', [{ ...pathsOf('a'), date: '' }, cook('b', 300)], ['b', 'a']],
  [
    'a food that was last cooked with another appliance’s preset keeps its own preset',
    [{ ...cook('a', 0), resultPath: 'root|a|hub|results' }, cook('a', 9)],
    ['a'],
  ],
])('foods are sorted by how often and how recently they were cooked: %s', (_name, entries, foods) => {
  expect(getFoodPathsToUse(entries, now, nodes)).toEqual(foods.map(pathsOf));
});

test.each([
  ['the defaults', [], ['Best rib', 'Best cod'], false],
  ['two of the user’s foods, then the defaults', ['egg', 'cod'], ['Best egg', 'Best cod', 'Best rib'], false],
  [
    'only the user’s foods if there are three',
    ['egg', 'cod', 'ham'],
    ['Best egg', 'Best cod', 'Best ham'],
    true,
  ],
  ['only foods that still exist', ['dodo', 'egg'], ['Best egg', 'Best rib', 'Best cod'], false],
])('the quick picks are %s', (_name, cooked, names, showUserPicks) => {
  const picks = getQuickPicks({
    nodes,
    history: cooked.map(pathsOf),
    defaultPaths: ['root|rib', 'root|cod'],
  });
  expect(picks.quickPicks.map(({ name }) => name)).toEqual(names);
  expect(picks.showUserPicks).toBe(showUserPicks);
});

test('an invalid record in the history doesn’t hide the others', () => {
  const preset = { food_path: 'root|egg', path: 'root|egg|rare|results' };
  const records = ['{"preset":', '{}', null, JSON.stringify({ preset: {} }), JSON.stringify({ preset })];
  expect(readCookedPresets(records.map((data) => ({ data, created_at: 'today' })))).toEqual([
    { ...pathsOf('egg'), date: 'today' },
  ]);
});
