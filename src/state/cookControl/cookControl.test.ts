import { expect, test } from 'vitest';
import { addToLimitedList, mergeSectionList } from './lists';
import { actions, type LastCookingSettings, reducer } from './slice';

test.each([
  ['a new value pushes the last one out', ['a', 'b', 'c'], 'd', ['d', 'a', 'b']],
  ['a known value moves to the front', ['a', 'b', 'c'], 'b', ['b', 'a', 'c']],
  ['an empty value changes nothing', ['a', 'b', 'c'], '', ['a', 'b', 'c']],
  ['the list may not exist yet', undefined, 'a', ['a']],
  ['a longer list keeps its length', ['a', 'b', 'c', 'd', 'e'], 'f', ['f', 'a', 'b', 'c', 'd']],
])('a list with a maximum length: %s', (_, list, value, expected) => {
  const before = structuredClone(list);
  expect(addToLimitedList({ list, value, limit: 3 })).toEqual(expected);
  expect(list).toEqual(before);
});

test('merges sections with the same title, at the place of the first one', () => {
  const shown = [{ title: 'New', data: [1], id: 'a' }, { data: [2] }];
  const page = [{ data: [3] }, { title: 'Earlier', data: [4] }, { title: 'New', data: [5], id: 'b' }];
  expect(mergeSectionList(shown, page)).toEqual([
    { title: 'New', data: [1, 5], id: 'a' },
    { title: '', data: [2, 3] },
    { title: 'Earlier', data: [4] },
  ]);
  expect(shown).toEqual([{ title: 'New', data: [1], id: 'a' }, { data: [2] }]);
});

test('for each oven and cooking method, the settings of the last cook are kept', () => {
  const cook = (deviceId: string, cookingMethod: string, settings: LastCookingSettings) =>
    actions.setCookingSettings({ deviceId, cookingMethod, settings });
  const state = [
    cook('one', 'METHOD_BAKE', { cooking_time: 60, rack_position: 2 }),
    cook('one', 'METHOD_TOAST', { shade_level: 3 }),
    cook('two', 'METHOD_BAKE', { cooking_time: 90 }),
    cook('one', 'METHOD_BAKE', { cooking_time: 70 }),
  ].reduce(reducer, undefined);
  expect(state?.cookingSettings).toEqual({
    one: { METHOD_BAKE: { cooking_time: 70 }, METHOD_TOAST: { shade_level: 3 } },
    two: { METHOD_BAKE: { cooking_time: 90 } },
  });
});

test('action types don’t change', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'cookControl/setCookingSettings',
    'cookControl/addRecentCookingFunction',
    'cookControl/addRecentPreset',
    'cookControl/addRecentToastPreset',
    'cookControl/setDontShowKeepWarmWarning',
  ]);
});
