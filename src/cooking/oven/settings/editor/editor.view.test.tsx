/*
 * Runs the settings editor in a browser with a small parent component that keeps the cook, as a
 * real screen would. `open` renders it with a test store and a stage for dialogs, and records each
 * change that the editor passes up. The tests then press buttons by their accessible names and
 * compare the recorded changes with the expected ones. Dialogs, toasts and the temperature unit
 * live outside the rendered tree, so they are reset after each test.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { getDefaultCookSettings } from '../cookDefaults';
import type { ChosenCookSettings, CookSettingsChange, OvenCookProbe } from '../types';
import { applyChange } from '../useToafCookSettings';
import { ToafCookSettings } from './ToafCookSettings';

const { Bake, AirFry, Broil } = CookingMethod;

/**
 * What a test sets about a cook. Everything that it leaves out is filled in by
 * `getDefaultCookSettings`.
 */
interface Start extends Omit<ChosenCookSettings, 'cooking_methods'> {
  methods: ChosenCookSettings['cooking_methods'];
  hasProbe?: boolean;
  isRunning?: boolean;
  activeCookingTime?: number;
}

function Owner({
  methods,
  hasProbe = false,
  onChange,
  isRunning,
  activeCookingTime,
  ...rest
}: Start & { onChange: (change: CookSettingsChange) => void }) {
  // Starts with the first function. Pressing the text below moves it to 1, which stands for the
  // end of the first function during a cook.
  const [activeCookIndex, setActiveCookIndex] = useState(0);
  // Passed as a function so that the defaults are worked out only for the first render. Later
  // renders keep the changed settings.
  const [cookSettings, setCookSettings] = useState(() =>
    getDefaultCookSettings({ cookSettings: { cooking_methods: methods, ...rest }, tempUnit: 0 }),
  );
  // Records the message and then applies it, so the editor renders the result of its own change.
  // The updater form lets several changes in a row build on each other.
  const change = (message: CookSettingsChange) => {
    onChange(message);
    setCookSettings((last) => applyChange(last, message));
  };
  return (
    <>
      {isRunning && <Text onPress={() => setActiveCookIndex(1)}>The first is over</Text>}
      <ToafCookSettings
        {...{ cookSettings, hasProbe, isRunning, activeCookingTime }}
        dualCookProps={{ activeCookIndex }}
        onSettingsChange={change}
      />
    </>
  );
}

/** Opens the editor. The returned `changes` lists what it has passed to its parent component. */
function open(start: Start, state?: NonNullable<Parameters<typeof startTestStore>[0]>['state']) {
  const onChange = vi.fn<(change: CookSettingsChange) => void>();
  const app = startTestStore({ state });
  renderView(
    <DialogStage store={app.store}>
      <View style={{ flex: 1 }}>
        <Owner {...start} onChange={onChange} />
      </View>
    </DialogStage>,
  );
  // A function, so that each call reads the changes made up to that moment. `vi.waitFor` relies on
  // this when it repeats a check.
  return { ...app, changes: () => onChange.mock.calls.map(([change]) => change) };
}
// The unit is a global setting, so without the reset the Celsius test would change the labels that
// later tests look for, such as 'Target Temp 140°F'.
afterEach(() => {
  dialogs.hideAll();
  vi.restoreAllMocks();
  temperatureUnitSetting.setAppValue('fahrenheit');
});

/**
 * Takes the last match, because a dialog's button comes after those of the page. It waits until
 * the button is visible and then clicks the DOM element directly, without simulating a pointer.
 */
const press = async (name: string) => {
  const button = page.getByRole('button', { name }).last();
  await expect.element(button).toBeVisible();
  (button.element() as HTMLElement).click();
};

/**
 * Has a transition temperature from the start, so linking a probe has nothing to fill in.
 */
const heatTwo = [{ cooking_method: Bake, transition_temp: 120 }, { cooking_method: AirFry }];

