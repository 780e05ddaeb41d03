/*
 * Feeds single messages to processWifiReceiveData and checks what they change in an appliance's
 * record. Tables of topics and bodies cover the usual messages of each kind of appliance, and
 * further tests cover responses, cooks and alerts, which are returned beside the record. The last
 * two tests deal with damaged input: random bodies are decoded and merged into a stored record,
 * and lists with unreadable entries must not make anything count as removed.
 */
import { expect, test } from 'vitest';
import { mergeCloneDevice } from '@/base/mergeCloneDevice';
import { removeNulls } from '@/cloud/removeNulls';
import { processWifiReceiveData } from './messages';

/**
 * The decoder takes the group from a topic's second level and the appliance's ID from the part
 * after "~". For a hub's event it uses just the last level, but for an oven's event it joins all
 * levels after the ID, such as 'probe/scan-list-changed'.
 */
const HUB = 'tvl-v2/dt/thermometer/C~D/state';
const HUB_EVENT = 'tvl-v2/evt/thermometer/C~D/notification';
const OVEN = 'tvl-v3/dt/oven/C~D/state';
const OVEN_EVENT = 'tvl-v3/evt/oven/C~D';
/**
 * Any message from an appliance proves that it is online, so these two fields are expected even if
 * the body is empty.
 */
const flags = { is_wifi_connected: 1, is_defer_wifi_onboard: false };

/**
 * Cookers leave out values of 0. These fields are expected as 0 when a report has a state but
 * doesn't mention them, as otherwise an old value would stay in the record.
 */
const idleCookerState = {
  operating_state: 0,
  session_id: 0,
  gc_link: 0,
  flip: 0,
  state_elapsed_time: 0,
  state_remaining_time: 0,
  state_progress_percent: 0,
};

/**
 * A is registered and docked, so it appears in both of the hub's lists, while B appears in
 * neither. For an oven, both count as scanned, but only A as saved.
 */
const probes = [
  { address: 'A', registered: 1, dock_number: 2, is_saved: 1 },
  { address: 'B', registered: 0, dock_number: 0 },
];

