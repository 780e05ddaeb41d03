/*
 * Checks which actions the app dispatches when a hub answers a command or sends a list. openApp
 * runs a small saga on a test store that passes each 'heard' action to one of the two handlers,
 * and receive returns what came out of it. The result is read straight after the dispatch, so a
 * handler has to get through its steps without waiting for a timer or a promise. Each case opens
 * its own app, but the rule order that the command handlers remember is kept in their module and
 * outlives a case.
 */
import { take } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { type CommandEntry, SystemCommandAPIEnum, TV12CommandRequest } from '@/base/catalogue/hubCommands';
import { setUserAttribute } from '@/platform/analytics';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as device } from '@/state/device/actions';
import { processActionCreators as cooks } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { startTestStore } from '@/testing/testStore';
import { handleCommandResponse } from './commandResponses';
import { handleUpdateProbes } from './probeLists';

// With spy: true the real analytics functions still run; their calls are merely recorded, so that
// the last test can inspect them.
vi.mock('@/platform/analytics', { spy: true });

beforeEach(() => {
  vi.useFakeTimers();
  return () => {
    vi.useRealTimers();
  };
});

type CommandResponse = Parameters<typeof handleCommandResponse>[0];
type ReadList = Parameters<typeof handleUpdateProbes>[0];

/**
 * Starts an app that knows one hub, and one cook if given. The cook is stored under s, the session
 * ID that the responses below refer to.
 */
function openApp(cook?: CookProcess) {
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { hub: { device: { model_number: 'TV12-1-HUB' } } } },
      Process: cook && { uniqueProcesses: { s: cook } },
    },
    families: [
      function* () {
        while (true) {
          const { payload } = yield* take<{ type: string; payload: CommandResponse | ReadList }>('heard');
          // Only a command response has a response field, so its presence tells the two payloads
          // apart. take doesn't buffer: a message dispatched while a handler was still running
          // would be missed.
          yield* 'response' in payload ? handleCommandResponse(payload) : handleUpdateProbes(payload);
        }
      },
    ],
  });
  /**
   * Returns the actions that the app dispatches after a response: commands as [name, value], all others as [type,
   * payload].
   */
  const receive = (payload: CommandResponse | ReadList) => {
    // The extra 1 skips the 'heard' action itself. With 4 actions recorded so far it gets index 4,
    // and the slice from 5 begins with the first reaction.
    const before = app.actions.length + 1;
    app.dispatch({ type: 'heard', payload });
    // The queuing of rules for later is left out of the result, so no expectation here covers
    // addPendingRules.
    const newActions = app.actions.slice(before).filter((action) => !bluetooth.addPendingRules.match(action));
    return newActions.map((action) => {
      if (bluetooth.writeCommand.match(action)) return [action.payload.command, action.payload.values?.[0]];
      return [action.type, action.payload];
    });
  };
  return { ...app, receive };
}

const thermometer: Readonly<Record<string, CommandEntry>> = TV12CommandRequest.thermometer_command_request;

/**
 * Takes the command's ID from the catalogue, because the handler is looked up by ID, not by name.
 * A name that isn't in the catalogue gets 0. Leave out data for a hub that confirms without
 * returning records.
 */
const createResponse = (command: string, value: object, data?: unknown): CommandResponse => ({
  deviceId: 'hub',
  service: 'thermometer',
  value: value as CommandResponse['value'],
  response: { commandId: thermometer[command]?.command_id ?? 0, requestId: 1, responseCode: 0, data },
});

const getCookNotification = (session: object) => [cooks.notify.type, { deviceId: 'hub', session }];

test('the app sends a cook’s alert rules once the hub has started the cook', () => {
  const [flip, remove, close, drop] = ['flip', 'remove', 'close', 'drop'].map((id) => ({
    notification_id: id,
  }));
  const value = {
    probe_address: 'p',
    cooking_state_notifications: [flip, remove, close],
    session_notifications: [drop],
  };
  // The start command has no session ID; s comes from the hub's record and is added to both the
  // rule and the notification. Order counts: the rule goes out before the cook is reported.
  expect(openApp().receive(createResponse('start-session', value, [{ session_id: 's' }]))).toEqual([
    // The hub gets the other rules one by one, each after it has confirmed the one before.
    ['set-notification/cooking-state', { session_id: 's', ...flip }],
    getCookNotification({ ...value, session_id: 's' }),
  ]);
});

/**
 * Leaves the timer out if it is missing or 0.
 */
const rule = (id: string, timer?: number) => ({ notification_id: id, ...(timer && { timer }) });
const ofRule = { session_id: 's', notification_id: 'b' };

