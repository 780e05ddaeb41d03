import { setImmediate as immediately } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { actionToCharacteristic } from '@/base/catalogue/profiles';
import { processAdvertisingData } from '@/devices/protocol/codecs/advertising';
import { bluetooth } from '@/platform/bluetooth';
import type { AdvertisingPeripheral, BluetoothCentral, Disconnection } from '@/platform/bluetooth/types';
import { COOKER, HUB, OVEN } from '../../services/appliances.ts';
import type { Appliance } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import type { Hub } from '../hub/hub.ts';
import { startTestKitchen } from '../testKitchen.ts';
import { createTestPhone, link } from './testPhone.ts';

const PROBE = 'c0:ff:ee:00:00:01';

const idOf = (applianceId: string) =>
  applianceId
    .slice(-12)
    .replace(/..(?!$)/g, '$&:')
    .toUpperCase();

async function openRadio<Model extends Appliance = Hub>(deviceId = HUB) {
  const kitchen = await startTestKitchen<Model>(deviceId, []);
  const { radio } = kitchen.cloud;
  const phone = Object.assign(bluetooth, radio.openCentral());
  return { ...kitchen, radio, phone, id: idOf(deviceId) };
}

const scanOptions = { services: [], seconds: 5, allowDuplicates: true, scanMode: 2 } as const;

/** Scans like the app, and returns the decoded advertisements. */
async function search(phone: BluetoothCentral, exactName?: string) {
  const found: AdvertisingPeripheral[] = [];
  const stop = phone.onDiscover((peripheral) => found.push(peripheral));
  await phone.scan({ ...scanOptions, exactName });
  stop();
  return found.map((peripheral) => ({ id: peripheral.id, ...processAdvertisingData(peripheral) }));
}

test('the app in a browser finds a hub, pairs, reads, subscribes, sends commands and disconnects', async () => {
  const { cloud, appliance: hub, id, pass } = await openRadio();
  vi.resetModules();
  const { config } = await import('@/base/config');
  config.PHONE_WORLD_URL = `${cloud.url.replace('http', 'ws')}/phone`;
  const { bluetooth: ownBluetooth } = await import('@/platform/bluetooth');
  const drops: Disconnection[] = [];
  const states: string[] = [];
  ownBluetooth.onDisconnect((drop) => drops.push(drop));
  ownBluetooth.onAdapterState((state) => states.push(state));
  await ownBluetooth.start();
  await ownBluetooth.checkState();
  expect(states).toEqual(['on']);

  const found = await search(ownBluetooth);
  expect(found).toContainEqual(expect.objectContaining({ id, device_id: HUB, registered: 1, onboarding: 0 }));

  await link(ownBluetooth, id);
  expect(await ownBluetooth.getBondedIds()).toEqual([id]);
  const testPhone = createTestPhone(ownBluetooth, id, '3');
  await testPhone.write('wifi_mode', 0);
  expect(hub.isOnline).toBe(false);
  await testPhone.write('wifi_mode', 1);
  pass(5, 1);
  expect(hub.isOnline).toBe(true);
  expect(await testPhone.read('model_number')).toBe('TV12-4D-HUB');
  expect(await testPhone.read('cloud_status')).toBe(1);

  await testPhone.listen('thermometer_command_response');
  await testPhone.listen('volume');
  expect(await testPhone.command('thermometer', 'get-probe-attributes', { address: PROBE })).toMatchObject({
    responseCode: 0,
    data: [{ address: PROBE, name: 'Probe 1', registered: true, dock_number: 1 }],
  });
  hub.audio.volume = 20;
  hub.requestReport();
  pass(1);
  await vi.waitFor(() => expect(testPhone.getReceived('volume')).toEqual([20]));

  hub.setConnectivity({ isInRange: false });
  pass(6, 1);
  await vi.waitFor(() => expect(drops).toEqual([{ peripheral: id, status: 8 }]));
  await expect(testPhone.read('volume')).rejects.toBe('Device is not connected');
});

