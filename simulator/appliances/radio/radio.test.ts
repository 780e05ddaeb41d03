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
import { openKitchen } from '../testKitchen.ts';
import { link, speakTo } from './testPhone.ts';

const PROBE = 'c0:ff:ee:00:00:01';

const idOf = (applianceId: string) =>
  applianceId
    .slice(-12)
    .replace(/..(?!$)/g, '$&:')
    .toUpperCase();

async function openRadio<Machine extends Appliance = Hub>(deviceId = HUB) {
  const kitchen = await openKitchen<Machine>(deviceId, []);
  const { radio } = kitchen.cloud;
  const phone = Object.assign(bluetooth, radio.openCentral());
  return { ...kitchen, radio, phone, id: idOf(deviceId) };
}

const everything = { services: [], seconds: 5, allowDuplicates: true, scanMode: 2 } as const;

/** Runs a search and gives what was decoded, as the app does. */
async function search(phone: BluetoothCentral, exactName?: string) {
  const found: AdvertisingPeripheral[] = [];
  const stop = phone.onDiscover((peripheral) => found.push(peripheral));
  await phone.scan({ ...everything, exactName });
  stop();
  return found.map((peripheral) => ({ id: peripheral.id, ...processAdvertisingData(peripheral) }));
}

test('the app in a browser finds a hub, pairs, reads, listens, commands and hears of the drop', async () => {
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
  const speak = speakTo(ownBluetooth, id, '3');
  await speak.write('wifi_mode', 0);
  expect(hub.isOnline).toBe(false);
  await speak.write('wifi_mode', 1);
  pass(5, 1);
  expect(hub.isOnline).toBe(true);
  expect(await speak.read('model_number')).toBe('TV12-4D-HUB');
  expect(await speak.read('cloud_status')).toBe(1);

  await speak.listen('thermometer_command_response');
  await speak.listen('volume');
  expect(await speak.command('thermometer', 'get-probe-attributes', { address: PROBE })).toMatchObject({
    responseCode: 0,
    data: [{ address: PROBE, name: 'Probe 1', registered: true, dock_number: 1 }],
  });
  hub.audio.volume = 20;
  hub.changed();
  pass(1);
  await vi.waitFor(() => expect(speak.told('volume')).toEqual([20]));

  hub.place({ isInRange: false });
  pass(6, 1);
  await vi.waitFor(() => expect(drops).toEqual([{ peripheral: id, status: 8 }]));
  await expect(speak.read('volume')).rejects.toBe('Device is not connected');
});

test.each([
  ['cooker', COOKER, '2'],
  ['hub', HUB, '3'],
  ['oven', OVEN, '4'],
])('a %s has everything that the app knows of it, in the same types', async (_kind, deviceId, category) => {
  const { phone, id } = await openRadio<Appliance>(deviceId);
  await link(phone, id);
  const speak = speakTo(phone, id, category);
  for (const [update, spec] of Object.entries(actionToCharacteristic[category] ?? {})) {
    const properties = spec?.properties;
    const address = speak.addressOf(update);
    const outcome = await speak.read(update).catch((error) => error);
    if (properties?.includes('read'))
      expect([update, outcome]).not.toEqual([update, expect.stringMatching(/status=/)]);
    else expect(`${update} ${outcome}`).not.toMatch(/not found/);
    if (properties?.includes('notify')) await phone.startNotification(address);
    else if (properties) await expect(phone.startNotification(address)).rejects.toMatch(/status=6/);
  }
});

test('a manual cook starts without rules, takes them one by one and runs like one from the cloud', async () => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  await link(phone, id);
  const speak = speakTo(phone, id, '3');
  for (const update of ['thermometer_command_response', 'session_data', 'cooking_state_notification']) {
    await speak.listen(update);
  }
  const started = await speak.command('thermometer', 'start-session', {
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
    const answer = await speak.command('thermometer', 'set-notification/cooking-state', {
      session_id,
      ...rule,
    });
    expect(answer.responseCode).toBe(0);
  }
  const ids = await speak.command('thermometer', 'get-notification-ids/cooking-state', { session_id });
  expect(ids.data).toEqual(rules.map(({ notification_id }) => ({ notification_id })));
  const rule = await speak.command('thermometer', 'get-notification/cooking-state', {
    session_id,
    notification_id: 'flip',
  });
  expect(rule.data).toEqual([rules[0]]);

  pass(3600);
  expect(speak.told('session_data').at(-1)).toMatchObject([
    { session_id, probe_address: PROBE, target_temp: 135 },
  ]);
  const alerts = speak.told('cooking_state_notification') as { triggered_notification: object }[];
  expect(alerts.map(({ triggered_notification }) => triggered_notification).slice(0, 2)).toEqual([
    { notification_id: 'flip', is_reminder: 0 },
    { notification_id: 'remove', is_reminder: 0 },
  ]);
  await speak.command('thermometer', 'start-notification/cooking-state', {
    session_id,
    notification_id: 'rest',
  });
  pass(610);
  expect(hub.sessions).toEqual([]);
});

