/*
 * Tests the cooking method, pressure release, temperature and time dialogs in a real browser page.
 * `openKitchen` starts a store with one cooker and returns functions to read its state and to
 * imitate its reports. The tests open dialogs through `modalPortal`, operate them by their
 * accessible roles, and then check the store, the callback or the list of open dialogs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE, PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookerState } from '@/state/device/types';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// The open dialogs and the temperature unit live outside the store that each test creates, so they
// would otherwise carry over to the next test. One test switches the unit to Celsius.
afterEach(() => {
  dialogs.hideAll();
  temperatureUnitSetting.setAppValue('fahrenheit');
});

/**
 * The cooker's state at the start of a test. 5400 seconds appear on the wheel as 1 hour 30
 * minutes. `pres_level` and `state_remaining_time` are there to show that a change of method
 * leaves them alone.
 */
const roast = {
  cooking_method: COOKING_METHOD.SLOW_COOK,
  cooking_time: 5400,
  target_temp: 135,
  pres_level: 1,
  state_remaining_time: 600,
};

/**
 * Sous vide is supported only if the compatibility list has an entry for the cooker's model. The
 * app and the cooker both have version 2.0.0, above the entry's minimum of 1, so the presence of
 * the entry alone decides.
 */
function openKitchen({ hasSousVide = false } = {}) {
  const feature = {
    name: 'sous_vide',
    model_number: 'TP21-6-WIFI',
    min_app_version: '1',
    min_fw_version: '1',
  };
  const app = startTestStore({
    state: {
      App: { deviceInfo: { APP_VERSION: '2.0.0' } },
      Device: {
        featureCompatibilitiesState: { data: hasSousVide ? [feature] : [] },
        uniqueDevices: {
          cooker: {
            device_id: 'cooker',
            device: { model_number: 'TP21-6-WIFI', manifest_version: '2.0.0' },
            state: roast,
          },
        },
      },
    },
  });
  renderView(<DialogStage store={app.store} />);
  return {
    // Reads the store again on each call, so it can be passed to `expect.poll`.
    getCook: () => app.getState().Device.uniqueDevices.cooker?.state,
    // Stands for a report from the cooker. The reported fields are merged into the state, so a
    // report of only the remaining time leaves the session as it is.
    report: (state: CookerState) =>
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state } })),
  };
}

const dialog = page.getByRole('dialog');
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const card = (name: string) => page.getByRole('radio', { name, exact: true });
const wheel = (name: string) => page.getByRole('slider', { name }).element() as HTMLElement;
/**
 * Returns the texts that the wheels announce. They are strings, hence expectations such as `['1',
 * '30']`.
 */
const read = (...names: string[]) => names.map((name) => wheel(name).getAttribute('aria-valuetext'));
/**
 * Waits until the wheel's text differs from before, because the wheel may still be moving after
 * the key press. Use it only for a key that changes the value: a wheel already at its end would
 * make the wait time out.
 */
async function turnWheel(name: string, key: string) {
  wheel(name).focus();
  const before = read(name);
  await userEvent.keyboard(`{${key}}`);
  await expect.poll(() => read(name)).not.toEqual(before);
}

// The full list is compared, so the order of the cards counts too: Sous Vide belongs between
// Ferment and Sanitize.
test.each([
  [false, ['Pressure', 'Sear/Sauté', 'Slow Cook', 'Steam', 'Keep Warm', 'Ferment', 'Sanitize']],
  [true, ['Pressure', 'Sear/Sauté', 'Slow Cook', 'Steam', 'Keep Warm', 'Ferment', 'Sous Vide', 'Sanitize']],
])('a cooker offers the methods that it supports; sous vide: %s', async (hasSousVide, names) => {
  openKitchen({ hasSousVide });
  modalPortal.show('CookingMethodModal', { deviceId: 'cooker' });
  await expect.element(card('Slow Cook')).toBeChecked();
  const cards = page.getByRole('radio').elements();
  expect(cards.map((element) => element.textContent)).toEqual(names);
});