test.each([
  ['cooker', COOKER, '2'],
  ['hub', HUB, '3'],
  ['oven', OVEN, '4'],
])(
  'a %s has all characteristics that the app knows, with the same types',
  async (_kind, deviceId, category) => {
    const { phone, id } = await openRadio<Appliance>(deviceId);
    await link(phone, id);
    const testPhone = createTestPhone(phone, id, category);
    for (const [update, spec] of Object.entries(actionToCharacteristic[category] ?? {})) {
      const properties = spec?.properties;
      const address = testPhone.addressOf(update);
      const outcome = await testPhone.read(update).catch((error) => error);
      if (properties?.includes('read'))
        expect([update, outcome]).not.toEqual([update, expect.stringMatching(/status=/)]);
      else expect(`${update} ${outcome}`).not.toMatch(/not found/);
      if (properties?.includes('notify')) await phone.startNotification(address);
      else if (properties) await expect(phone.startNotification(address)).rejects.toMatch(/status=6/);
    }
  },
);

test('a manual cook over Bluetooth gets its rules one by one, and runs like one from the cloud', async () => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  await link(phone, id);
  const testPhone = createTestPhone(phone, id, '3');
  for (const update of ['thermometer_command_response', 'session_data', 'cooking_state_notification']) {
    await testPhone.listen(update);
  }
  const started = await testPhone.command('thermometer', 'start-session', {
    probe_address: PROBE,
    target_temp: 135,
    cooking_category: 2,
    auto_cancel: true,
    name: 'Steak',
  });
  const [{ session_id }] = started.data as [{ session_id: string }];
  const rules = [
    {
      notification_id: 'flip',
      notification_category: 1,
      condition: { internal_temp: { gte: 93.75 } },
      trigger_start: 10,
    },
    { notification_id: 'remove', notification_category: 0, condition: { internal_temp: { gte: 135 } } },
    { notification_id: 'rest', notification_category: 11, timer: 300, trigger_start: 6 },
    { notification_id: 'close', timer: 300 },
  ];
  for (const rule of rules) {
    const answer = await testPhone.command('thermometer', 'set-notification/cooking-state', {
      session_id,
      ...rule,
    });
    expect(answer.responseCode).toBe(0);
  }
  const ids = await testPhone.command('thermometer', 'get-notification-ids/cooking-state', { session_id });
  expect(ids.data).toEqual(rules.map(({ notification_id }) => ({ notification_id })));
  const rule = await testPhone.command('thermometer', 'get-notification/cooking-state', {
    session_id,
    notification_id: 'flip',
  });
  expect(rule.data).toEqual([rules[0]]);

  pass(3600);
  expect(testPhone.getReceived('session_data').at(-1)).toMatchObject([
    { session_id, probe_address: PROBE, target_temp: 135 },
  ]);
  const alerts = testPhone.getReceived('cooking_state_notification') as { triggered_notification: object }[];
  expect(alerts.map(({ triggered_notification }) => triggered_notification).slice(0, 2)).toEqual([
    { notification_id: 'flip', is_reminder: 0 },
    { notification_id: 'remove', is_reminder: 0 },
  ]);
  await testPhone.command('thermometer', 'start-notification/cooking-state', {
    session_id,
    notification_id: 'rest',
  });
  pass(610);
  expect(hub.sessions).toEqual([]);
});

test('probes advertise their address and readings, except in the dock', async () => {
  const { phone, appliance: hub, pass } = await openRadio();
  expect(await search(phone, 'TV12')).toEqual([]);
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  pass(600);
  const found = (await search(phone, 'TV12')).map(({ probeInfo }) => probeInfo);
  expect(found).toEqual([
    expect.objectContaining({ address: PROBE, battery_level: 99 }),
    expect.objectContaining({ ambient_temp: expect.closeTo(425, 0) }),
  ]);
});

test('the Bluetooth server is as strict as a real one', async () => {
  const { phone, radio, id, appliance: hub } = await openRadio();
  const testPhone = createTestPhone(phone, id, '3');
  await phone.connect(id);
  await expect(testPhone.read('model_number')).rejects.toMatch('not found');
  await phone.retrieveServices(id);
  await testPhone.write('wifi_mode', 1);
  expect(await phone.getBondedIds()).toEqual([id]);

  const unknown = { ...testPhone.addressOf('volume'), characteristicUUID: '2A00' };
  await expect(phone.read(unknown)).rejects.toMatch('not found');
  await expect(phone.write(testPhone.addressOf('cloud_status'), [1, 0, 0, 0])).rejects.toMatch('status=3');
  await expect(testPhone.read('set_wifi_network')).rejects.toMatch('status=2');
  await expect(phone.write(testPhone.addressOf('volume'), [1])).rejects.toMatch('status=13');
  await expect(testPhone.write('device_name', 'x'.repeat(21))).rejects.toMatch('status=13');
  expect(await phone.requestMTU(id, 512)).toBe(512);
  await testPhone.write('device_name', 'x'.repeat(21));
  expect(hub.name).toHaveLength(21);

  hub.sendEvent('system', { system_alert: 1 });
  expect(testPhone.getReceived('system_notification')).toEqual([]);
  await testPhone.listen('system_notification');
  hub.sendEvent('system', { system_alert: 1 });
  expect(testPhone.getReceived('system_notification')).toEqual([{ system_alert: 1 }]);

  const second = radio.openCentral();
  expect((await search(second)).some((found) => found.id === id)).toBe(false);
});

