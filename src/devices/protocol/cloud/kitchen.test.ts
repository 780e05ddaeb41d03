/*
 * Runs whole cooks on a simulated hub, cooker and oven, with the app's own command builders and
 * decoders at the phone's end. Each test opens its appliance with openFor, which returns helpers
 * that publish commands and wait for decoded messages. Commands go out through
 * processWifiSendData, and whatever the phone receives comes back through processWifiReceiveData.
 * The tests move the simulation on with pass. Steps within a test can't be reordered freely,
 * because they share one appliance and one list of received messages.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { subscribers } from '@/base/catalogue/profiles';
import {
  generateCookingStateNotifications,
  generateCookingStateNotificationsPayload,
} from '@/devices/cooks/alertRules';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import type { Appliance } from '../../../../simulator/appliances/appliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';
import { startTestKitchen } from '../../../../simulator/appliances/testKitchen';
import { listNotificationCategories } from '../../../../simulator/content/deviceCatalogue';
import { COOKER, HUB, OVEN } from '../../../../simulator/services/appliances';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from '../actions';
import { getRequestPayload as getCookerBody } from '../cookerBodies';
import { getWifiRequestPayload } from '../hubBodies';
import { getRequestPayload as getOvenRequest } from '../ovenBodies';
import { getRequestId } from '../requestId';
import type { Fields, RequestId } from '../types';
import { processWifiSendData } from './commands';
import { type CloudDeviceUpdate, processWifiReceiveData } from './messages';

// Opens a connection to a simulated appliance, to test the app's commands and decoders. The simulation has its own
// protocol tables. It uses a real broker, but not the app's connection.

async function openFor<Machine extends Appliance>(deviceId: string, categoryId: '2' | '3' | '4') {
  // The combined placeholder has to be replaced first. If {device_id} were filled in before it,
  // '{cognito_id}~{device_id}' would no longer match, and the topic would lack its {own} mark.
  const kitchen = await startTestKitchen<Machine>(
    deviceId,
    (subscribers[categoryId] ?? []).map((template) =>
      template.replace('{cognito_id}~{device_id}', '{own}').replace('{device_id}', deviceId),
    ),
  );
  const { phone } = kitchen;
  // Decodes everything received so far on each call, and uses nothing up. A wait can therefore
  // also be met by a message that arrived before the wait began.
  const updates = () => phone.received.map(processWifiReceiveData);
  const publish = (command: Parameters<typeof processWifiSendData>[0]) => {
    const { topic, payload } = processWifiSendData(command);
    return phone.client.publishAsync(topic, JSON.stringify(payload));
  };
  return {
    ...kitchen,
    publish,
    /** Waits for a message that `isExpected` accepts, and returns it decoded. */
    waitForUpdate: (isExpected: (update: CloudDeviceUpdate) => unknown) =>
      vi.waitUntil(() => updates().findLast((update) => isExpected(update))),
    /** Sends a command in an envelope, and returns the status of the response. */
    async send(
      version: 'v2' | 'v3',
      request: { command: string; requestId: RequestId; data?: Fields } | undefined,
    ) {
      // The body builders can return undefined for an action. Throwing here names the cause,
      // instead of a wait that times out.
      if (!request) throw new Error('There is no such command');
      const payload = { ...request, cognitoId: phone.identityId, clientId: 'client' };
      await publish({ version, deviceId, payload });
      // Matches on the request's ID, so that answers to earlier commands don't count. Only
      // messages in the "cmd" group are decoded with a status, so ordinary reports are passed
      // over.
      return vi.waitUntil(
        () => updates().find(({ status }) => status?.requestId === request.requestId)?.status,
      );
    },
  };
}

