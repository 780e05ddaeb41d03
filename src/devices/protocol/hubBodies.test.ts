/*
 * Checks the exact commands that the hub's body builders make for the cloud and for Bluetooth. The
 * rules of the manual cook come from the app's own generator, so the start tests cover the way
 * from a target temperature to the record that is sent. The start and the table of other commands
 * go through both builders, which have to wrap equal data in their different envelopes.
 */
import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import {
  generateCookingStateNotifications,
  generateCookingStateNotificationsPayload,
} from '../cooks/alertRules';
import { CookingSessionCommand as Cook, DeviceGetCommand } from './actions';
import { getBluetoothRequestPayload, getWifiRequestPayload, prepareCookingSessionPayload } from './hubBodies';

/**
 * Gives three rules: flip, remove from heat and rest. The audio clips of the removal still hold
 * the placeholder `{probe_number}` here, which is filled in when the body is built.
 */
const rules = generateCookingStateNotifications({
  data: generateCookingStateNotificationsPayload({
    setTempParams: { targetTemp: 135, restTime: 5, hasFlipNotification: true },
  }),
  notificationCategories: [
    {
      notification_category: NOTIFICATION_CATEGORY_NUM.REMOVE_FROM_HEAT,
      audio_clips: ['probe', '{probe_number}'],
    },
  ],
});
/**
 * The IDs are compared by their form, 36 characters of hexadecimal digits and hyphens, because
 * their values aren't fixed here.
 */
const notification_id = expect.stringMatching(/^[0-9a-f-]{36}$/);
const flip = { notification_id, notification_category: NOTIFICATION_CATEGORY_NUM.FLIP_FOOD };
const remove = { notification_id, notification_category: NOTIFICATION_CATEGORY_NUM.REMOVE_FROM_HEAT };
const rest = { notification_id, notification_category: NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE };

const manualCook = {
  sessionId: 's',
  probeNumber: 2,
  probe_address: 'A',
  target_temp: 135,
  remove_temp: 130,
  auto_cancel: false,
  cooking_category: COOKING_CATEGORY.MANUAL,
  // The app also stores a text for each rule. It must not be sent to the hub.
  cooking_state_notifications: rules.map((rule) => ({ ...rule, display_text: 'Flip' })),
};

test('a manual cook ends by itself some time after its last alert', () => {
  // Differs from `manualCook` on purpose. `auto_cancel` turns from false to true, `probeNumber`,
  // `remove_temp` and each `display_text` are gone, and the placeholder has become '2'. The rest
  // time of 5 is a timer of 300, and the last rule, which has no category, is the one added to end
  // the cook.
  const record = {
    session_id: 's',
    probe_address: 'A',
    target_temp: 135,
    auto_cancel: true,
    cooking_category: COOKING_CATEGORY.MANUAL,
    cooking_state_notifications: [
      { ...flip, condition: { internal_temp: { gte: 93.75 } }, trigger_start: 10 },
      { ...remove, condition: { internal_temp: { gte: 135 } }, audio_clips: ['probe', '2'] },
      { ...rest, timer: 300, trigger_start: 6 },
      { notification_id, timer: 300 },
    ],
    session_notifications: [],
  };
  const start = { action: Cook.startCook, payload: manualCook };
  // The strict comparison also fails for keys that are present but undefined, so unset fields such
  // as `recipe_id` must be missing altogether.
  expect(getWifiRequestPayload({ ...start, requestId: 7 })).toStrictEqual({
    command: 'start-session',
    requestId: 7,
    data: record,
  });
  // The request ID isn't part of the Bluetooth body, and the record is the only entry of a list.
  expect(getBluetoothRequestPayload(start)).toStrictEqual({ command: 'start-session', values: [record] });
});

test('a guided cook is ended by its recipe', () => {
  // `auto_cancel` stays false as in `manualCook`, and there are three rules instead of four.
  const cook = { ...manualCook, cooking_category: COOKING_CATEGORY.GUIDED_COOKING };
  const record = prepareCookingSessionPayload(cook);
  expect(record.auto_cancel).toBe(false);
  expect(record.cooking_state_notifications).toHaveLength(3);
});

test('a start without data sends an empty record', () => {
  expect(getBluetoothRequestPayload({ action: Cook.startCook })).toEqual({
    command: 'start-session',
    values: [{}],
  });
});

// In the first row the payload has two session IDs, and `sessionId` has to win over the old
// `session_id`. The two rows for `cancelCook` differ only in `isFinished`, which selects the
// command.
test.each([
  [
    Cook.updateCook,
    { sessionId: 's', session_id: 'old', target_temp: 140 },
    'update-session',
    { target_temp: 140, session_id: 's' },
  ],
  [Cook.cancelCook, { sessionId: 's' }, 'cancel-session', { session_id: 's' }],
  [Cook.cancelCook, { sessionId: 's', isFinished: true }, 'end-session', { session_id: 's' }],
  [Cook.cancelAllCooks, undefined, 'cancel-session', { session_id: '*' }],
  [
    Cook.ackCookAlert,
    { sessionId: 's', alertId: 'rest' },
    'start-notification/cooking-state',
    { session_id: 's', notification_id: 'rest' },
  ],
])('%s with %j is sent as %s over both links', (action, payload, command, data) => {
  expect(getWifiRequestPayload({ action, requestId: 7, payload })).toEqual({ command, requestId: 7, data });
  expect(getBluetoothRequestPayload({ action, payload })).toEqual({ command, values: [data] });
});

test('the hub’s state is queried without data, and only through the cloud', () => {
  const action = DeviceGetCommand.getState;
  expect(getWifiRequestPayload({ action, requestId: 7 })).toStrictEqual({
    command: 'get-state',
    requestId: 7,
  });
  // Undefined tells the caller that this action needs the cloud.
  expect(getBluetoothRequestPayload({ action })).toBeUndefined();
});
