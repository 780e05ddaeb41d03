/*
 * Passes a small catalogue to `listCategoryRows` once per source, and compares the rows in a short
 * form: text, guide or category id, and the extra label if there is one.
 */
import { expect, test } from 'vitest';
import { listCategoryRows } from './categoryRows';
import { CategorySource } from './topics';

const { deviceCategory, deviceCategoryWithGeneral, userGuideDeviceModel } = CategorySource;

/**
 * Contains entries that must be left out: category `D` and model `TP24` have no name, and
 * `TV12-1C-HUB` has no guide. The two remaining models share the name "Quill", so only the label
 * tells them apart.
 */
const catalogue = {
  general: 'General',
  categories: { C: { category_id: 'C', name: 'Cooker' }, D: { category_id: 'D' } },
  models: Object.fromEntries(
    [
      { model_number: 'TV12-1-HUB', name: 'Quill', user_guide: 'one.pdf' },
      { model_number: 'TV12-1B-HUB', name: 'Quill', user_guide: 'two.pdf' },
      { model_number: 'TV12-1C-HUB', name: 'Quill' },
      { model_number: 'TP24', user_guide: 'four.pdf' },
    ].map((model) => [model.model_number, model]),
  ),
};

test.each([
  ['appliances with a name', deviceCategory, [['Cooker', 'C']]],
  [
    'a general category before the appliances',
    deviceCategoryWithGeneral,
    [
      ['General', 'NULL'],
      ['Cooker', 'C'],
    ],
  ],
  [
    'models with a guide, labelled with their generation',
    userGuideDeviceModel,
    [
      ['Quill', 'one.pdf'],
      ['Quill', 'two.pdf', 'torvelQuillGen2AdditionalText'],
    ],
  ],
  ['nothing for an unknown topic', undefined, []],
])('the user can choose from %s', (_, source, expected) => {
  const rows = listCategoryRows(source, catalogue);
  // `filter(Boolean)` drops a missing label, so the first "Quill" has two items and the second has
  // three.
  expect(
    rows.map(({ text, userGuide, deviceCategoryId, extraLabel }) =>
      [text, userGuide ?? deviceCategoryId, extraLabel].filter(Boolean),
    ),
  ).toEqual(expected);
});
