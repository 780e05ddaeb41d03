import { beforeEach, expect, test, vi } from 'vitest';
import { FAVORITES_LIMIT } from '../../../src/base/catalogue/cookerCodes.ts';
import { COOKER, DEHYDRATOR } from '../../services/appliances.ts';
import { openKitchen } from '../testKitchen.ts';
import type { Cooker } from './cooker.ts';

let kitchen: Awaited<ReturnType<typeof openKitchen<Cooker>>>;
let command = 100_000_000;

beforeEach(async () => {
  kitchen = await openKitchen<Cooker>(COOKER, [`${COOKER}/evt/device`]);
});

const reports = () => kitchen.heard('/evt/device');

/** Publishes a value as the app does, and gives the status with which the cooker reports the command. */
async function send(update: string, value: object, topic = `${COOKER}/cmd/${update}`) {
  command += 1;
  await kitchen.publish(topic, { ...value, command });
  return vi.waitUntil(() => reports().find(({ last_command }) => last_command?.id === command)?.last_command);
}

const risotto = {
  category: 2,
  session_id: 'rice',
  id: 'abcdefghij',
  name: 'Pressure',
  icon: 'ico_Pressure_01.png',
  cooking_method: 0,
  cooking_time: 600,
  delay_time: 0,
  keep_warm: 1,
  pres_level: 1,
  pres_release: 0,
};

/** Every state that the cooker has reported, each once in a row. */
const states = () =>
  reports()
    .map(({ state }) => state?.operating_state)
    .filter((state, index, all) => state !== undefined && state !== all[index - 1]);

test('a pressure cook waits for Start, builds pressure, cooks, releases and keeps warm', async () => {
  expect(await send('cook', risotto)).toMatchObject({ status: 0 });
  kitchen.pass(30);
  expect(kitchen.appliance.show()).toMatchObject({ state: 'pending', lid: 'locked' });
  kitchen.appliance.handle({ lid: 'on' });
  kitchen.appliance.handle({ press: 'start' });
  kitchen.pass(10);
  expect(reports().at(-1)).toMatchObject({
    state: { operating_state: 7, session_id: 'rice' },
    status: { lid_status: 1, operating_warning: 6 },
  });
  kitchen.appliance.handle({ lid: 'locked' });
  kitchen.appliance.handle({ press: 'start' });
  kitchen.pass(60);
  expect(reports().at(-1)?.state).toMatchObject({ operating_state: 3, session_id: 'rice' });

  while (kitchen.appliance.state === 'buildPressure') kitchen.pass(10);
  expect(kitchen.appliance.temperature).toBeGreaterThan(240);
  expect(() => kitchen.appliance.handle({ lid: 'off' })).toThrow('under pressure');
  kitchen.pass(700);
  expect(await send('set_operation', { action: 3 })).toMatchObject({ status: 0 });
  kitchen.pass(10);
  expect(states()).toEqual([0, 11, 7, 3, 4, 5, 6, 0]);
});

test('a cook can be stopped, changed and resumed, and the cooker says when a command makes no sense', async () => {
  expect(await send('set_operation', { action: 2 })).not.toMatchObject({ status: 0 });
  expect(await send('cook', { ...risotto, colour: 'red' })).not.toMatchObject({ status: 0 });
  await send('cook', { ...risotto, cooking_method: 3, keep_warm: 0 });
  kitchen.appliance.pressStart();
  kitchen.pass(100);
  await send('set_operation', { action: 2 });
  kitchen.pass(1000);
  expect(await send('set_cooking_params', { cooking_time: 300 })).toMatchObject({ status: 0 });
  await send('set_operation', { action: 1 });
  expect(reports().at(-1)?.state).toMatchObject({ operating_state: 4, state_remaining_time: 300 });
  kitchen.pass(300);
  expect(kitchen.appliance.state).toBe('done');
});

