import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new cooker that was lost while it was paired comes to the Cook Control tab', {
  timeout: 240_000,
}, async () => {
  await addAppliance('cooker', 'Torvel Cooker', ['Get Started!']);
});