test('selecting another method sets its defaults and keeps all other fields', async () => {
  const { getCook } = openKitchen();
  modalPortal.show('CookingMethodModal', { deviceId: 'cooker' });
  await card('Ferment').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Ferment's 8 hours and 108 °F replace the 5400 seconds and 135 °F, while the last two fields
  // still have the values from `roast`.
  expect(getCook()).toMatchObject({
    cooking_method: COOKING_METHOD.FERMENT,
    cooking_time: 8 * 3600,
    target_temp: 108,
    delay_time: 0,
    pres_level: 1,
    state_remaining_time: 600,
  });
  modalPortal.show('CookingMethodModal', { deviceId: 'cooker' });
  await card('Sear/Sauté').click();
  await expect.poll(getCook).toMatchObject({ cooking_method: 1, temp_level: 1, keep_warm: 0 });
  // Sear/Sauté has no target temperature, so Ferment's 108 °F must be gone. `toMatchObject` above
  // checks only the fields it names, hence the separate check.
  expect(getCook()?.target_temp).toBeUndefined();
});

test('selecting the current method keeps its settings', async () => {
  const { getCook } = openKitchen();
  modalPortal.show('CookingMethodModal', { deviceId: 'cooker' });
  await card('Slow Cook').click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Compares the whole state: writing Slow Cook's defaults again would add or change fields, for
  // example the user's cooking time.
  expect(getCook()).toEqual(roast);
});

test('the chosen pressure release is still returned when its dialog is already closing', async () => {
  openKitchen();
  // The phase is checked inside the callback, since only its value at that moment matters.
  // Afterwards the dialog may have left the list.
  const onSuccess = vi.fn(() => expect(dialogs.getListed()[0]?.phase).toBe('leaving'));
  modalPortal.show('PressureReleaseModal', { initialPressureRelease: PRESSURE_RELEASE.QUICK, onSuccess });
  await expect.element(card('Quick')).toBeChecked();
  await card('Natural').click();
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith(PRESSURE_RELEASE.NATURAL);
});

const cooker = { deviceId: 'cooker' };
// Times go in as seconds and come out as minutes: 5400 gives 1:30 and 90. The favourite has
// neither a device nor a time, so its 0 is raised to the method's minimum of 30. A given
// `initialTime` wins over the cook's own time.
test.each([
  ['the cook’s time', { ...cooker, variant: 'cookingTime' }, ['1', '30'], 'Set', 90],
  ['a given time', { ...cooker, variant: 'cookingTime', initialTime: 7200 }, ['2', '0'], 'Set', 120],
  [
    'the shortest time of a favourite’s cooking method',
    { variant: 'cookingTime', cookingMethod: 3 },
    ['0', '30'],
    'Set',
    30,
  ],
  ['no delay', { ...cooker, variant: 'delayTime' }, ['0', '0'], 'Set', 0],
  ['a rest time', { variant: 'restTime', initialTime: 300 }, ['0', '5'], 'Save', 5],
] as const)(
  'the time picker returns its initial value if nothing is changed: %s',
  async (_, question, shown, button, minutes) => {
    openKitchen();
    const onSet = vi.fn();
    modalPortal.show('TimePickerModal', { ...question, onSet });
    await expect.element(dialog).toBeVisible();
    await expect.poll(() => read('hours', 'minutes')).toEqual(shown);
    await press(button);
    expect(onSet).toHaveBeenCalledExactlyOnceWith(minutes);
    await expect.element(dialog).not.toBeInTheDocument();
  },
);

// The limit passed to the wheel is 24 * 60 = 1440 minutes, but its last position is 23:59, which
// is 1439 minutes.
test('the longest delay is 23:59, and cancelling sets nothing', async () => {
  openKitchen();
  const onSet = vi.fn();
  modalPortal.show('TimePickerModal', { ...cooker, variant: 'delayTime', onSet });
  await expect.element(dialog).toBeVisible();
  await turnWheel('hours', 'End');
  await turnWheel('minutes', 'End');
  await expect.poll(() => read('hours', 'minutes')).toEqual(['23', '59']);
  await press('Cancel');
  await expect.element(dialog).not.toBeInTheDocument();
  expect(onSet).not.toHaveBeenCalled();
});