test('a recipe keeps its cooker from one step to the next, until somebody leaves the recipe at the pot', async () => {
  const { appliance, pass } = kitchen;
  const state = () => reports().at(-1)?.state;
  await send('set_setting', { gc_link: 1 });
  const sear = {
    category: 3,
    id: 'GC_7',
    session_id: 70,
    cooking_method: 1,
    cooking_time: 3600,
    temp_level: 2,
  };
  await send('cook', sear);
  appliance.handle({ press: 'start' });
  pass(100);
  expect(state()).toMatchObject({ operating_state: 4, gc_link: 1, session_id: 70 });
  await send('set_operation', { action: 3 });
  pass(10);
  expect(state()).toMatchObject({ operating_state: 0, gc_link: 1 });

  const pressure = { ...sear, cooking_method: 0, cooking_time: 600, estimated_build_pressure_time: 120 };
  expect(await send('cook', pressure)).toMatchObject({ status: 0 });
  appliance.handle({ press: 'start' });
  while (appliance.state === 'buildPressure') pass(10);
  appliance.handle({ press: 'leaveRecipe' });
  pass(150);
  expect(state()).toMatchObject({ operating_state: 4, gc_link: 0 });
  appliance.handle({ press: 'cancel' });
  pass(10);
  // A person who opens the pot now must know that it was still under pressure.
  expect(state()).toMatchObject({ operating_state: 0, state_progress_percent: expect.closeTo(25, -1) });
});

test('settings are taken by their names and kinds, and reported with those of a cook or without', async () => {
  const codeOf = async (settings: object) => (await send('set_setting', settings)).status;
  expect(await codeOf({ brightness: 40, sound_on: 0 })).toBe(0);
  expect(await codeOf({ volume: 40 })).not.toBe(0);
  expect(await codeOf({ brightness: 'dark' })).not.toBe(0);

  await send('cook', { ...risotto, cooking_method: 3 });
  expect(reports().at(-1)?.state).not.toHaveProperty('temp_level');
  kitchen.appliance.handle({ reports: 'all' });
  kitchen.pass(10);
  expect(reports().at(-1)?.state).toMatchObject({ keep_warm: 1, temp_level: 0 });
  kitchen.appliance.handle({ reports: 'withoutZeros', press: 'cancel' });
  kitchen.pass(10);
  expect(reports().at(-1)?.state).toEqual({});
});

test('the cooker answers with the groups that are asked for, also under its owner’s identity', async () => {
  await send('get_object', { object: ['favorites'] });
  expect(Object.keys(reports().at(-1) ?? {})).toEqual(['favorites', 'last_command', 'time_stamp']);
  const topic = `${COOKER}/cmd/get_object/${kitchen.phone.identityId}`;
  await send('get_object', { object: ['device_info', 'state'] }, topic);
  expect(reports().at(-1)).toMatchObject({ device_info: { model_number: 'TP21-6-WIFI' }, state: {} });
});

test('a cooker keeps so many favorites and no more', async () => {
  const save = (...ids: number[]) => send('set_favorite', { favorites: ids.map((id) => ({ id: `${id}` })) });
  expect(await save(...Array(FAVORITES_LIMIT).keys())).toMatchObject({ status: 0 });
  expect(await save(FAVORITES_LIMIT)).not.toMatchObject({ status: 0 });
  // A changed one takes no more room.
  expect(await save(0)).toMatchObject({ status: 0 });
  expect(kitchen.appliance.favorites).toHaveLength(FAVORITES_LIMIT);
});

test('a dehydrator is a cooker that only dries', async () => {
  const { appliance, pass } = await openKitchen<Cooker>(DEHYDRATOR, [`${DEHYDRATOR}/evt/device`]);
  expect(() => appliance.takeCook({ ...risotto })).toThrow();
  appliance.takeCook({ cooking_method: 4, cooking_time: 3600 });
  appliance.pressStart();
  pass(1800);
  expect(appliance.reportState()).toMatchObject({ operating_state: 4, state_remaining_time: 1800 });
});