// Each row has a name, a topic, a body and the exact changes expected. The body of a presence
// message is ignored. A cooker's state gets more zeros when operating_state is 4 than when it is
// 9. A hub's previous_version becomes targeted_version, and its config is split by setting, so
// that dt_update_interval ends up in developer. A failed update takes its ota_status from
// last_ota_attempt, here -2, or else falls back to -1. Fields that an event isn't meant to change,
// such as `other`, are dropped.
test.each([
  ['presence', '$aws/events/presence/connected/D', 'anything', { is_wifi_connected: 1 }],
  ['absence', '$aws/events/presence/disconnected/D', {}, { is_wifi_connected: 0, ota_status: null }],
  [
    'a cooker’s report',
    'D/evt/device',
    {
      time_stamp: 5,
      state: { operating_state: 9 },
      device_info: { manifest_rev: '1.2.0', ssid: 'Home', model_number: 'TP21-6-WIFI' },
      settings: { device_name: '007', temp_unit: 1, notification: { on: 1 } },
      status: { has_new_update: 1, lid_status: 2 },
      last_command: { id: 7, status: 0 },
    },
    {
      ...flags,
      time_stamp: 5,
      state: { ...idleCookerState, operating_state: 9, time_stamp: 5 },
      device: { manifest_version: '1.2.0', model_number: 'TP21-6-WIFI', device_name: '007' },
      network: { ssid: 'Home' },
      system: { temp_unit: 1, has_new_update: 1 },
      user: { notification: { on: 1 } },
      status: { operating_error: 0, operating_warning: 0, lid_status: 2 },
      last_command: { id: 7, status: 0 },
    },
  ],
  [
    'a cooker’s report, which leaves out values of 0',
    'D/evt/device',
    { state: { operating_state: 4, session_id: 7, cooking_time: 600, target_temp: 165 }, status: {} },
    {
      ...flags,
      state: {
        ...idleCookerState,
        ...{ operating_state: 4, session_id: 7, cooking_time: 600, target_temp: 165 },
        ...{ category: 0, cooking_method: 0, delay_time: 0, keep_warm: 0, post_sear: 0 },
        ...{ pres_level: 0, pres_release: 0, temp_level: 0, preheat_enabled: 0, preheat_time: 0 },
      },
      status: { operating_error: 0, operating_warning: 0, lid_status: 0 },
    },
  ],
  [
    'a hub’s report with only its probes',
    HUB,
    { data: { probes } },
    { ...flags, probes, registered_list: ['A'], docked_list: ['A'] },
  ],
  [
    'a hub’s settings in separate groups',
    HUB,
    {
      data: {
        ota: { has_new_update: 0, last_ota_status: 0, previous_version: '1.0.9' },
        config: { device_name: 'Patio', temp_unit: 1, dt_update_interval: 5 },
        audio: { mute: 1 },
        system_info: { battery: { battery_level: 80 } },
        device_info: { serial_number: '00123' },
        ota_state: { progress_percent: 10 },
      },
      time_stamp: 9,
    },
    {
      ...flags,
      device: { serial_number: '00123', device_name: 'Patio' },
      system: { has_new_update: 0, temp_unit: 1 },
      developer: { dt_update_interval: 5 },
      audio: { mute: 1 },
      battery: { battery_level: 80 },
      last_ota_attempt: { ota_status: 0, targeted_version: '1.0.9' },
      ota_session: { progress_percent: 10 },
      time_stamp: 9,
    },
  ],
  [
    'an oven’s state',
    OVEN,
    { data: { device_state: 'DEV_STATE_STANDBY', status: { operating_error: 0 } }, time_stamp: 9 },
    { ...flags, device_state: 'DEV_STATE_STANDBY', status: { operating_error: 0 }, time_stamp: 9 },
  ],
  [
    'an oven’s failed update',
    `${OVEN_EVENT}/ota-session/failed`,
    { event: { data: { last_ota_attempt: { ota_status: -2 } } } },
    { ...flags, last_ota_attempt: { ota_status: -2 }, ota_status: -2 },
  ],
  [
    'an oven’s failed update without a reason',
    `${OVEN_EVENT}/ota-session/failed`,
    { event: {} },
    { ...flags, ota_status: -1 },
  ],
  [
    'the probes that an oven found',
    `${OVEN_EVENT}/probe/scan-list-changed`,
    { event: { data: { probes } } },
    {
      ...flags,
      probes: probes.map((probe) => ({ ...probe, dock_number: 0 })),
      scanned_probes: ['A', 'B'],
      saved_probes: ['A'],
    },
  ],
  [
    'changed settings of an oven’s cook',
    `${OVEN_EVENT}/cooking-session/cooking-params-adjusted`,
    { event: { data: { session_id: 's', settings: { keep_warm: true }, other: 1 } } },
    { ...flags, cooking_sessions: [{ session_id: 's', settings: { keep_warm: true } }] },
  ],
  [
    'the status of an oven’s door',
    `${OVEN_EVENT}/oven-io/door-status_change`,
    { event: { data: { door_status: 1 } } },
    { ...flags, oven_io: { door_status: 1 } },
  ],
  ['an oven’s restart', `${OVEN_EVENT}/system/reboot`, {}, { ...flags, is_rebooting: true }],
])('decodes %s', (_, topic, body, device) => {
  const update = processWifiReceiveData({ topic, body });
  expect(update.deviceId).toBe('D');
  // The strict comparison also fails on a key whose value is undefined, so fields without a value
  // must be left out altogether.
  expect(update.device).toStrictEqual(device);
});

// The ID is read from the body, not from the topic, and keeps its type: a number for one row and
// text for the other.
test.each([
  ['tvl-v2/cmd/app/C~D/res/7', 7],
  ['tvl-v3/cmd/app/C~D/res/r', 'r'],
])('decodes the response on %s', (topic, request_id) => {
  const body = { status: { code: 0 }, request_id, data: { sessions: [{ session_id: 's' }] } };
  expect(processWifiReceiveData({ topic, body }).status).toEqual({
    code: 0,
    data: body.data,
    requestId: request_id,
  });
});

test('a hub’s cooks and alerts are separate from its record', () => {
  const sessions = [{ session_id: 's' }];
  expect(processWifiReceiveData({ topic: HUB, body: { data: { sessions } } })).toEqual({
    deviceId: 'D',
    device: flags,
    sessions,
  });
  const data = { session_id: 's', operating_warning: 3 };
  const processEvent = (event: string) =>
    processWifiReceiveData({ topic: `${HUB_EVENT}/${event}`, body: { data } });
  // The data of either event goes into session. It is also a global error only if the event is
  // 'session' or 'system' and carries an operating warning or a system alert.
  expect(processEvent('session')).toEqual({ deviceId: 'D', device: flags, session: data, globalError: data });
  expect(processEvent('warning')).toEqual({ deviceId: 'D', device: flags, session: data });
  const topic = `${OVEN_EVENT}/cooking-session/adaptive-cook-time-change`;
  expect(processWifiReceiveData({ topic, body: {} }).adaptiveCookTimeChanged).toBe(true);
});

