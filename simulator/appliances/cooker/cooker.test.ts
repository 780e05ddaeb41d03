/*
 * Drives a simulated cooker through the broker, as the app does, and at the appliance itself, as a
 * user in the kitchen does. Each test starts with a new kitchen that collects the cooker's
 * reports, and simulated time moves only when a test passes it. Most checks read the latest
 * report, or the status that `send` finds in the report answering its command.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FAVORITES_LIMIT } from '../../../src/base/catalogue/cookerCodes.ts';
import { COOKER, DEHYDRATOR } from '../../services/appliances.ts';
import { startTestKitchen } from '../testKitchen.ts';
import type { Cooker } from './cooker.ts';

let kitchen: Awaited<ReturnType<typeof startTestKitchen<Cooker>>>;
/**
 * The counter isn't reset between tests, so every command sent here has its own id and can't be
 * confused with an earlier one.
 */
let command = 100_000_000;

beforeEach(async () => {
  kitchen = await startTestKitchen<Cooker>(COOKER, [`${COOKER}/evt/device`]);
});

const reports = () => kitchen.getMessages('/evt/device');

/** Publishes a command like the app, and returns the result that the cooker reports. */
async function send(update: string, value: object, topic = `${COOKER}/cmd/${update}`) {
  command += 1;
  await kitchen.publish(topic, { ...value, command });
  // The cooker answers by including the command's id and status in a report, so the wait looks for
  // that id. Status 0 means success. A command that the cooker ignores never appears, and the wait
  // ends with a timeout.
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

/** All states that the cooker has reported, without repetitions. */
const states = () =>
  reports()
    .map(({ state }) => state?.operating_state)
    .filter((state, index, all) => state !== undefined && state !== all[index - 1]);

test('a pressure cook waits for Start, builds pressure, cooks, releases pressure and keeps warm', async () => {
  expect(await send('cook', risotto)).toMatchObject({ status: 0 });
  // Passing time alone must not start the cook: it stays pending until someone presses Start at
  // the cooker.
  kitchen.pass(30);
  expect(kitchen.appliance.show()).toMatchObject({ state: 'pending', lid: 'locked' });
  // With the lid on but not locked, Start leads to a stopped cook with a warning instead of
  // building pressure.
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

  // How long the pressure takes to build isn't fixed here, so the loop waits for the state to
  // change.
  while (kitchen.appliance.state === 'buildPressure') kitchen.pass(10);
  expect(kitchen.appliance.temperature).toBeGreaterThan(240);
  expect(() => kitchen.appliance.handle({ lid: 'off' })).toThrow('under pressure');
  // This covers the 600 seconds of cooking and leaves 100 for the states after it, before the cook
  // is ended.
  kitchen.pass(700);
  expect(await send('set_operation', { action: 3 })).toMatchObject({ status: 0 });
  kitchen.pass(10);
  expect(states()).toEqual([0, 11, 7, 3, 4, 5, 6, 0]);
});

test('a cook can be stopped, changed and resumed, and the cooker refuses wrong commands', async () => {
  // No cook has been sent yet, so this operation has to be refused.
  expect(await send('set_operation', { action: 2 })).not.toMatchObject({ status: 0 });
  expect(await send('cook', { ...risotto, colour: 'red' })).not.toMatchObject({ status: 0 });
  await send('cook', { ...risotto, cooking_method: 3, keep_warm: 0 });
  kitchen.appliance.pressStart();
  kitchen.pass(100);
  await send('set_operation', { action: 2 });
  // The pause is longer than the cook's 600 seconds, yet the cook must still be there to be
  // changed and resumed.
  kitchen.pass(1000);
  expect(await send('set_cooking_params', { cooking_time: 300 })).toMatchObject({ status: 0 });
  await send('set_operation', { action: 1 });
  expect(reports().at(-1)?.state).toMatchObject({ operating_state: 4, state_remaining_time: 300 });
  // Exactly the changed time passes. The cook was sent with `keep_warm: 0`, so it ends as done
  // instead of keeping the food warm.
  kitchen.pass(300);
  expect(kitchen.appliance.state).toBe('done');
});

test('a recipe keeps its cooker between steps, until the user leaves the recipe at the cooker', async () => {
  const { appliance, pass } = kitchen;
  const state = () => reports().at(-1)?.state;
  // This links the cooker to a recipe. The link has to survive the end of the first step below,
  // and is only given up by `leaveRecipe`.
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
  // Leaving the recipe removes the link but doesn't stop the cook. 150 of its 600 seconds are 25
  // percent, which is the progress expected after cancelling, within 5 either way.
  pass(150);
  expect(state()).toMatchObject({ operating_state: 4, gc_link: 0 });
  appliance.handle({ press: 'cancel' });
  pass(10);
  // After the cook was cancelled, the reported progress must still show that the cooker was under pressure, in case the
  // user opens it now.
  expect(state()).toMatchObject({ operating_state: 0, state_progress_percent: expect.closeTo(25, -1) });
});

test('settings are checked by name and type, and reported with or without those of a cook', async () => {
  const codeOf = async (settings: object) => (await send('set_setting', settings)).status;
  // A flag may be sent as 0. The two calls after this one fail for different reasons: an unknown
  // name, and text where a number is needed.
  expect(await codeOf({ brightness: 40, sound_on: 0 })).toBe(0);
  expect(await codeOf({ volume: 40 })).not.toBe(0);
  expect(await codeOf({ brightness: 'dark' })).not.toBe(0);

  await send('cook', { ...risotto, cooking_method: 3 });
  expect(reports().at(-1)?.state).not.toHaveProperty('temp_level');
  // The cook has no `temp_level`, so it is missing from the report above and appears as 0 once
  // everything is reported.
  kitchen.appliance.handle({ reports: 'all' });
  kitchen.pass(10);
  expect(reports().at(-1)?.state).toMatchObject({ keep_warm: 1, temp_level: 0 });
  kitchen.appliance.handle({ reports: 'withoutZeros', press: 'cancel' });
  kitchen.pass(10);
  // The cancelled cook leaves the cooker in standby, whose `operating_state` is 0. With zeros left
  // out, nothing remains to report.
  expect(reports().at(-1)?.state).toEqual({});
});

test('the cooker answers with the requested groups, also on a topic with its owner’s identity', async () => {
  await send('get_object', { object: ['favorites'] });
  // The requested group replaces the usual state and status. The command's result and the time are
  // added to each report.
  expect(Object.keys(reports().at(-1) ?? {})).toEqual(['favorites', 'last_command', 'time_stamp']);
  // The last level of the topic is the sender's identity, which has to match the owner's if the
  // cooker knows it.
  const topic = `${COOKER}/cmd/get_object/${kitchen.phone.identityId}`;
  await send('get_object', { object: ['device_info', 'state'] }, topic);
  expect(reports().at(-1)).toMatchObject({ device_info: { model_number: 'TP21-6-WIFI' }, state: {} });
});

test('a cooker refuses favorites above its limit', async () => {
  const save = (...ids: number[]) => send('set_favorite', { favorites: ids.map((id) => ({ id: `${id}` })) });
  // The ids from 0 up to one below the limit fill the list exactly, so the next new id is one too
  // many.
  expect(await save(...Array(FAVORITES_LIMIT).keys())).toMatchObject({ status: 0 });
  expect(await save(FAVORITES_LIMIT)).not.toMatchObject({ status: 0 });
  // Replace a favorite, which must work even if the cooker has no room for another.
  expect(await save(0)).toMatchObject({ status: 0 });
  expect(kitchen.appliance.favorites).toHaveLength(FAVORITES_LIMIT);
});

test('a dehydrator is a cooker that only dries', async () => {
  const { appliance, pass } = await startTestKitchen<Cooker>(DEHYDRATOR, [`${DEHYDRATOR}/evt/device`]);
  // The risotto is a pressure cook, which a dehydrator has to refuse. Drying for 1800 of 3600
  // seconds then leaves 1800.
  expect(() => appliance.takeCook({ ...risotto })).toThrow();
  appliance.takeCook({ cooking_method: 4, cooking_time: 3600 });
  appliance.pressStart();
  pass(1800);
  expect(appliance.reportState()).toMatchObject({ operating_state: 4, state_remaining_time: 1800 });
});
