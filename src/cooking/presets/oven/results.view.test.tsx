import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { screenTable } from '@/app/navigation/screenTable';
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
import { nextFrame } from '@/testing/waitUntil';
import { lead } from '@/ui/shared/lead';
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
Object.assign(screenTable, { AccountInformation: Results });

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
    /** The oven says that it cooks, be it by this phone's word or another's. */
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

test('two functions end by their times, or by the probe', async () => {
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
] as const)('a preset that is cooked again keeps the %s that somebody has set', async (_, preset, method) => {
  const { getStarts } = await openPreset(preset, undefined, { cooking_methods: [method] });
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const { data } = getStarts()[0] ?? {};
  expect(data).toMatchObject({ type: 'PRESET', path: preset.path });
  expect(data?.cooking_methods[0]).toMatchObject(method);
});

test('with the probe that it was opened for, a preset has no times', async () => {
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

test('a preset that only knows times keeps to them, whatever probe it was opened for', async () => {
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
  ['as frozen', 'ArrowLeft', { shade_level: 0, is_frozen: true }],
  [
    'without the choice of frozen at a shade that has none',
    'ArrowRight',
    { shade_level: 2, is_frozen: false },
  ],
])('toast starts in the shade that was chosen, %s', async (_, key, method) => {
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
] as const)('%s stays as it was sent while it starts', async (_, preset, role, name) => {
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

test('only a preset that was started here is remembered, and leads on to its cook', async () => {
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

test('a preset that the oven begins later leads nobody away from the page of a notification', async () => {
  const { cook, getRootScreens, getStarts, getState } = await openPreset(toast);
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  lead({ name: 'Help' });
  await expect.poll(getRootScreens).toHaveLength(3);
  cook('own');
  await expect.poll(() => getState().CookControl.recentPresets).toEqual({ oven: ['root|food'] });
  expect(getRootScreens()).toEqual(['Main', 'AccountInformation', 'Help']);
  goBack();
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test.each([
  ['leads on to its cook when only the answer got lost', Errors.RequestTimedOut(), 'Main'],
  ['stays when the oven has refused it for another cook', Errors.ConnectionFailed(), 'AccountInformation'],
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

test('a preset that was cancelled at the oven isn’t remembered by the next cook there', async () => {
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
] as const)('a $type is read before the cook: $isRead, tips switched off: $isOff', async (scene) => {
  if (scene.isOff) setStorageItem('dontShow.accessoryTipsDrawer', true);
  const reminder = { type: scene.type, description: 'Mind the fat.' };
  const { getStarts } = await openPreset({
    ...salmon,
    data: { results: { ...salmon.data?.results, reminder } },
  });
  // A tip closes by itself, which a busy machine's press would come too late for.
  const goOn = holdTimers(5000);
  await button('Start').click();
  if (scene.isRead) {
    await expect.element(page.getByText('Mind the fat.')).toBeVisible();
    expect(getStarts()).toEqual([]);
    await page.getByRole('dialog').getByRole('button').last().click();
  }
  await expect.poll(getStarts).toHaveLength(1);
  goOn();
});

test('the steps of a probe come with it, and all are to be ticked off anew', async () => {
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

test('what is changed in the editor is shown on the way back, and started', async () => {
  const { getScreen, getStarts } = await openPreset(salmon, 'p1');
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
  await button('Start').click();
  await expect.poll(getStarts).toHaveLength(1);
  const data = getStarts()[0]?.data;
  expect(data?.cooking_methods).toMatchObject([{ fan_speed: FanSpeed.Med, cooking_time: 660 }, {}]);
  expect(data).not.toHaveProperty('probe');
});