test.each<[string, Start, press: string, CookSettingsChange]>([
  [
    'a temperature level changes at once',
    { methods: [{ cooking_method: Broil }] },
    'Temp High',
    { updates: { temp_level: 0 }, actionIndex: 0 },
  ],
  [
    'the fan speed starts over after the highest one',
    { methods: [{ cooking_method: Bake, fan_speed: 3 }, { cooking_method: AirFry }] },
    'High Fan',
    { updates: { fan_speed: 0 }, actionIndex: 0 },
  ],
  [
    'the second function no longer starts automatically',
    { methods: heatTwo },
    'On Autostart',
    { updates: { auto_start: false }, actionIndex: 1 },
  ],
  [
    'food can be kept warm after a cook with a set time',
    { methods: heatTwo },
    'Off Keep Warm',
    { updates: { keep_warm: true } },
  ],
])('changing a setting: %s', async (_, start, name, expected) => {
  // Uses the first match, unlike `press`: in the fan speed case both cards are labelled 'High
  // Fan', and only the first function's speed can be changed. Keeping warm concerns the whole
  // cook, so its change has no `actionIndex`.
  const { changes } = open(start);
  await expect.element(page.getByRole('button', { name }).first()).toBeVisible();
  (page.getByRole('button', { name }).first().element() as HTMLElement).click();
  await vi.waitFor(() => expect(changes()).toEqual([expected]));
});

// 400°F is 204.4°C and shown as 204. One key press moves the wheel to 206°C, which is 402.8°F, so
// 403 is sent.
test('users of Celsius choose in Celsius, and the oven receives Fahrenheit', async () => {
  temperatureUnitSetting.setAppValue('celsius');
  const { changes } = open({ methods: [{ cooking_method: AirFry, target_cavity_temp: 400 }] });
  await press('Temp 204°C');
  const wheel = page.getByRole('slider', { name: '°C' });
  await expect.element(wheel).toBeVisible();
  (wheel.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(wheel).toHaveAttribute('aria-valuetext', '206');
  await press('Set');
  await vi.waitFor(() =>
    expect(changes()).toEqual([{ updates: { target_cavity_temp: 403 }, actionIndex: 0 }]),
  );
});

test("linking a probe sets the first cooking function's transition temperature below the target, but only before a cook", async () => {
  const methods = [{ cooking_method: Bake }, { cooking_method: AirFry }];
  const { changes } = open({ methods, hasProbe: true });
  await vi.waitFor(() => expect(changes()).toEqual([{ updates: { transition_temp: 125 }, actionIndex: 0 }]));
  // Neither start may cause a change: the first already has a transition temperature of 120, and
  // the second is a running cook. Waiting for the probe's row makes sure that the editor has
  // rendered before the empty list is checked.
  for (const start of [{ methods: heatTwo }, { methods, isRunning: true }]) {
    const { changes: none } = open({ ...start, hasProbe: true });
    await expect.element(page.getByText('Advanced Probe Settings').last()).toBeVisible();
    expect(none()).toEqual([]);
  }
});

test("the removal temperature can't be above the target", async () => {
  const { changes } = open({
    methods: [{ cooking_method: Bake }],
    hasProbe: true,
    probe: { target_temp: 140, remove_temp: 150 },
  });
  // The removal temperature drops from 150 to the target of 140. The target is sent along although
  // it is unchanged.
  const aligned = { updates: { probe: { remove_temp: 140, target_temp: 140 } } };
  await vi.waitFor(() => expect(changes()).toEqual([aligned]));
});

const bakeByProbe = [{ cooking_method: Bake }];
const bakeThenFry = [{ cooking_method: Bake, transition_temp: 134 }, { cooking_method: AirFry }];
// The pair holds the target and the removal temperature before the key press. Before a cook,
// 140/140 becomes 141/141, but 140/135 sends just the target. During a cook both move by one
// degree, so 135 becomes 136. In the last case 135 would become 134, which is the transition
// temperature of the first function, so it stays at 135.
test.each<[string, Pick<Start, 'methods' | 'isRunning'>, [number, number], key: string, OvenCookProbe]>([
  [
    'follows a new target',
    { methods: bakeByProbe },
    [140, 140],
    'Up',
    { target_temp: 141, remove_temp: 141 },
  ],
  ['stays where the user has set it', { methods: bakeByProbe }, [140, 135], 'Up', { target_temp: 141 }],
  [
    'changes by the same amount while the food is cooking',
    { methods: bakeByProbe, isRunning: true },
    [140, 135],
    'Up',
    { target_temp: 141, remove_temp: 136 },
  ],
  [
    'stays high enough for the second function',
    { methods: bakeThenFry, isRunning: true },
    [140, 135],
    'Down',
    { target_temp: 139, remove_temp: 135 },
  ],
])('the removal temperature %s', async (_, start, temperatures, key, expected) => {
  const [target_temp, remove_temp] = temperatures;
  const { changes } = open({ ...start, hasProbe: true, probe: { target_temp, remove_temp } });
  await press('Target Temp 140°F');
  const wheel = page.getByRole('slider', { name: '°F' });
  await expect.element(wheel).toBeVisible();
  (wheel.element() as HTMLElement).focus();
  await userEvent.keyboard(`{Arrow${key}}`);
  // Waits until the wheel has taken the new value, as pressing Set earlier could confirm the old
  // one.
  await expect.element(wheel).toHaveAttribute('aria-valuetext', String(expected.target_temp));
  await press('Set');
  await vi.waitFor(() => expect(changes()).toEqual([{ updates: { probe: expected } }]));
});

// 650 seconds are 10 minutes and 50 seconds, shown as 11 minutes. Confirming the picker without a
// change must not send the rounded 660 seconds.
test("an unchanged time isn't sent", async () => {
  const { changes } = open({ methods: [{ cooking_method: Bake }], isRunning: true, activeCookingTime: 650 });
  await press('Time 11m');
  await press('Set');
  // The empty list of changes means something only after the dialog has closed, so this has to
  // come first.
  await expect.poll(dialogs.getListed).toEqual([]);
  expect(changes()).toEqual([]);
});

test('keeping food warm after a cook with a probe shows a warning, which can be turned off', async () => {
  const { changes, getState } = open({ methods: [{ cooking_method: Bake }], hasProbe: true });
  await press('Off Keep Warm');
  await expect.element(page.getByText(/would likely overcook the food/)).toBeVisible();
  await page.getByRole('checkbox').click();
  await press('Cancel');
  // The checkbox counts even though the dialog is cancelled: the choice is stored, but keep warm
  // stays off. The second press then changes the setting without a warning.
  await vi.waitFor(() => expect(getState().CookControl.dontShowKeepWarmWarning).toBe(true));
  expect(changes()).toEqual([]);
  await press('Off Keep Warm');
  await vi.waitFor(() => expect(changes()).toEqual([{ updates: { keep_warm: true } }]));
});

test("a fan speed that the cooking function determines can't be changed, and the app explains it", async () => {
  // The spy still calls the real function, and `restoreAllMocks` removes it after the test.
  const showToast = vi.spyOn(toasts, 'show');
  const { changes } = open({ methods: [{ cooking_method: AirFry }] });
  await press('High Fan');
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledTimes(1));
  expect(showToast.mock.calls[0]?.[0]).toMatchObject({
    text1: 'The fan speed cannot be edited for this function.',
    visibilityTime: 3000,
  });
  expect(changes()).toEqual([]);
});

