import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod, FanSpeed } from '@/base/catalogue/ovenCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { Errors } from '@/base/errors';
import type { OvenCookPayload } from '@/cooking/oven/settings/types';
import { goBack } from '@/navigation/navigationService';
import { storage } from '@/platform/keyValue';
import { setStorageItem } from '@/state/access/storage';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { nextFrame } from '@/testing/waitUntil';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { getToafResults } from '../presetResults';
import type { ToafResultsProps } from './ToafResults';
import { ToafResultsView } from './ToafResultsView';
import { ovenState, salmon, toast } from './testing';

const shown: Pick<ToafResultsProps, 'probeAddress' | 'changedSettings'> & { preset: CalculatorAppTree } = {
  preset: salmon,
};
const category = { node_id: 'food', path: 'root|food', name: 'Food', section_key: 'category' };

const Results = () => (
  <ToafResultsView
    deviceId="oven"
    probeAddress={shown.probeAddress}
    changedSettings={shown.changedSettings}
    selectedNodes={[category]}
    resultNode={shown.preset}
  />
);
replaceScreens({ AccountInformation: Results });

beforeEach(() => storage.remove('dontShow.accessoryTipsDrawer'));

async function openPreset(
  preset: CalculatorAppTree,
  probeAddress?: string,
  changedSettings?: ToafResultsProps['changedSettings'],
) {
  Object.assign(shown, { preset, probeAddress, changedSettings });
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'AccountInformation' }],
    state: ovenState,
  });
  return {
    ...app,
    getStarts: () =>
      app.actions
        .filter(deviceActionCreators.startCook.match)
        .map(({ payload }) => ({ ...payload, data: payload.data as unknown as OvenCookPayload })),
    /** Reports a cook on the oven. It may have been started on this phone or elsewhere. */
    cook: (sessionId: string, state: string = ApplianceSessionState.PREHEAT) =>
      app.dispatch(
        processActionCreators.startProcessSuccess({
          sessionId,
          processObj: { deviceId: 'oven', applianceSession: { state } },
        }),
      ),
    endCook: (sessionId: string) => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId })),
  };
}

const button = (name: string | RegExp) => page.getByRole('button', { name });

test('without a probe, both functions of a preset end after their times', async () => {
  const { getStarts } = await openPreset(salmon);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const { data, historyData } = getStarts()[0] ?? {};
  expect(data).toMatchObject({ type: 'PRESET', path: 'root|Salmon|results', name: 'Salmon', rest_time: 120 });
  expect(data?.cooking_methods.map((method) => [method.cooking_time, method.transition_temp])).toEqual([
    [660, undefined],
    [180, undefined],
  ]);
  expect(data).not.toHaveProperty('probe');
  expect(historyData).toEqual({
    preset: {
      path: 'root|Salmon|results',
      food_path: 'root|food',
      version: '3',
      calculator_type: 'ASO',
    },
  });
});

test.each([
  ['time', salmon, { cooking_method: CookingMethod.Roast, cooking_time: 720 }],
  ['shade', toast, { cooking_method: CookingMethod.Toast, shade_level: 0, is_frozen: true }],
] as const)('a preset that is cooked again keeps the %s that the user has set', async (_, preset, method) => {
  const { getStarts } = await openPreset(preset, undefined, { cooking_methods: [method] });
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const { data } = getStarts()[0] ?? {};
  expect(data).toMatchObject({ type: 'PRESET', path: preset.path });
  expect(data?.cooking_methods[0]).toMatchObject(method);
});

test('a preset that was opened for a probe has no cooking times', async () => {
  const { getStarts } = await openPreset(salmon, 'p1');
  await expect.element(page.getByText('145°F')).toBeVisible();
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const data = getStarts()[0]?.data;
  expect(data?.cooking_methods.map((method) => [method.cooking_time, method.transition_temp])).toEqual([
    [undefined, 130],
    [undefined, undefined],
  ]);
  expect(data?.probe).toMatchObject({ probe_address: 'p1', target_temp: 145, estimated_cooking_time: 840 });
});

