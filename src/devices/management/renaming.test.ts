/*
 * Renames one cooker twice in a simulated home and checks that the app, the cooker and the cloud
 * end up with the same name. The first rename to "Stew" sets the value that a failed second rename
 * must return to. The second, to "Soup", meets a slow network, a refusal or silence.
 */
import { expect, test, vi } from 'vitest';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { toasts } from '@/ui/design/toast/toasts';
import { findAppliance } from '../../../simulator/services/appliances';

// Vitest hoists these mocks above the imports, so the simulation already loads with the in-process
// replacements.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([
  ['answers after 6 s', 'Soup', undefined],
  ['refused', 'Stew', 'errors:command.failed'],
  ['ignored', 'Stew', 'errors:requestTimedOut'],
] as const)('renaming a cooker that %s results in the name "%s"', async (answer, name, reason) => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  const deviceId = cooker.id;
  const getName = () => home.getState().Device.uniqueDevices[deviceId]?.device?.device_name;
  const show = vi.spyOn(toasts, 'show');
  await home.pass(5);
  home.dispatch(deviceActionCreators.setDeviceName({ deviceId, name: 'Stew' }));
  await home.pass(5);
  if (answer === 'answers after 6 s') home.cloud.networkDelay.range = { fromMs: 6000, toMs: 6000 };
  else cooker.nextCommand = answer;
  home.dispatch(deviceActionCreators.setDeviceName({ deviceId, name: 'Soup' }));
  // Read right after the dispatch, so "Soup" must appear before any answer. The loop then records
  // changes only: a refusal gives Soup, Stew, while a 6 s answer leaves just Soup, without
  // flickering back.
  const shown: unknown[] = [getName()];
  for (let second = 0; second < 45; second += 1) {
    await home.pass(1);
    if (getName() !== shown.at(-1)) shown.push(getName());
  }
  expect(shown).toEqual(reason ? ['Soup', name] : ['Soup']);
  expect([cooker.name, findAppliance(home.cloud, deviceId).name]).toEqual([name, name]);
  const expectedToasts = reason ? [[{ text1: 'Failed to update', text2: i18n.t(reason) }]] : [];
  expect(show.mock.calls).toMatchObject(expectedToasts);
});
