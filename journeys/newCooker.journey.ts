/*
 * Adds a cooker that loses its Bluetooth connection once and is then tried again.
 */
import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new cooker can be added although its connection was lost during pairing', {
  timeout: 240_000,
}, async () => {
  await addAppliance('cooker', 'Torvel Cooker', ['Get Started!']);
});