// The columns are the command, the value sent with it, the data returned and the expected actions.
// The cook starts with the cooking-state rules a (timer 1) and b (timer 2) and no session rules.
// So a record of b with timer 9 replaces b in the first list, giving a and b, but is appended to
// the empty second list, giving b alone. In the same way, set-notification for b changes nothing
// in the first list, where b is known, and adds it to the second.
test.each([
  [
    'register-probe',
    { address: 'p' },
    undefined,
    [[bluetooth.read.type, { deviceId: 'hub', updates: ['registered_list'] }]],
  ],
  [
    'update-probe',
    { address: 'p', name: 'n' },
    undefined,
    [[device.updateProbe.type, { probeAddress: 'p', probe: { address: 'p', name: 'n' } }]],
  ],
  ['update-probe', { name: 'n' }, undefined, []],
  [
    'get-session-attributes',
    { session_id: 's' },
    [{ session_id: 's', target_temp: 135 }],
    [
      getCookNotification({ session_id: 's', target_temp: 135 }),
      ['get-notification-ids/cooking-state', { session_id: 's' }],
      ['get-notification-ids/session', { session_id: 's' }],
    ],
  ],
  ['get-session-attributes', { session_id: 's' }, undefined, []],
  [
    'update-session',
    { session_id: 's', target_temp: 1 },
    undefined,
    [getCookNotification({ session_id: 's', target_temp: 1 })],
  ],
  [
    'cancel-session',
    { session_id: 's' },
    undefined,
    [[cooks.removeProcess.type, { sessionId: 's', userIntended: true }]],
  ],
  ['cancel-session', { session_id: '*' }, undefined, []],
  ['end-session', { session_id: 's' }, undefined, []],
  [
    'get-notification-ids/session',
    { session_id: 's' },
    [rule('a'), rule('b')],
    [
      ['get-notification/session', { session_id: 's', notification_id: 'a' }],
      ['get-notification/session', { session_id: 's', notification_id: 'b' }],
    ],
  ],
  [
    'get-notification/cooking-state',
    ofRule,
    [rule('b', 9)],
    [getCookNotification({ session_id: 's', cooking_state_notifications: [rule('a', 1), rule('b', 9)] })],
  ],
  [
    'get-notification/session',
    ofRule,
    [rule('b', 9)],
    [
      getCookNotification({ session_id: 's', session_notifications: [rule('b', 9)] }),
      ['get-session-notification-status', ofRule],
    ],
  ],
  ['get-notification/session', ofRule, undefined, []],
  [
    'get-session-notification-status',
    ofRule,
    [{ notification_id: 'b', is_running: 1 }],
    [
      getCookNotification({
        session_id: 's',
        session_notification_status: [{ notification_id: 'b', is_running: 1 }],
      }),
    ],
  ],
  ['set-notification/cooking-state', { ...ofRule, timer: 9 }, undefined, []],
  [
    'set-notification/session',
    { ...ofRule, timer: 9 },
    undefined,
    [getCookNotification({ session_id: 's', session_notifications: [rule('b', 9)] })],
  ],
  [
    'update-notification/cooking-state',
    { ...ofRule, reminder: 5 },
    undefined,
    [
      getCookNotification({
        session_id: 's',
        cooking_state_notifications: [rule('a', 1), { ...rule('b', 2), reminder: 5 }],
      }),
    ],
  ],
  [
    'delete-notification/cooking-state',
    ofRule,
    undefined,
    [getCookNotification({ session_id: 's', cooking_state_notifications: [rule('a', 1)] })],
  ],
])('the app handles the response to %s with %j', (command, value, data, expected) => {
  const app = openApp({ cooking_state_notifications: [rule('a', 1), rule('b', 2)] });
  expect(app.receive(createResponse(command, value, data))).toEqual(expected);
});

/**
 * With a language this is the hub's answer to a request for its language. Without one it confirms
 * set-language, and the handler reads the language from the value that was sent.
 */
const createLanguageResponse = (value: object, language?: string): CommandResponse => ({
  deviceId: 'hub',
  service: 'system',
  value: value as CommandResponse['value'],
  response: {
    commandId: language ? SystemCommandAPIEnum.GetLanguage : SystemCommandAPIEnum.SetLanguage,
    requestId: 1,
    responseCode: 0,
    data: language && { language },
  },
});

test('the hub gets the app’s language only while it is being set up', () => {
  const app = openApp();
  const stored = (language: string) => [
    device.updateDevice.type,
    { deviceId: 'hub', device: { system: { language } } },
  ];
  expect(app.receive(createLanguageResponse({}, 'fr-CA'))).toEqual([stored('fr-CA')]);
  expect(app.receive(createLanguageResponse({ isSettingLanguage: true }, 'en'))).toEqual([stored('en')]);
  // The hub reports fr-CA while the app uses en, so the app first stores the hub's answer and then
  // asks for en. This leaves fr-CA in the store, which is why the confirmation of en in the next
  // step is a change.
  expect(app.receive(createLanguageResponse({ isSettingLanguage: true }, 'fr-CA'))).toEqual([
    stored('fr-CA'),
    ['set-language', { language: 'en' }],
  ]);
  expect(app.receive(createLanguageResponse({ language: 'en' }))).toEqual([stored('en')]);
  expect(app.receive(createLanguageResponse({ language: 'en' }))).toEqual([]);
  // An unsupported language is ignored, although it differs from the stored en.
  expect(app.receive(createLanguageResponse({ language: 'xx' }))).toEqual([]);
});

// An empty list and a missing one differ: with [] the app reports an empty list of sessions, while
// undefined changes nothing.
test.each([
  [
    'session_probe_list',
    [{ session_id: 's' }],
    [
      [cooks.notify.type, { deviceId: 'hub', sessions: [{ session_id: 's' }] }],
      ['get-session-attributes', { session_id: 's' }],
    ],
  ],
  ['session_probe_list', [], [[cooks.notify.type, { deviceId: 'hub', sessions: [] }]]],
  ['session_probe_list', undefined, []],
  [
    'docked_list',
    [{ address: 'p' }],
    [[device.updateProbeInfoByBluetooth.type, { probe: { address: 'p' } }]],
  ],
  ['registered_list', [{ address: 'p' }], [['get-probe-attributes', { address: 'p' }]]],
])('the app handles a hub’s %s with the entries %j', (update, values, expected) => {
  expect(openApp().receive({ deviceId: 'hub', update, values })).toEqual(expected);
});

test('analytics gets the number of probes, even if it is 0', () => {
  openApp().receive({ deviceId: 'hub', update: 'registered_list', values: [] });
  // Looks at the last call only, because the spy may still hold calls from earlier tests.
  expect(setUserAttribute).toHaveBeenLastCalledWith('number_of_probes', '0');
});
