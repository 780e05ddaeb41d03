import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new hub can be added although its connection was lost during pairing', {
  timeout: 240_000,
}, async () => {
  // Skip the page for registering probes, because the hub's probes are already registered.
  await addAppliance('hub', 'Torvel Quill', ['Not now', 'Not Now']);
});