test('probes advertise who they are and what they measure, except in the dock', async () => {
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

test('the server is as strict as a real one', async () => {
  const { phone, radio, id, appliance: hub } = await openRadio();
  const speak = speakTo(phone, id, '3');
  await phone.connect(id);
  await expect(speak.read('model_number')).rejects.toMatch('not found');
  await phone.retrieveServices(id);
  await speak.write('wifi_mode', 1);
  expect(await phone.getBondedIds()).toEqual([id]);

  const unknown = { ...speak.addressOf('volume'), characteristicUUID: '2A00' };
  await expect(phone.read(unknown)).rejects.toMatch('not found');
  await expect(phone.write(speak.addressOf('cloud_status'), [1, 0, 0, 0])).rejects.toMatch('status=3');
  await expect(speak.read('set_wifi_network')).rejects.toMatch('status=2');
  await expect(phone.write(speak.addressOf('volume'), [1])).rejects.toMatch('status=13');
  await expect(speak.write('device_name', 'x'.repeat(21))).rejects.toMatch('status=13');
  expect(await phone.requestMTU(id, 512)).toBe(512);
  await speak.write('device_name', 'x'.repeat(21));
  expect(hub.name).toHaveLength(21);

  hub.happen('system', { system_alert: 1 });
  expect(speak.told('system_notification')).toEqual([]);
  await speak.listen('system_notification');
  hub.happen('system', { system_alert: 1 });
  expect(speak.told('system_notification')).toEqual([{ system_alert: 1 }]);

  const second = radio.openCentral();
  expect((await search(second)).some((found) => found.id === id)).toBe(false);
});

test('a phone that comes second, or calls into nothing, is told so after a while', async () => {
  const { phone, radio, id, appliance: hub, pass } = await openRadio();
  await phone.connect(id);
  const second = radio.openCentral();
  const drops = vi.fn();
  second.onDisconnect(drops);
  const refused = expect(second.connect(id)).rejects.toMatch(/connection error/i);
  pass(31);
  await refused;
  expect(drops).toHaveBeenCalledWith({ peripheral: id, status: 133 });

  const waiting = second.connect(id);
  await phone.disconnect(id);
  await waiting;
  expect(await second.isConnected(id)).toBe(true);

  // A value asked for in a moment of silence arrives when the hub is heard again.
  await second.retrieveServices(id);
  hub.place({ isInRange: false });
  const late = speakTo(second, id, '3').read('model_number');
  pass(3, 1);
  hub.place({ isInRange: true });
  expect(await late).toBe('TV12-4D-HUB');
});

test('what was asked of a connection ends with it, and a phone that is gone connects with nobody', async () => {
  const { appliance: hub, radio, phone, id, pass } = await openRadio();
  await link(phone, id);
  hub.place({ isInRange: false });
  const name = hub.name;
  const writing = speakTo(phone, id, '3').write('device_name', 'Late');
  const failure = expect(writing).rejects.toBe('Device disconnected');
  pass(6, 1);
  await failure;
  hub.place({ isInRange: true });
  pass(1);
  await immediately();
  expect(hub.name).toBe(name);

  hub.place({ isInRange: false });
  const central = radio.openCentral();
  const end = expect(central.connect(id)).rejects.toMatch('Disconnect called');
  radio.closeCentral(central);
  await end;
  hub.place({ isInRange: true });
  pass(1);
  expect(radio.hasPhone(HUB)).toBe(false);
});

test('a person accepts the pairing, refuses it or leaves the question open', async () => {
  const { phone, radio, id, appliance: hub, pass } = await openRadio();
  radio.change({ pairing: 'refused' });
  await expect(phone.createBond(id)).rejects.toMatch('denied');
  await phone.connect(id);
  await phone.retrieveServices(id);
  const speak = speakTo(phone, id, '3');
  const refused = expect(speak.write('wifi_mode', 1)).rejects.toMatch('denied');
  await immediately();
  pass(31);
  await refused;

  radio.change({ pairing: 'unanswered' });
  const unanswered = expect(speak.write('wifi_mode', 1)).rejects.toMatch('denied');
  await immediately();
  pass(31);
  await unanswered;
  const answered = speak.write('wifi_mode', 1);
  await immediately();
  radio.change({ pairing: 'accepted' });
  await answered;

  // After a factory reset the phone alone remembers the pairing.
  const drops = vi.fn();
  phone.onDisconnect(drops);
  hub.reset();
  pass(2, 1);
  await expect(speak.write('wifi_mode', 1)).rejects.toBe('Device disconnected');
  expect(drops).toHaveBeenCalledWith({ peripheral: id, status: 137 });
});

test.each([
  [{ ssid: 'Kitchen', pwd: 'dinnertime' }, { connected: 1 }, 1],
  [{ ssid: 'Kitchen', pwd: 'lunchtime' }, { connected: 0, reason: 15 }, 0],
  [{ ssid: 'Away' }, { connected: 0, reason: 201 }, 0],
  [{ ssid: 'Cellar without internet' }, { connected: 1 }, -23],
])('a new hub that is given the network %j', async (network, info, cloudStatus) => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.reset();
  pass(2, 1);
  await link(phone, id);
  const speak = speakTo(phone, id, '3');
  expect(await speak.read('scanned_network')).toMatch(/"ssid":"Guests","auth":0/);
  await speak.listen('network_info');
  await speak.listen('cloud_status');
  await expect(speak.write('set_wifi_network', { connect: { ...network, password: '' } })).rejects.toMatch(
    '128',
  );
  await speak.write('set_wifi_network', { connect: network });
  pass(5, 1);
  expect(JSON.parse(speak.told('network_info').at(-1) as string)).toMatchObject({
    ssid: network.ssid,
    ...info,
  });
  expect(await speak.read('cloud_status')).toBe(cloudStatus);
  await speak.write('user_id', 'ann');
  expect(hub.owner.user_id).toBe('ann');
});

test('system commands and files are taken step by step', async () => {
  const { phone, id, appliance: hub } = await openRadio();
  await link(phone, id);
  const speak = speakTo(phone, id, '3');
  await speak.listen('system_command_response');
  await speak.listen('ftp_command_response');
  await speak.command('system', 'set-epoch-time', { epochTime: Date.now() });
  await speak.command('system', 'set-language', { language: 'fr-CA' });
  expect(await speak.command('system', 'get-language')).toMatchObject({ data: { language: 'fr-CA' } });

  const sendFile = async (blocks: string[]) => {
    const codes = [await speak.command('ftp', 'file_write_start', { fileInfoBuffer: [4, 0, 0, 0] })];
    for (const dataBlock of blocks)
      codes.push(await speak.command('ftp', 'file_write_transfer', { dataBlock }));
    codes.push(await speak.command('ftp', 'file_write_end'));
    return codes.map(({ responseCode }) => responseCode);
  };
  expect(await sendFile(['0x0102', '0x0304'])).toEqual([0, 0, 0, 0]);
  expect(await sendFile(['0x0102'])).toEqual([0, 0, -5]);
  expect(await sendFile(['0x0102030405'])).toEqual([0, -6, -5]);

  hub.nextCommand = 'refused';
  expect(await speak.command('system', 'get-language')).toMatchObject({ responseCode: -1 });
});

test('the scale of a cooker tells each change while an app follows it, from where it was zeroed', async () => {
  const { phone, id, appliance: cooker, pass } = await openRadio<Cooker>(COOKER);
  await link(phone, id);
  const speak = speakTo(phone, id, '2');
  await speak.listen('weight');
  cooker.handle({ weight: 250 });
  pass(1);
  expect(speak.told('weight')).toEqual([]);
  pass(5, 1);
  await speak.write('quick_scale_update', 1);
  await speak.write('tare_scale', 1);
  cooker.handle({ weight: 300 });
  cooker.handle({ weight: 400 });
  await speak.write('quick_scale_update', 0);
  cooker.handle({ weight: 0 });
  expect(speak.told('weight')).toEqual(['250', '250', '0', '50', '150']);
});

test('no bent frame brings a hub down or changes what it cooks', async () => {
  const { phone, id, appliance: hub, pass } = await openRadio();
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  await link(phone, id);
  const speak = speakTo(phone, id, '3');
  await speak.listen('thermometer_command_response');
  await speak.command('thermometer', 'start-session', {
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
    // An unknown command or half a record; the system's commands that are whole are none of this.
    const payload = Array.from({ length: random(40) }, () => random(256));
    const frame = [random(200) + 30, 1, 2, 3, 4, payload.length - (round % 3 === 0 ? 1 : 0), 0, ...payload];
    await phone.write(speak.addressOf(updates[round % 3] ?? updates[0]), frame);
    const bent = [5 + random(18), 1, 2, 3, 4, payload.length, 0, ...payload];
    await phone.write(speak.addressOf('thermometer_command_request'), bent);
  }
  expect(hub.sessions[0]?.report()).toEqual(before);
  pass(10);
  const answer = await speak.command('thermometer', 'get-session-attributes', { session_id: 'steak' });
  expect(answer).toMatchObject({ data: [{ session_id: 'steak', target_temp: 135 }] });
});