test('a preset without target temperatures cooks by time, even if it was opened for a probe', async () => {
  const { temp_based: _, ...cook_settings } = getToafResults(salmon).cook_settings;
  const { getStarts } = await openPreset(
    { ...salmon, data: { results: { ...salmon.data?.results, cook_settings } } },
    'p1',
  );
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  expect(getStarts()[0]?.data.cooking_methods).toMatchObject([{ cooking_time: 660 }, { cooking_time: 180 }]);
  await expect.element(button(/^Roast.*11m/)).toBeVisible();
  await expect.element(page.getByText('Push the probe')).not.toBeInTheDocument();
});

test.each([
  ['with Frozen selected', 'ArrowLeft', { shade_level: 0, is_frozen: true }],
  ['without Frozen if the shade doesn’t offer it', 'ArrowRight', { shade_level: 2, is_frozen: false }],
])('toast starts with the chosen shade, %s', async (_, key, method) => {
  const { getStarts } = await openPreset(toast);
  const frozen = page.getByRole('checkbox', { name: 'Frozen' });
  await frozen.click();
  const slider = page.getByRole('slider', { name: 'Shade' }).element() as HTMLElement;
  slider.focus();
  slider.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  await expect.poll(() => frozen.element().ariaChecked).toBe(String(method.is_frozen));
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  expect(getStarts()[0]?.data.cooking_methods).toMatchObject([method]);
});

test.each([
  ['a preset', salmon, 'switch', /^Keep Warm/],
  ['toast', toast, 'checkbox', /^Frozen/],
] as const)('%s can’t be changed while it starts', async (_, preset, role, name) => {
  const { getStarts } = await openPreset(preset);
  const choice = page.getByRole(role, { name });
  const isPressable = () => {
    const { left, top, width, height } = choice.element().getBoundingClientRect();
    return choice.element().contains(document.elementFromPoint(left + width / 2, top + height / 2));
  };
  await expect.poll(isPressable).toBe(true);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  await expect.poll(isPressable).toBe(false);
});

test('only a preset that was started here is stored as recent, and opens its cook', async () => {
  const { cook, endCook, getState, getScreen, getRootScreens, getStarts } = await openPreset(toast);
  cook('finished', ApplianceSessionState.DONE);
  await expect.element(button('Start')).toBeVisible();
  expect(getState().CookControl.recentToastPresets).toEqual({});

  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  expect(getScreen()).toBe('AccountInformation');
  endCook('finished');
  await nextFrame();
  cook('own');
  await expect.poll(getRootScreens).toEqual(['Main']);
  expect(getState().CookControl).toMatchObject({
    recentPresets: { oven: ['root|food'] },
    recentToastPresets: { oven: ['root|Sourdough|results'] },
  });
});

