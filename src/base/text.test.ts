/*
 * Checks the text helpers at their edges: missing values, odd lengths, accents, emoji and special
 * characters. The first table calls the helpers while it is being built, so its tests only compare
 * finished results.
 */
import { expect, test } from 'vitest';
import { processVariable } from '@/base/unused/helpers';
import {
  capitalize,
  capitalizeWords,
  convertIosSmartPunctuation,
  getAsteriskStringArray,
  getInitials,
  getTextCount,
  isJsonString,
  removeColon,
  removeParentheses,
  replaceStringValues,
  simplePluralizeWord,
  toMacAddressFormat,
  toTitleCase,
} from './text';

test.each([
  [toMacAddressFormat('a1b2c3d4e5f6'), 'a1:b2:c3:d4:e5:f6'],
  [toMacAddressFormat('a1b2c'), 'a1:b2'],
  [toMacAddressFormat('a'), undefined],
  [toMacAddressFormat(), ''],
  [removeColon('a1:b2 \tc3\n'), 'a1b2c3'],
  [removeParentheses('({finely} chopped)'), 'finely chopped'],
  [toTitleCase("SLOW-cooked  chef's éclair"), "Slow-cooked  Chef's Éclair"],
  [toTitleCase('évacuation auto'), 'Évacuation Auto'],
  [capitalize('« épicé » ou non'), '« Épicé » ou non'],
  [capitalize('2 minutes'), '2 minutes'],
  [
    capitalizeWords("your Torvel MiniOven's 2nd pre-set, “easy” with AI"),
    "Your Torvel MiniOven's 2nd Pre-Set, “Easy” With AI",
  ],
  [convertIosSmartPunctuation('“Sam’s” grill — été…'), '"Sam\'s" grill - été...'],
  [simplePluralizeWord('week', 0), 'week'],
  [simplePluralizeWord('week', 2), 'weeks'],
  [getInitials('ann', undefined), 'a'],
  [getInitials('🧑‍🍳 Bo', 'Łuk'), '🧑Ł'],
])('case %#: %s', (text, expected) => {
  expect(text).toBe(expected);
});

test('only text between a pair of asterisks is emphasised', () => {
  // The empty first piece keeps the emphasised word at an odd index, here 1.
  expect(getAsteriskStringArray('*Stir* well')).toEqual(['', 'Stir', ' well']);
  expect(getAsteriskStringArray('5 * 2')).toEqual(['5 * 2']);
});

test('placeholders are replaced by any text, even with special characters', () => {
  // As a replacement pattern, "$&" would insert the match itself. Here it must come out literally,
  // and only the first placeholder is filled.
  expect(processVariable({ text: '{name}, {name}', variable: 'name', replaceText: '$& Co' })).toBe(
    '$& Co, {name}',
  );
  // Both `{a}` are filled, and `{c}` stays because it has no value.
  expect(replaceStringValues('{a}{b}{a}{c}', { a: '$1', b: 2 })).toBe('$12$1{c}');
});

test('the length of names is counted in bytes', () => {
  // É and è take two bytes each in UTF-8, so the seven letters of "Étagère" count as 9.
  expect(['Quill', 'Étagère', '🍗', ''].map(getTextCount)).toEqual([5, 9, 4, 0]);
});

test('any text that can be parsed is JSON', () => {
  expect(['[1]', '7', 'abc', ''].map(isJsonString)).toEqual([true, true, false, false]);
});
