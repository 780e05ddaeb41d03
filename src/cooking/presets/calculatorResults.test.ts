/*
 * Tests how a preset's values become display rows, values for the appliance and saved
 * descriptions, and how choices are found by weight or sorted by doneness. Some tests use the
 * simulator's real result options, so their expected labels depend on that content. The others
 * build small nodes or options by hand.
 */
import { describe, expect, test } from 'vitest';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { resultOptions } from '../../../simulator/content/presets/trees';
import {
  getDisplayResultOptions,
  getFavoriteDescription,
  getNodeFromScale,
  getSendResults,
  normalizeCalculatorDoneness,
} from './calculatorResults';

/**
 * The name is also the id, so that a test can recognise a node by either.
 */
const node = (name: string, fields: Partial<CalculatorAppTree> = {}): CalculatorAppTree => ({
  node_id: name,
  name,
  ...fields,
});

describe('a weighed amount', () => {
  // Both ranges include 250, which makes the border case below possible.
  const amounts = [
    [0, 250],
    [250, 500],
  ].map(([min = 0, max = 0]) => node(`${max} g`, { data: { scale_amount: { min, max } } }));

  // 250 lies in both ranges, and the search from the end finds the larger one. 600 exceeds the
  // highest maximum of 500, so the last choice is used.
  test.each([
    [100, '250 g'],
    [250, '500 g'],
    [600, '500 g'],
  ])('of %i g belongs to the range up to %s', (weight, name) => {
    expect(getNodeFromScale(weight, amounts)?.name).toBe(name);
  });

  test('belongs to no range if the choices aren’t weighed', () => {
    // Without `scale_amount` the highest weight is 0, which ends the search before it begins.
    expect(getNodeFromScale(100, [node('Rare')])).toBeUndefined();
  });
});

describe('the values of a preset', () => {
  const options = resultOptions.ASC as Parameters<typeof getSendResults>[1];
  const pressure = {
    name: 'Rice',
    icon: 'ico_rice.png',
    cooking_method: 0,
    cooking_time: 240,
    pres_level: 0,
    pres_release: 0,
    keep_warm: 1,
  };

  // Reduces each entry to its title and value, followed by the values nested below it.
  const show = (result: object) =>
    getDisplayResultOptions({
      resultOptions: options,
      result: result as Record<string, unknown>,
      tempUnit: undefined,
    }).map(({ title, displayValue, subresults }) => [
      title,
      displayValue,
      ...subresults.map((subresult) => subresult.displayValue),
    ]);

  test('are shown and sent even if they are 0', () => {
    expect(show(pressure)).toEqual([
      ['Cooking Method', 'Pressure Cook'],
      ['Cooking Time', '4 min'],
      ['Pressure', 'Low'],
      ['Pressure Release', 'Quick'],
      ['Keep Warm', 'On'],
    ]);
    // The null is left out, while the zeros are kept. Name and icon are sent too, although they
    // aren't among the rows above.
    expect(getSendResults({ ...pressure, temp_level: null }, options)).toEqual(pressure);
  });

  test('have labels that depend on the cooking method', () => {
    // The label of `temp_level` is looked up by cooking method first, then by level. For method 5
    // no label is found, so the row is missing.
    expect(show({ cooking_method: 3, temp_level: 1 })).toContainEqual(['Heat', 'High']);
    expect(show({ cooking_method: 5, temp_level: 1 })).toEqual([['Cooking Method', 'Sous Vide']]);
  });

  test('are shown below the value that they belong to, or alone if that is missing', () => {
    expect(show({ preheat_enabled: 1, preheat_time: 300 })).toEqual([['Preheat', 'On', '5 min']]);
    // 0 counts as a set value, so the row stays and shows Off. The stored 300 seconds are then
    // displayed as 0 min.
    expect(show({ preheat_enabled: 0, preheat_time: 300 })).toEqual([['Preheat', 'Off', '0 min']]);
    expect(show({ preheat_time: 300 })).toEqual([['Preheat Time', '5 min']]);
  });

  test('explain why there is no removal temperature', () => {
    const temps = ['target_temp', 'remove_temp'].map((name) => ({
      name,
      title: name,
      value_type: 'temp' as const,
    }));
    const read = (remove_temp: number) =>
      getDisplayResultOptions({
        resultOptions: temps,
        result: { target_temp: 165, remove_temp },
        tempUnit: undefined,
      }).map(({ displayValue, info_title }) => [displayValue, info_title]);
    expect(read(160)).toEqual([
      ['165°F', undefined],
      ['160°F', undefined],
    ]);
    // A removal temperature equal to the target, or 0, gets no row of its own. The target's row
    // carries the explanation instead.
    for (const atTarget of [165, 0]) expect(read(atTarget)).toEqual([['165°F', 'Target Temperature']]);
  });
});

test('the choices of a favourite are saved with the names of their sections', () => {
  const nodes = [
    node('Beef', { section_name: 'Category' }),
    node('Rare', { section_name: '', section_key: 'doneness' }),
  ];
  expect(getFavoriteDescription(nodes)).toBe('["Category:Beef","doneness:Rare"]');
});

test('donenesses are sorted from rare to well done', () => {
  // The levels start out of order, so the result can't be right by chance.
  const levels = [145, 125, 135].map((target_temp) => node(`${target_temp}`, { data: { target_temp } }));
  expect(normalizeCalculatorDoneness(levels).map(({ id }) => id)).toEqual(['125', '135', '145']);
});
