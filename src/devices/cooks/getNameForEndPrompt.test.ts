/*
 * Checks which name the question before ending a cook uses, with two cooks on one hub that differ
 * only in their probes. Each row of the table overrides fields of both cooks and can add further
 * hubs, and the expected names are listed in the order of the cooks.
 */
import { expect, test } from 'vitest';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { getNameForEndPrompt } from './getNameForEndPrompt';

// A probe with a name of its own also shows its number, as in "Left (Probe 2)". The probe `p3`
// isn't in the store, so only the hub's name is left.
test.each([
  ['two manual cooks', {}, ['Probe 1', 'Left (Probe 2)']],
  ['two ribeyes', { name: 'Ribeye' }, ['Ribeye • Probe 1', 'Ribeye • Left (Probe 2)']],
  ['a recipe', { name: 'Steak', recipeName: 'Steak Frites' }, ['Steak Frites', 'Steak Frites']],
  [
    'two manual cooks, and a second hub',
    {},
    ['Probe 1 • Grill hub', 'Left (Probe 2) • Grill hub'],
    ['Smoker'],
  ],
  ['cooks whose probes aren’t known yet', { probe_address: 'p3' }, ['Grill hub', 'Grill hub']],
])('the question before ending a cook names the right one: %s', (_, cook, names, others: string[] = []) => {
  // All hubs share one model number, so a second one makes the appliance's name necessary.
  const hub = (device_name: string) => ({ device: { model_number: 'TV12-4D-HUB', device_name } });
  const { getState } = startTestStore<typeof slices>({
    state: {
      Device: {
        uniqueDevices: {
          hub: hub('Grill hub'),
          ...Object.fromEntries(others.map((name) => [name, hub(name)])),
        },
        accessories: {
          probes: {
            p1: { address: 'p1', number: 1, name: 'Probe 1' },
            p2: { address: 'p2', number: 2, name: 'Left' },
          },
        },
      },
      Process: {
        uniqueProcesses: {
          a: { deviceId: 'hub', probe_address: 'p1', ...cook },
          b: { deviceId: 'hub', probe_address: 'p2', ...cook },
        },
      },
    },
  });
  const found = ['a', 'b'].map((sessionId) =>
    getNameForEndPrompt(getState(), { deviceId: 'hub', sessionId }),
  );
  expect(found).toEqual(names);
});
