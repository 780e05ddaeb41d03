import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new hub that was lost while it was paired comes to the Cook Control tab', {
  timeout: 240_000,
}, async () => {
  // Its probes are registered in the box.
  await addAppliance('hub', 'Torvel Quill', ['Not now', 'Not Now']);
});