const ROUNDS = 20_000;

/** Returns a generator of the same random numbers in every run. */
function seeded(seed: number) {
  let state = seed;
  return (below: number) => {
    // Math.imul keeps the product within 32 bits, and >>> 0 makes the sum unsigned, so state stays
    // from 0 to 2 ** 32 - 1. Dividing by 2 ** 32 gives a fraction below 1, so the result is at
    // most below - 1. With seed 11, the first state is 1,032,213,998, a fraction of about 0.24,
    // and a draw from 13 topics gives index 3.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * below);
  };
}

test('malformed messages never crash the decoder or delete stored values', () => {
  const draw = seeded(11);
  const pick = <Item>(items: readonly Item[]) => items[draw(items.length)] as Item;
  const groups = ['state', 'status', 'device', 'system', 'network', 'audio'];
  const lists = ['cooking_sessions', 'registered_list'];
  // Mixes names that the decoder knows with names that every object inherits. A lookup that didn't
  // check for own keys would find a function under 'toString'.
  const names = [
    ...groups,
    ...lists,
    'data',
    'event',
    'probes',
    'ota',
    'config',
    'system_info',
    'device_info',
    'settings',
    'sessions',
    'time_stamp',
    'constructor',
    '__proto__',
    'last_ota_attempt',
    'toString',
  ];
  // The last five topics are cut short or empty, so that levels and IDs are missing.
  const topics = [
    HUB,
    OVEN,
    'D/evt/device',
    `${HUB_EVENT}/session`,
    'tvl-v2/cmd/app/C~D/res/7',
    'tvl-v3/cmd/app/C~D/res/7',
    `${OVEN_EVENT}/probe/scan-list-changed`,
    `${OVEN_EVENT}/ota-session/succeeded`,
    'tvl-v2',
    'tvl-v3/evt',
    '',
    '/',
    '$aws/events/presence/',
  ];
  const corrupt = (depth: number): unknown => {
    // Kinds 0 to 5 are plain values, 6 is a list of up to three items, and 7 and 8 are objects. At
    // depth 0 only plain values can be drawn, which ends the recursion.
    const kind = draw(depth > 0 ? 9 : 6);
    // Null isn't among the values, because the decoder accepts it for any field as "no value".
    if (kind < 6) return [undefined, 0, 'text', true, -1e9, ''][kind];
    if (kind === 6) return Array.from({ length: draw(4) }, () => corrupt(depth - 1));
    return Object.fromEntries(Array.from({ length: 1 + draw(5) }, () => [pick(names), corrupt(depth - 1)]));
  };

  // No message can contain `kept`, as it isn't in names. If it is still there after a merge, the
  // stored group has survived.
  const stored = {
    ...Object.fromEntries(groups.map((name) => [name, { kept: 1 }])),
    cooking_sessions: [{ session_id: 's' }],
    registered_list: ['A'],
  };
  const damage: unknown[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const message = { topic: pick(topics), body: corrupt(4) };
    const { device } = processWifiReceiveData(message);
    const merged: Record<string, unknown> = mergeCloneDevice({ device, prevDevice: stored });
    // Lists may be replaced by other lists, so only their type is checked.
    const isWhole =
      groups.every((name) => (merged[name] as { kept?: unknown } | null)?.kept === 1) &&
      lists.every((name) => Array.isArray(merged[name]));
    // Collects the messages instead of stopping at the first, so that a failure prints all that
    // did damage.
    if (!isWhole) damage.push(message);
  }
  expect(damage).toEqual([]);
  // Had a merge written through '__proto__', even a new object would now inherit `kept`.
  expect({}).not.toHaveProperty('kept');
});

// The hub's readable probes are still used, but its registered and docked lists are left out. The
// oven's list of cooks is ignored as a whole, since a missing cook would count as ended, while
// oven_io in the same message still gets through.
test.each([
  ['a hub’s probe', HUB, { data: { probes: [null, ...probes] } }, { ...flags, probes }],
  [
    'an oven’s cook',
    OVEN,
    { data: { cooking_sessions: [{ session_id: 'roast' }, null], oven_io: { door: 1 } } },
    { ...flags, oven_io: { door: 1 } },
  ],
])('if %s is unreadable, nothing counts as removed', (_, topic, body, device) => {
  const message = { topic, body: removeNulls(body, { source: 'an appliance' }) };
  expect(processWifiReceiveData(message).device).toEqual(device);
});
