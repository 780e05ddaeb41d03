import { expect, test } from 'vitest';
import type { CalculatorNodes } from '@/state/calculator/types';
import { getFoodPathsToUse, getQuickPicks, readHistory } from './quickPicks';

const DAY_MS = 86_400_000;
const now = Date.parse('2026-12-23T12:00:00Z');

const pathsOf = (food: string) => ({ foodPath: `root|${food}`, resultPath: `root|${food}|rare|results` });
const cook = (food: string, daysAgo: number) => ({
  ...pathsOf(food),
  date: new Date(now - daysAgo * DAY_MS).toISOString(),
});

/** Foods with a preset each, the ribeye before the rib. */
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
  ['five cooks of long ago before one of today', [cook('b', 0), ...Array(5).fill(cook('a', 40))], ['a', 'b']],
  ['three cooks of long ago after it', [...Array(3).fill(cook('a', 40)), cook('b', 0)], ['b', 'a']],
  ['a cook without a date last', [{ ...pathsOf('a'), date: '' }, cook('b', 300)], ['b', 'a']],
  [
    'what was last cooked by another appliance’s preset by its own',
    [{ ...cook('a', 0), resultPath: 'root|a|hub|results' }, cook('a', 9)],
    ['a'],
  ],
])('people find %s', (_name, entries, foods) => {
  expect(getFoodPathsToUse(entries, now, nodes)).toEqual(foods.map(pathsOf));
});

test.each([
  ['the tree’s own', [], ['Best rib', 'Best cod'], false],
  ['two own ones, then the tree’s', ['egg', 'cod'], ['Best egg', 'Best cod', 'Best rib'], false],
  ['three own ones alone', ['egg', 'cod', 'ham'], ['Best egg', 'Best cod', 'Best ham'], true],
  ['none that the tree has no more', ['dodo', 'egg'], ['Best egg', 'Best rib', 'Best cod'], false],
])('the quick picks are %s', (_name, cooked, names, showUserPicks) => {
  const picks = getQuickPicks({
    nodes,
    history: cooked.map(pathsOf),
    defaultPaths: ['root|rib', 'root|cod'],
  });
  expect(picks.quickPicks.map(({ name }) => name)).toEqual(names);
  expect(picks.showUserPicks).toBe(showUserPicks);
});

test('a broken record of the history doesn’t hide the others', () => {
  const preset = { food_path: 'root|egg', path: 'root|egg|rare|results' };
  const records = ['{"preset":', '{}', null, JSON.stringify({ preset: {} }), JSON.stringify({ preset })];
  expect(readHistory(records.map((data) => ({ data, created_at: 'today' })))).toEqual([
    { ...pathsOf('egg'), date: 'today' },
  ]);
});
