/*
 * Draws 50 values from each generator and checks their form and that none repeats.
 */
import { expect, test } from 'vitest';
import { randomNumber, randomText, randomUuid } from './randomIds';

// The fixed 4 and the [89ab] in the UUID match the bits that `randomUuid` overwrites.
test.each([
  ['a number', () => String(randomNumber()), /^[1-9]\d{8}$/],
  ['a text', () => randomText(16), /^[0-9a-z]{16}$/],
  ['a UUID', randomUuid, /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/],
])('%s has the right form and is never repeated', (_, createId, form) => {
  const ids = Array.from({ length: 50 }, createId);
  for (const id of ids) expect(id).toMatch(form);
  expect(new Set(ids).size).toBe(ids.length);
});
