/*
 * Runs the probe step in a test app whose store already contains a hub and its docked probes. The
 * tests press the real buttons, read the registrations from the dispatched actions and play the
 * part of the hub by dispatching command responses. A response belongs to the latest registration
 * sent, so a test has to register before it answers.
 */
import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { getCurrentRoute } from '@/navigation/navigationService';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { ProbeRecord } from '@/state/device/types';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';
import { isShown, openTestStep, press } from '../steps/testing';

/**
 * Unregistered by default, and placed in the dock that has the probe's own number.
 */
const probe = (number: number, changes: Partial<ProbeRecord> = {}) => ({
  address: `p${number}`,
  number,
  dock_number: number,
  registered: 0 as const,
  ...changes,
});

/** Opens the step for the probes of a hub with three docks. */
async function openProbes(probes: ProbeRecord[], { registered = 0, isOnboarding = true } = {}) {
  // The registered addresses (r0, r1 and so on) match no docked probe, so they only count towards
  // the limit.
  const hub = {
    category_id: '3',
    device: { model_number: 'TV12-3D-HUB' },
    docked_list: probes.map(({ address = '' }) => address),
    registered_list: Array.from({ length: registered }, (_, i) => `r${i}`),
  };
  const accessories = { probes: Object.fromEntries(probes.map((one) => [one.address, one])) };
  const app = await openTestStep(
    'AccessorySetup',
    { isOnboarding },
    { state: { Device: { uniqueDevices: { D1: hub }, accessories } as never } },
  );
  const getSent = () =>
    app.actions.filter(deviceActionCreators.registerProbe.match).map(({ payload }) => payload);
  return {
    ...app,
    getSent: () => getSent().map(({ address }) => address),
    async answer(result: { data?: object; error?: ReturnType<typeof fail> }) {
      // The response is matched by a key made from the latest request ID and the hub's ID.
      const requestId = commandResponseKey(getSent().at(-1)?.requestId ?? '', 'D1');
      const status = { loading: false, ...result };
      app.dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
      await nextFrame();
      await nextFrame();
    },
  };
}

const fail = (message: string) => Errors.RequestFailed({ message, translationKey: undefined }).promiseError;
const register = () => press('register your probes');

test('probes are registered one after the other, and an error only affects its own probe', async () => {
  // Probe 2 is registered already and must be left out. Probe 3 has the same dock number as probe
  // 1 and must still be sent, so probes are told apart by address.
  const app = await openProbes([probe(1), probe(2, { registered: 1 }), probe(3, { dock_number: 1 })]);
  expect(app.count(deviceActionCreators.getProbeDockedList)).toBe(1);
  await register();
  expect(app.getSent()).toEqual(['p1']);
  await app.answer({ error: fail('Not this one') });
  expect(app.getSent()).toEqual(['p1', 'p3']);
  // The first error stays hidden until the last probe has been answered.
  expect(isShown('UNEXPECTED ERROR')).toBe(false);
  await app.answer({ data: {} });
  expect(isShown('UNEXPECTED ERROR')).toBe(true);
  expect(isShown('Not this one')).toBe(true);

  // The store still lists both probes as unregistered, so the second attempt sends both again and
  // needs two answers.
  await press('Try Again');
  await register();
  await app.answer({ data: {} });
  await app.answer({ data: {} });
  expect(isShown('REGISTRATION SUCCESSFUL')).toBe(true);
  await press('Next');
  await advanceTimersUntil(() => app.getScreen() === 'SetupComplete');
  expect(getCurrentRoute()?.params).toMatchObject({
    deviceId: 'D1',
    deviceCategory: '3',
    isOnboarding: true,
  });
});

test('the registration ends if the hub doesn’t respond', async () => {
  const app = await openProbes([probe(1), probe(2)]);
  await register();
  // One wait for each probe, because the second is sent only after the first has ended.
  await app.pass(25_000);
  await app.pass(25_000);
  await advanceTimersUntil(() => isShown('UNEXPECTED ERROR'));
  expect(app.getSent()).toEqual(['p1', 'p2']);
  // Two probes have failed, so the page shows the general line, and the reasons are in the modal.
  await press('Error: Tap to see more info');
  await advanceTimersUntil(() => isShown('PROBE ERRORS'));
});

// In the first case, three registered and two new probes make five, which is over the limit. In
// the second, probe 1 is compatible but must not be sent either.
test.each([
  ['more probes than it can hold', [probe(1), probe(2)], 3, 'MAX LIMIT REACHED'],
  [
    'a probe that is incompatible with it',
    [probe(1), probe(2, { is_incompatible: 1 })],
    0,
    'FIRMWARE INCOMPATIBILITY',
  ],
])('a hub is not sent %s', async (_, probes, registered, title) => {
  const app = await openProbes(probes, { registered });
  await register();
  await advanceTimersUntil(() => isShown(title));
  expect(app.getSent()).toEqual([]);
});

test.each([
  [true, 'SetupComplete'],
  [false, 'SignUp'],
])(
  'if all probes are registered already (onboarding: %s), the next screen is %s',
  async (isOnboarding, next) => {
    // Just one of three docks is taken, yet no search is shown, because the docked probe is
    // registered.
    const app = await openProbes([probe(1, { registered: 1 })], { isOnboarding });
    expect(isShown('Searching for probes')).toBe(false);
    // Outside the onboarding, this button goes back, so the expected screen is the one below the
    // step.
    await press('Not now');
    await advanceTimersUntil(() => app.getScreen() === next);
  },
);

test('help is offered if no probe is found for a minute', async () => {
  const app = await openProbes([]);
  expect(isShown('Searching for probes')).toBe(true);
  // Has to cover the search time that the step sets before it offers help.
  await app.pass(60_000);
  await advanceTimersUntil(() => isShown("Don't see your probes?"));
  await press("Don't see your probes?");
  await advanceTimersUntil(() => isShown('Need Help?'));
});