// The value must not pass through whole degrees Celsius: 135 °F is 57.2 °C, and a rounded 57 °C
// would come back as 134.6 °F.
test.each([
  ['unchanged', [], 135],
  ['raised to the food’s target', ['End'], 140],
])(
  'the removal temperature is shown in Celsius and returned in Fahrenheit: %s',
  async (_, keys, fahrenheit) => {
    openKitchen();
    temperatureUnitSetting.setAppValue('celsius');
    const onSet = vi.fn();
    // `maxTemperature` replaces the upper limit of the range, so the End key stops at 140.
    modalPortal.show('TempPickerModal', {
      modelNumber: 'TV12-1-HUB',
      initialTemperature: 135,
      maxTemperature: 140,
      cookingMethod: COOKING_METHOD.FERMENT,
      onSet,
    });
    await expect.element(dialog).toBeVisible();
    for (const key of keys) await turnWheel('°C', key);
    await press('Set');
    expect(onSet).toHaveBeenCalledExactlyOnceWith(fahrenheit);
  },
);

/**
 * Running cooks are told apart by `session_id`. In the last row below only the id changes, which
 * must be enough to close the dialogs.
 */
const idle = { operating_state: OPERATING_STATE.STANDBY, session_id: 0 };
const stew = { operating_state: OPERATING_STATE.COOKING, session_id: 'stew' };
test.each([
  ['begins', idle, stew],
  ['ends', stew, idle],
  ['is replaced', stew, { ...stew, session_id: 'soup' }],
])(
  'the open dialogs of a cooker close when its cook %s because of another phone',
  async (_, before, after) => {
    const { report } = openKitchen();
    // The first report must arrive before the dialogs open, because each dialog remembers the cook
    // that it finds at that moment and compares later ones with it.
    report(before);
    const onSet = vi.fn();
    modalPortal.show('CookingMethodModal', cooker);
    modalPortal.show('PressureReleaseModal', { ...cooker, onSuccess: onSet });
    modalPortal.show('TempPickerModal', { ...cooker, onSet });
    modalPortal.show('TimePickerModal', { ...cooker, variant: 'cookingTime', onSet });
    // Includes hidden dialogs, so that those lying beneath the top one are counted as well.
    const openDialogs = page.getByRole('dialog', { includeHidden: true });
    await expect.poll(() => openDialogs.elements()).toHaveLength(4);
    // The same cook continues, so the dialogs stay open.
    report({ state_remaining_time: 300 });
    // A dialog that closes by mistake needs some time to disappear, so the count means something
    // only after the page has come to rest.
    await awaitStillPage();
    expect(dialogs.getListed()).toHaveLength(4);
    report(after);
    await expect.poll(() => dialogs.getListed()).toHaveLength(0);
  },
);

const { DELAY_START, BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM } = OPERATING_STATE;
// The session stays the same in each row, so only the change of phase can close the picker.
// Building pressure ends the delay, while releasing pressure and keeping warm come too late for a
// new time.
test.each([
  ['a delay', 'delay', DELAY_START, BUILD_PRESSURE],
  ['a time', 'time', BUILD_PRESSURE, RELEASE_PRESSURE],
  ['a time', 'time', COOKING, KEEP_WARM],
  ['a temperature', 'temperature', COOKING, KEEP_WARM],
])(
  'the picker for %s closes when the cook has passed the phase to which it applies',
  async (_, kind, before, after) => {
    const { report } = openKitchen();
    const cook = { ...stew, operating_state: before };
    report(cook);
    const onSet = vi.fn();
    if (kind === 'temperature') modalPortal.show('TempPickerModal', { ...cooker, onSet });
    else
      modalPortal.show('TimePickerModal', {
        ...cooker,
        variant: kind === 'delay' ? 'delayTime' : 'cookingTime',
        onSet,
      });
    await expect.element(dialog).toBeVisible();
    await awaitStillPage();
    expect(dialogs.getListed()).toHaveLength(1);
    report({ ...cook, operating_state: after });
    await expect.poll(() => dialogs.getListed()).toHaveLength(0);
  },
);

// The counterpart to the test above: the phase changes from delay to cooking within one session,
// and the cooking time can still be set.
test('the time picker stays open when the cooking time begins', async () => {
  const { report } = openKitchen();
  report({ ...stew, operating_state: DELAY_START });
  modalPortal.show('TimePickerModal', { ...cooker, variant: 'cookingTime', onSet: vi.fn() });
  await expect.element(dialog).toBeVisible();
  report({ operating_state: COOKING });
  await awaitStillPage();
  expect(dialogs.getListed()).toHaveLength(1);
});