test('a hub follows the rules of a manual cook, and the app understands its reports', async () => {
  const { appliance: hub, send, waitForUpdate, pass } = await openFor<Hub>(HUB, '3');
  const sendAction = (action: ProtocolAction, payload?: Fields) =>
    send('v2', getWifiRequestPayload({ action, requestId: getRequestId('v2'), payload }));
  const probe_address = hub.probes[0]?.address ?? '';
  hub.handle({ probe: probe_address, food: 'steak', place: 'grill' });

  const setTempParams = { targetTemp: 135, restTime: 5, hasFlipNotification: true };
  const cooking_state_notifications = generateCookingStateNotifications({
    data: generateCookingStateNotificationsPayload({ setTempParams }),
    notificationCategories: listNotificationCategories(false),
  });
  const cook = { probe_address, target_temp: 135, cooking_category: COOKING_CATEGORY.MANUAL };
  const start = { ...cook, sessionId: 'steak', probeNumber: 1, cooking_state_notifications };
  expect(await sendAction(CookingSessionCommand.startCook, start)).toMatchObject({ code: 0 });

  // Relies on the order of the generated notifications: flip, remove, rest. The flip entry is
  // there because hasFlipNotification is set.
  const [flip, remove, rest] = cooking_state_notifications.map(({ notification_id }) => notification_id);
  // Moves on in steps of 10 until the rest rule is the current one. The flip and remove alerts are
  // both sent on the way, and the waits below find them among the messages already received.
  while (hub.sessions[0]?.rules.current?.notification_id !== rest) pass(10);
  const triggers = (id: string | undefined) => (update: CloudDeviceUpdate) =>
    update.session?.triggered_notification?.notification_id === id;
  expect((await waitForUpdate(triggers(flip)))?.session).toMatchObject({ session_id: 'steak' });
  // When the remove alert is sent, the rest rule is already current but not yet running. It waits
  // for the acknowledgement below.
  expect((await waitForUpdate(triggers(remove)))?.session).toMatchObject({
    cooking_state_notification_id: rest,
    cooking_state_is_running: 0,
  });

  await sendAction(CookingSessionCommand.ackCookAlert, { sessionId: 'steak', alertId: rest });
  pass(10);
  // Resting starts with the acknowledgement. A restTime of 5 minutes is 300 seconds, and 10 have
  // passed, which leaves 290.
  expect(await waitForUpdate(({ sessions }) => sessions?.[0]?.remaining_time === 290)).toBeDefined();
  pass(600);
  // An empty list is a valid value and means that no cooks are left. A report without the list
  // would leave sessions undefined and not match.
  expect(await waitForUpdate(({ sessions }) => sessions?.length === 0)).toBeDefined();

  await sendAction(DeviceGetCommand.getState);
  // Waits for the response itself, since only a response has status.data. The same data is also
  // decoded into device, where device_info and the settings are spread over the record's groups.
  // The list of registered probes must have exactly four entries, because toMatchObject compares
  // the length of arrays.
  expect(
    (await waitForUpdate(({ status }) => (status?.data as Fields | undefined)?.device_info))?.device,
  ).toMatchObject({
    device: { model_number: 'TV12-4D-HUB', device_name: 'Torvel Quill' },
    battery: { battery_level: 100 },
    audio: { volume: 60 },
    system: { temp_unit: 0, language: 'en' },
    registered_list: [probe_address, expect.anything(), expect.anything(), expect.anything()],
  });
});

test('a cooker accepts a manual cook and reports its progress', async () => {
  const { appliance: cooker, publish, waitForUpdate, pass, phone } = await openFor<Cooker>(COOKER, '2');
  const sendAction = async (action: ProtocolAction, payload?: Fields) => {
    // A payload that brings its own command number must be awaited under that number. Other
    // actions get a new ID.
    const requestId = (payload?.command as number) ?? getRequestId('v1');
    const { updates = [], values = [] } = getCookerBody({ action, requestId, payload }) ?? {};
    // The two lists run in parallel: values[index] belongs to updates[index]. Each pair is a
    // message of its own, and awaiting each publish keeps them in order.
    for (const [index, update] of updates.entries()) {
      const command = {
        update,
        value: values[index],
        cognitoId: phone.identityId,
        isDeviceSharingSupported: true,
      };
      await publish({ version: 'v1', deviceId: COOKER, payload: command });
    }
    // A cooker's messages are decoded without a status, so its answer is recognised by the ID of
    // the last command in its report.
    const isResponse = ({ device }: CloudDeviceUpdate) => device.last_command?.id === requestId;
    return (await waitForUpdate(isResponse))?.device;
  };
  const state = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 3600, keep_warm: 0 };
  const cook = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  // The command is accepted, but the cook only gets going after pressStart below.
  expect(await sendAction(CookingSessionCommand.startCook, cook)).toMatchObject({
    last_command: { status: 0 },
    state: { operating_state: 11, session_id: cook.session_id },
  });
  cooker.pressStart();
  pass(600);
  expect(await sendAction(CookingSessionCommand.pauseCook)).toMatchObject({ state: { operating_state: 7 } });
  // The cook of 3600 seconds ran for 600 before the pause, so 3000 remain. No time passes between
  // pausing and resuming.
  expect(await sendAction(CookingSessionCommand.resumeCook)).toMatchObject({
    state: { operating_state: 4, state_remaining_time: 3000 },
  });
  expect(await sendAction(CookingSessionCommand.cancelCook)).toMatchObject({
    state: { operating_state: 0, session_id: 0 },
  });
  expect(await sendAction(DeviceGetCommand.getState)).toMatchObject({
    device: { manifest_version: '1.2.0', device_name: 'Torvel Cooker' },
    network: { ssid: 'Kitchen' },
  });
});