test('connecting fails after a while if another phone is connected', async () => {
  const { phone, radio, id, appliance: hub, pass } = await openRadio();
  await phone.connect(id);
  const second = radio.openCentral();
  const drops = vi.fn();
  second.onDisconnect(drops);
  const rejection = expect(second.connect(id)).rejects.toMatch(/connection error/i);
  pass(31);
  await rejection;
  expect(drops).toHaveBeenCalledWith({ peripheral: id, status: 133 });

  const waiting = second.connect(id);
  await phone.disconnect(id);
  await waiting;
  expect(await second.isConnected(id)).toBe(true);

  // A read during a short silence is answered when the hub responds again.
  await second.retrieveServices(id);
  hub.setConnectivity({ isInRange: false });
  const pendingRead = createTestPhone(second, id, '3').read('model_number');
  pass(3, 1);
  hub.setConnectivity({ isInRange: true });
  expect(await pendingRead).toBe('TV12-4D-HUB');
});

test('pending operations end with their connection, and a phone that is gone doesn’t connect', async () => {
  const { appliance: hub, radio, phone, id, pass } = await openRadio();
  await link(phone, id);
  hub.setConnectivity({ isInRange: false });
  const name = hub.name;
  const writing = createTestPhone(phone, id, '3').write('device_name', 'Late');
  const failure = expect(writing).rejects.toBe('Device disconnected');
  pass(6, 1);
  await failure;
  hub.setConnectivity({ isInRange: true });
  pass(1);
  await immediately();
  expect(hub.name).toBe(name);

  hub.setConnectivity({ isInRange: false });
  const central = radio.openCentral();
  const end = expect(central.connect(id)).rejects.toMatch('Disconnect called');
  radio.closeCentral(central);
  await end;
  hub.setConnectivity({ isInRange: true });
  pass(1);
  expect(radio.hasPhone(HUB)).toBe(false);
});

test('the user accepts the pairing, refuses it or doesn’t answer', async () => {
  const { phone, radio, id, appliance: hub, pass } = await openRadio();
  radio.change({ pairing: 'refused' });
  await expect(phone.createBond(id)).rejects.toMatch('denied');
  await phone.connect(id);
  await phone.retrieveServices(id);
  const testPhone = createTestPhone(phone, id, '3');
  const rejection = expect(testPhone.write('wifi_mode', 1)).rejects.toMatch('denied');
  await immediately();
  pass(31);
  await rejection;

  radio.change({ pairing: 'unanswered' });
  const secondRejection = expect(testPhone.write('wifi_mode', 1)).rejects.toMatch('denied');
  await immediately();
  pass(31);
  await secondRejection;
  const acceptedWrite = testPhone.write('wifi_mode', 1);
  await immediately();
  radio.change({ pairing: 'accepted' });
  await acceptedWrite;

  // After a factory reset, only the phone still has a pairing key.
  const drops = vi.fn();
  phone.onDisconnect(drops);
  hub.reset();
  pass(2, 1);
  await expect(testPhone.write('wifi_mode', 1)).rejects.toBe('Device disconnected');
  expect(drops).toHaveBeenCalledWith({ peripheral: id, status: 137 });
});