test('a preset that the oven starts late doesn’t close the page that a notification has opened', async () => {
  const { cook, getRootScreens, getStarts, getState } = await openPreset(toast);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  navigateToTarget({ name: 'Help' });
  await expect.poll(getRootScreens).toHaveLength(3);
  cook('own');
  await expect.poll(() => getState().CookControl.recentPresets).toEqual({ oven: ['root|food'] });
  expect(getRootScreens()).toEqual(['Main', 'AccountInformation', 'Help']);
  goBack();
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test.each([
  ['opens its cook if only the oven’s response was lost', Errors.RequestTimedOut(), 'Main'],
  [
    'stays open if the oven has refused it because of another cook',
    Errors.ConnectionFailed(),
    'AccountInformation',
  ],
])('a preset %s', async (_, { promiseError: error }, screen) => {
  const { cook, dispatch, getRootScreens, getStarts } = await openPreset(toast);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const requestId = commandResponseKey(String(getStarts()[0]?.requestId), 'oven');
  dispatch(
    commandCenterActionCreators.addDeviceCommandResponse({ requestId, status: { loading: false, error } }),
  );
  await nextFrame();
  cook('next');
  await nextFrame();
  await expect.poll(() => getRootScreens().at(-1)).toBe(screen);
});

test('a preset that was cancelled on the oven isn’t stored as recent by the next cook', async () => {
  const { cook, endCook, getState, getScreen, getStarts } = await openPreset(toast);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  cook('own', ApplianceSessionState.ATTENDED_BLOCK);
  await nextFrame();
  endCook('own');
  await nextFrame();
  cook('other');
  await nextFrame();
  expect(getState().CookControl.recentToastPresets).toEqual({});
  expect(getScreen()).toBe('AccountInformation');
});

test.each([
  { type: 'safety_alert', isOff: false, isRead: true },
  { type: 'safety_alert', isOff: true, isRead: true },
  { type: 'tip', isOff: false, isRead: true },
  { type: 'tip', isOff: true, isRead: false },
] as const)('a $type is shown before the cook: $isRead (tips switched off: $isOff)', async (scene) => {
  if (scene.isOff) setStorageItem('dontShow.accessoryTipsDrawer', true);
  const reminder = { type: scene.type, description: 'Mind the fat.' };
  const { getStarts } = await openPreset({
    ...salmon,
    data: { results: { ...salmon.data?.results, reminder } },
  });
  // Tips close automatically. Stop their timer, since a press on a busy machine could come too late.
  const releaseTimers = holdTimers(5000);
  await button('Start').click();
  if (scene.isRead) {
    await expect.element(page.getByText('Mind the fat.')).toBeVisible();
    expect(getStarts()).toEqual([]);
    await page.getByRole('dialog').getByRole('button').last().click();
  }
  await expect.poll(getStarts).toHaveLength(1);
  releaseTimers();
});

test('choosing a probe adds its steps, and all steps are unchecked', async () => {
  const { getState } = await openPreset(salmon, 'later');
  const step = (text: string, checked?: boolean) =>
    page.getByRole('checkbox', { name: new RegExp(text), checked });
  await step('Brush').click();
  await expect.element(step('Brush', true)).toBeVisible();
  await expect.element(step('Push the probe')).not.toBeInTheDocument();
  expect(getState().Device.accessories.probes).not.toHaveProperty('later');
  await button('Select a probe').click();
  await page.getByRole('dialog').getByText('Probe 1').click();
  await expect.element(step('Push the probe', false)).toBeVisible();
  await expect.element(step('Brush', false)).toBeVisible();
});

test('changes from the editor are shown in the preset and used for its start', async () => {
  const { dispatch, getScreen, getStarts } = await openPreset(salmon, 'p1');
  const inDialog = (name: string) => page.getByRole('dialog').getByRole('button', { name });
  await button(/^Roast/).click();
  await inDialog('Continue').click();
  await expect.element(button('Save Changes')).toBeDisabled();
  await button(/Fan/).first().click();
  await expect.element(button('Save Changes')).toBeEnabled();
  await button('Cancel').click();
  await expect.poll(getScreen).toBe('AccountInformation');

  await button(/^Roast/).click();
  await expect.element(button('Save Changes')).toBeDisabled();
  await button(/Fan/).first().click();
  await button(/Probe 1/)
    .last()
    .click();
  await inDialog('Remove Probe').click();
  await inDialog('Back').click();
  await button('Save Changes').click();
  await expect.poll(getScreen).toBe('AccountInformation');
  await expect.element(button('Select a probe')).toBeVisible();
  // The removed probe isn't selected again when it sends a reading.
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'p1', probe: { internal_temp: 71 } }));
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const data = getStarts()[0]?.data;
  expect(data?.cooking_methods).toMatchObject([{ fan_speed: FanSpeed.Med, cooking_time: 660 }, {}]);
  expect(data).not.toHaveProperty('probe');
});
