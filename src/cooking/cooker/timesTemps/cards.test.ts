/*
 * Checks two pure functions without rendering: the texts and right-hand icon on the card of an
 * earlier cook, and whether a choice needs a confirmation.
 */
import { expect, test } from 'vitest';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { getCalculatorCardModalToOpen } from './cardPrompt';
import { getCalculatorCookAgainData } from './cookAgain';

/**
 * The name doubles as the id, which is enough here because neither function reads the id.
 */
const choose = (section_name: string, name: string, data = {}): CalculatorAppTree => ({
  node_id: name,
  section_name,
  name,
  data,
});
/**
 * The scale amount is what turns the expected icon from amount into scale.
 */
const cups = choose('Amount', '2 cups', { scale_amount: { min: 190, max: 380 } });

// Covers both sets of sections, a missing choice on either side, and a doneness that is shortened
// as well as one that isn't.
test.each([
  ['TP21-6-WIFI', [choose('Cooking Method', 'Steam'), cups], 'Steam', '2 cups', 'scale'],
  ['TP21-6-WIFI', [choose('Amount', '6 eggs')], '', '6 eggs', 'amount'],
  ['TP21-6-WIFI', [choose('Cooking Method', 'Steam')], 'Steam', '', 'amount'],
  [
    'TV12-4D-HUB',
    [choose('Cooking Appliance', 'Grill'), choose('Doneness', 'Medium Rare')],
    'Grill',
    'Med Rare',
    { uri: expect.any(String) },
  ],
  ['TV12-4D-HUB', [choose('Doneness', 'Well Done')], '', 'Well Done', { uri: expect.any(String) }],
])(
  'the card of an earlier cook on %s shows how the food was cooked (%#)',
  (modelNumber, selectedNodes, left, right, rightIcon) => {
    // The left icon isn't compared, since toMatchObject ignores fields that aren't listed.
    expect(getCalculatorCookAgainData({ modelNumber, selectedNodes })).toMatchObject({
      leftDescription: left,
      rightDescription: right,
      rightIcon,
    });
  },
);

// The last case has no flag for indirect heat, so it needs no confirmation.
test.each([
  [{ is_indirect_heat: true }, undefined, 'indirectHeat'],
  [{ is_indirect_heat: true }, { indirectHeat: true }, null],
  [{}, undefined, null],
])(
  'a choice with %o asks for confirmation unless that is turned off: %o',
  (data, doNotShowAgainMap, prompt) => {
    expect(getCalculatorCardModalToOpen({ data, doNotShowAgainMap })).toBe(prompt);
  },
);