// The 20 seconds left of the first function are shown as 1m. The second function isn't running, so
// its own 600 seconds give 10m.
test('the time of the running cooking function is its remaining time, and at least a minute', async () => {
  const methods = [{ cooking_method: Bake }, { cooking_method: AirFry, cooking_time: 600 }];
  open({ methods, isRunning: true, activeCookingTime: 20 });
  for (const name of ['Time 1m', 'Time 10m']) {
    await expect.element(page.getByRole('button', { name, exact: true })).toBeVisible();
  }
});

test("the names of a cook's cooking functions are headings below the page's title", async () => {
  open({ methods: [{ cooking_method: Bake }, { cooking_method: AirFry }] });
  // A function, so that `expect.poll` reads the headings anew on each try.
  const names = () =>
    page
      .getByRole('heading', { level: 2 })
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(names).toEqual(['Bake', 'Air Fry']);
});

// The columns are the card whose time picker is opened and the number of dialogs that remain once
// the first function is over.
test.each([
  ['first function closes when that function is over', 0, 0],
  ['second function stays open when the first one is over', 1, 1],
])('the open time picker of the %s', async (_, index, left) => {
  open({ methods: [{ cooking_method: Bake }, { cooking_method: AirFry }], isRunning: true });
  const time = page.getByRole('button', { name: /^Time/ }).nth(index);
  await expect.element(time).toBeVisible();
  (time.element() as HTMLElement).click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  // Lets the opening dialog come to rest before the function ends. The second wait does the same
  // for closing, so the final count isn't taken halfway.
  await awaitStillPage();
  expect(dialogs.getListed()).toHaveLength(1);
  (page.getByText('The first is over').element() as HTMLElement).click();
  await awaitStillPage();
  expect(dialogs.getListed()).toHaveLength(left);
});
