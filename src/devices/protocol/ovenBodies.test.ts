/*
 * Checks how each action for an oven is turned into a command name and data. One table runs
 * through `getRequestPayload` with the same request ID, and a second test covers which actions
 * ovens know at all. Together the rows fix the renaming from the app's field names to those of the
 * oven.
 */
import { expect, test } from 'vitest';
import { CookingSessionCommand as Cook, DeviceGetCommand, DeviceSetCommand } from './actions';
import { getRequestPayload, isOvenAction } from './ovenBodies';

const method = { method_id: 'm2', cooking_method: 'METHOD_BAKE' };

// Each row has the action, the app's payload, the expected command and its data. At a start,
// `probeNumber` moves out to `probe_number` and the remaining fields go into `settings`. An update
// has two forms: with `method_id` the given `settings` are passed on, without it the loose fields
// such as `keep_warm` become the settings. The row for haptics has a 0, which must arrive as 0 and
// not be dropped as unset.
test.each([
  [DeviceGetCommand.getState, {}, 'state/get', undefined],
  [DeviceGetCommand.getProbe, { probeAddresses: ['A'] }, 'probe/get', { probe_addresses: ['A'] }],
  [DeviceSetCommand.setHaptic, { sound: 1, vibration: 0 }, 'haptic/update', { sound: 1, vibration: 0 }],
  [DeviceSetCommand.ovenIOUpdate, { racks: [1] }, 'oven-io/update', { racks: [1] }],
  [DeviceSetCommand.startScanProbes, { duration: 600 }, 'probe/start-scan-notification', { duration: 600 }],
  [DeviceSetCommand.stopScanProbes, {}, 'probe/stop-scan-notification', undefined],
  [
    Cook.startCook,
    {
      sessionId: 's',
      probeNumber: 2,
      notification_key: 'client:1',
      type: 'MANUAL',
      cooking_methods: [method],
    },
    'cooking-session/start',
    {
      session_id: 's',
      probe_number: 2,
      settings: { notification_key: 'client:1', type: 'MANUAL', cooking_methods: [method] },
    },
  ],
  [
    Cook.updateCook,
    { sessionId: 's', method_id: 'm2', settings: { cooking_time: 60 } },
    'cooking-session/update',
    { session_id: 's', method_id: 'm2', settings: { cooking_time: 60 } },
  ],
  [
    Cook.updateCook,
    { sessionId: 's', keep_warm: true },
    'cooking-session/update',
    { session_id: 's', settings: { keep_warm: true } },
  ],
  [Cook.pauseCook, { sessionId: 's' }, 'cooking-session/pause', { session_id: 's' }],
  [Cook.resumeCook, { sessionId: 's' }, 'cooking-session/resume', { session_id: 's' }],
  [Cook.skipPreheat, { sessionId: 's' }, 'cooking-session/skip-preheat', { session_id: 's' }],
  [Cook.keepWarm, { sessionId: 's' }, 'cooking-session/keep-warm', { session_id: 's' }],
  [Cook.cancelCook, { sessionId: 's' }, 'cooking-session/cancel', { session_id: 's' }],
  [Cook.cancelCook, { sessionId: 's', isFinished: true }, 'cooking-session/end', { session_id: 's' }],
  [
    Cook.ackCookAlert,
    { sessionId: 's', actionId: 'n1' },
    'cooking-session/acknowledge-notification',
    { session_id: 's', notification_id: 'n1' },
  ],
  [
    Cook.startCookAction,
    { sessionId: 's', actionId: 'm2' },
    'cooking-session/start-method',
    { session_id: 's', method_id: 'm2' },
  ],
  [
    Cook.addCookAction,
    { sessionId: 's', before: 'm1', method },
    'cooking-session/add-method',
    { session_id: 's', before: 'm1', method },
  ],
  [
    Cook.updateCookAction,
    { sessionId: 's', method },
    'cooking-session/update-method',
    { session_id: 's', method },
  ],
  [
    Cook.removeCookMethod,
    { sessionId: 's', methodId: 'm2' },
    'cooking-session/remove-method',
    { session_id: 's', method_id: 'm2' },
  ],
  [Cook.delay, { sessionId: 's', duration: 60 }, 'cooking-session/delay', { session_id: 's', duration: 60 }],
  [
    Cook.addTime,
    { sessionId: 's', duration: 90 },
    'cooking-session/add-time',
    { session_id: 's', duration: 90 },
  ],
  [
    Cook.adjustTime,
    { sessionId: 's', adjust: -15 },
    'cooking-session/adjust-time',
    { session_id: 's', adjust: -15 },
  ],
])('%s with %j is sent as %s', (action, payload, command, data) => {
  // The request ID is merged into each payload, as the protocol does it. It must come out beside
  // the data and not inside, which matters for builders that pass on all remaining fields.
  // `toEqual` treats a missing key like an undefined one, so rows with undefined data also fit
  // commands without a `data` field.
  expect(getRequestPayload({ action, payload: { requestId: 'r', ...payload } })).toEqual({
    command,
    requestId: 'r',
    data,
  });
});

test('ovens have no command that ends all cooks', () => {
  // The second check makes sure that the answer is false because of this action and not for
  // cooking commands in general.
  expect(isOvenAction(Cook.cancelAllCooks)).toBe(false);
  expect(isOvenAction(Cook.cancelCook)).toBe(true);
});