test.each([
  [{ ssid: 'Kitchen', pwd: 'dinnertime' }, { connected: 1 }, 1],
  [{ ssid: 'Kitchen', pwd: 'lunchtime' }, { connected: 0, reason: 15 }, 0],
  [{ ssid: 'Away' }, { connected: 0, reason: 201 }, 0],
  [{ ssid: 'Cellar without internet' }, { connected: 1 }, -23],
])('a new hub reports the result of joining the network %j', async (network, info, cloudStatus) => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.reset();
  pass(2, 1);
  await link(phone, id);
  const testPhone = createTestPhone(phone, id, '3');
  expect(await testPhone.read('scanned_network')).toMatch(/"ssid":"Guests","auth":0/);
  await testPhone.listen('network_info');
  await testPhone.listen('cloud_status');
  await expect(
    testPhone.write('set_wifi_network', { connect: { ...network, password: '' } }),
  ).rejects.toMatch('128');
  await testPhone.write('set_wifi_network', { connect: network });
  pass(5, 1);
  expect(JSON.parse(testPhone.getReceived('network_info').at(-1) as string)).toMatchObject({
    ssid: network.ssid,
    ...info,
  });
  expect(await testPhone.read('cloud_status')).toBe(cloudStatus);
  await testPhone.write('user_id', 'ann');
  expect(hub.owner.user_id).toBe('ann');
});

test('system commands and file transfers work step by step', async () => {
  const { phone, id, appliance: hub } = await openRadio();
  await link(phone, id);
  const testPhone = createTestPhone(phone, id, '3');
  await testPhone.listen('system_command_response');
  await testPhone.listen('ftp_command_response');
  await testPhone.command('system', 'set-epoch-time', { epochTime: Date.now() });
  await testPhone.command('system', 'set-language', { language: 'fr-CA' });
  expect(await testPhone.command('system', 'get-language')).toMatchObject({ data: { language: 'fr-CA' } });

  const sendFile = async (blocks: string[]) => {
    const codes = [await testPhone.command('ftp', 'file_write_start', { fileInfoBuffer: [4, 0, 0, 0] })];
    for (const dataBlock of blocks)
      codes.push(await testPhone.command('ftp', 'file_write_transfer', { dataBlock }));
    codes.push(await testPhone.command('ftp', 'file_write_end'));
    return codes.map(({ responseCode }) => responseCode);
  };
  expect(await sendFile(['0x0102', '0x0304'])).toEqual([0, 0, 0, 0]);
  expect(await sendFile(['0x0102'])).toEqual([0, 0, -5]);
  expect(await sendFile(['0x0102030405'])).toEqual([0, -6, -5]);

  hub.nextCommand = 'refused';
  expect(await testPhone.command('system', 'get-language')).toMatchObject({ responseCode: -1 });
});

test('a cooker’s scale reports each change while an app follows it, counted from the last taring', async () => {
  const { phone, id, appliance: cooker, pass } = await openRadio<Cooker>(COOKER);
  await link(phone, id);
  const testPhone = createTestPhone(phone, id, '2');
  await testPhone.listen('weight');
  cooker.handle({ weight: 250 });
  pass(1);
  expect(testPhone.getReceived('weight')).toEqual([]);
  pass(5, 1);
  await testPhone.write('quick_scale_update', 1);
  await testPhone.write('tare_scale', 1);
  cooker.handle({ weight: 300 });
  cooker.handle({ weight: 400 });
  await testPhone.write('quick_scale_update', 0);
  cooker.handle({ weight: 0 });
  expect(testPhone.getReceived('weight')).toEqual(['250', '250', '0', '50', '150']);
});

test('malformed frames neither crash a hub nor change its cook', async () => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  await link(phone, id);
  const testPhone = createTestPhone(phone, id, '3');
  await testPhone.listen('thermometer_command_response');
  await testPhone.command('thermometer', 'start-session', {
    session_id: 'steak',
    probe_address: PROBE,
    target_temp: 135,
  });
  const before = hub.sessions[0]?.report();

  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
  const updates = ['thermometer_command_request', 'system_command_request', 'ftp_command_request'] as const;
  for (let round = 0; round < 3000; round++) {
    // Send unknown commands and incomplete records. Valid system commands are left out, because they would restart or
    // reset the hub.
    const payload = Array.from({ length: random(40) }, () => random(256));
    const frame = [random(200) + 30, 1, 2, 3, 4, payload.length - (round % 3 === 0 ? 1 : 0), 0, ...payload];
    await phone.write(testPhone.addressOf(updates[round % 3] ?? updates[0]), frame);
    const malformedFrame = [5 + random(18), 1, 2, 3, 4, payload.length, 0, ...payload];
    await phone.write(testPhone.addressOf('thermometer_command_request'), malformedFrame);
  }
  expect(hub.sessions[0]?.report()).toEqual(before);
  pass(10);
  const answer = await testPhone.command('thermometer', 'get-session-attributes', { session_id: 'steak' });
  expect(answer).toMatchObject({ data: [{ session_id: 'steak', target_temp: 135 }] });
});