test('an oven accepts a cook, and each of the app’s commands', async () => {
  const { appliance: oven, send, waitForUpdate, pass } = await openFor<Oven>(OVEN, '4');
  const sendAction = async (action: ProtocolAction, payload?: Fields) => {
    // Here the request's ID goes inside the payload, unlike for the hub. A new one for each action
    // lets send tell the answers apart.
    const status = await send(
      'v3',
      getOvenRequest({ action, payload: { ...payload, requestId: getRequestId('v3') } }),
    );
    return status?.code;
  };
  const sessionId = 'pie';
  const method = {
    method_id: 'one',
    cooking_method: 'METHOD_BAKE',
    cooking_time: 600,
    target_cavity_temp: 350,
  };
  const start = { sessionId, type: 'MANUAL', notification_key: 'client:1', cooking_methods: [method] };
  expect(await sendAction(CookingSessionCommand.startCook, start)).toBe(0);
  oven.handle({ press: 'start' });
  // The order matters: a cook must be paused before it can resume, and method 'two' must be added
  // before it is changed and removed.
  const steps: [ProtocolAction, Fields?][] = [
    [CookingSessionCommand.skipPreheat],
    [CookingSessionCommand.pauseCook],
    [CookingSessionCommand.resumeCook],
    [CookingSessionCommand.addTime, { duration: 60 }],
    [CookingSessionCommand.adjustTime, { adjust: -30 }],
    [CookingSessionCommand.delay, { duration: 60 }],
    [CookingSessionCommand.updateCook, { keep_warm: true }],
    [CookingSessionCommand.updateCook, { method_id: 'one', settings: { target_cavity_temp: 375 } }],
    [CookingSessionCommand.addCookAction, { method: { ...method, method_id: 'two' } }],
    [CookingSessionCommand.updateCookAction, { method: { method_id: 'two', cooking_time: 300 } }],
    [CookingSessionCommand.removeCookMethod, { methodId: 'two' }],
  ];
  // Sends one command at a time and compares the action along with the code, so that a failure
  // shows which command was refused.
  for (const [action, payload] of steps)
    expect([action, await sendAction(action, { sessionId, ...payload })]).toEqual([action, 0]);
  // The method's 600 seconds, plus 60 from addTime and minus 30 from adjustTime, make 630. Because
  // keep_warm was switched on, the cook then goes over to keeping warm.
  pass(630);
  const update = await waitForUpdate(
    ({ device }) => device.cooking_sessions?.[0]?.state === 'SESSION_STATE_KEEP_WARM',
  );
  // The temperature is the 375 set by updateCook, not the 350 at the start. The single entry in
  // cooking_methods also shows that method 'two' is gone.
  expect(update?.device).toMatchObject({
    is_wifi_connected: 1,
    device_state: 'DEV_STATE_COOKING_SESSION_RUNNING',
    appliance_session: { state: 'APPL_STATE_KEEP_WARM' },
    cooking_sessions: [
      { session_id: sessionId, settings: { cooking_methods: [{ target_cavity_temp: 375 }] } },
    ],
  });
  expect(await sendAction(CookingSessionCommand.cancelCook, { sessionId })).toBe(0);
  pass(10);
  expect(await waitForUpdate(({ device }) => device.device_state === 'DEV_STATE_STANDBY')).toBeDefined();
});
