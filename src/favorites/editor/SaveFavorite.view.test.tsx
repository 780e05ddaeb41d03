/*
 * Drives the favourite editor in a browser page and checks it through what the user sees and
 * through the actions that reach the store. A test renders the app with a stack of routes, and
 * with state where it needs devices, then presses controls by their accessible names. Results of
 * requests are not awaited from a service: the test dispatches the success or failure action
 * itself, so it decides the order of events. The recorded actions then show what was sent, and the
 * current screen shows where the user ended up.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { hubState } from '@/cooking/presets/testing';
import { goBack, navigate } from '@/navigation/navigationService';
import { calculatorActionCreators as calculator } from '@/state/calculator/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import { processActionCreators as process } from '@/state/process/actions';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { getFavoriteSummary } from './editorTexts';

// Renders nothing in place of this screen, as the test with one probe only needs to see that
// navigation reached it.
replaceScreens({ ThermometerActiveCook: () => null });

/**
 * The saved state that edits are compared with. Heat level and keep warm start at 0, so choosing
 * "On" or "High" counts as a change, and the time of 14,400 seconds is four hours.
 */
const stew = { name: 'Stew', cooking_method: 3, cooking_time: 14_400, temp_level: 0, keep_warm: 0 };
const params = {
  navTitle: 'Cook Control',
  data: stew,
  calculationId: 'stew',
  modelNumber: 'TP21-6-WIFI',
  variant: 'favorite',
};
const open = () => renderApp({ routes: [{ name: 'Main' }, { name: 'SaveFavorite', params }] });
/**
 * Without `exact`, a name also matches as part of a longer one, and the locator could find several
 * buttons.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const chooseOption = (setting: string, to: string) =>
  page.getByRole('radiogroup', { name: setting }).getByRole('radio', { name: to }).click();

/**
 * The body expected from the first save: keep warm is 1, but the heat level is still 0 because it
 * is changed only after the button was pressed.
 */
const changed = { name: 'Stew', model_number: 'TP21-6-WIFI', data: { ...stew, keep_warm: 1 } };

// The last column tells whether keep warm = 1 has become the saved state. If so, putting the heat
// level back to "Low" leaves no difference and the button is disabled. After a failure, keep warm
// still differs from the saved 0, so the button stays enabled.
test.each([
  [
    'is being saved',
    actions.updateFavoriteCalculationSuccess({
      index: 0,
      data: { ...changed, favorite_calculation_id: 'stew' },
    }),
    true,
  ],
  ['fails to save', actions.updateFavoriteCalculationFailed('No room'), false],
])('a change made while an earlier change %s can still be saved', async (_, outcome, isSaved) => {
  const app = await open();
  await expect.element(button('Save Changes')).toBeDisabled();
  await chooseOption('Keep Warm', 'On');
  await button('Save Changes').click();
  await chooseOption('Heat Level', 'High');
  const [sent] = app.actions.filter(actions.updateFavoriteCalculation.match);
  expect(sent?.payload.favoriteCalculationBody).toEqual(changed);

  // The outcome arrives after the second change, so it must not overwrite the heat level that the
  // user has chosen meanwhile.
  app.dispatch(outcome);
  await expect.element(button('Save Changes')).toBeEnabled();
  await chooseOption('Heat Level', 'Low');
  if (isSaved) await expect.element(button('Save Changes')).toBeDisabled();
  else await expect.element(button('Save Changes')).toBeEnabled();
});

test('opening another favourite starts a new editor; leaving with changes asks first', async () => {
  const app = await open();
  const headings = page.getByRole('heading').elements();
  expect(headings.map(({ textContent }) => textContent)).toEqual(['Cook Control']);
  await chooseOption('Keep Warm', 'On');
  // Goes to the same screen with another favourite while the first has an unsaved change. The
  // disabled button below shows that keep warm = 1 was not carried over to the soup.
  navigate('SaveFavorite', { ...params, calculationId: 'soup', data: { ...stew, name: 'Soup' } });
  await expect.element(page.getByText('Soup')).toBeVisible();
  await expect.element(button('Save Changes')).toBeDisabled();

  await chooseOption('Keep Warm', 'On');
  await page.getByRole('button', { name: /back/i }).click();
  await button("Don't Save").click();
  await expect.poll(app.getScreen).toBe('Main');
  // Leaving with "Don't Save" must not send the change on the way out.
  expect(app.actions.filter(actions.updateFavoriteCalculation.match)).toEqual([]);
});

test('unsaved changes are kept when a notification opens another page', async () => {
  const app = await open();
  await chooseOption('Keep Warm', 'On');
  // The target lies inside Main, which is already at the bottom of the stack. The page has to open
  // on top of the editor: going back to the existing Main would remove the editor and its unsaved
  // change.
  navigateToTarget({ name: 'Main', params: { screen: 'CookControl', params: { screen: 'OvenControl' } } });
  await expect.poll(app.getRootScreens).toEqual(['Main', 'SaveFavorite', 'OvenControl']);
  goBack();
  await expect.poll(app.getScreen).toBe('SaveFavorite');
  await expect.element(button('Save Changes')).toBeEnabled();
});

test('the error of a failed deletion is shown on the screen until the next action', async () => {
  const app = await open();
  await button('More').click();
  await button('Delete').click();
  // The first press chooses deletion and this one confirms it. `last()` picks the later match, as
  // both buttons can be on the page.
  await button('Delete').last().click();
  await vi.waitFor(() => expect(app.actions.some(actions.deleteFavoriteCalculation.match)).toBe(true));
  app.dispatch(actions.deleteFavoriteCalculationFailed('Not today'));
  // Wait until no dialog is left, so that the text found next is on the screen itself.
  await expect.poll(() => page.getByRole('dialog').elements()).toEqual([]);
  await expect.element(page.getByText('Not today')).toBeVisible();

  await chooseOption('Keep Warm', 'On');
  await button('Save Changes').click();
  // Read at once, without polling: the old error has to be gone as soon as the save has been
  // pressed.
  expect(page.getByText('Not today').elements()).toEqual([]);
  expect(app.getScreen()).toBe('SaveFavorite');
});

test.each([
  ['one probe', ['p1'], 'ThermometerActiveCook'],
  ['two probes', ['p1', 'p2'], 'Main'],
])('a cook with %s opens even if the hub’s response to the start was lost', async (_, probes, screen) => {
  const app = await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'SaveFavorite', params: { ...params, modelNumber: 'TV12-1-HUB', data: { target_temp: 135 } } },
    ],
    state: hubState,
  });
  await page.getByRole('button', { name: /^Select/ }).click();
  // `keys()` gives indexes from 0, while the labels count from 1, so two probes select "Probe 1"
  // and "Probe 2".
  for (const number of probes.keys()) {
    await page.getByRole('checkbox', { name: new RegExp(`Probe ${number + 1}`) }).click();
  }
  await button('Next').click();
  // A function, so that polling reads the actions afresh. It gives an empty list until the cook
  // has been requested.
  const sent = () =>
    app.actions.find(calculator.calculatorSetThermometers.match)?.payload.selectedDevices ?? [];
  await expect.poll(sent).toMatchObject(probes.map((subDeviceId) => ({ deviceId: 'hub', subDeviceId })));
  app.dispatch(calculator.calculatorSet());
  await expect.element(page.getByRole('button', { name: /^Starting/ })).toBeVisible();
  // The request is reported as failed although the hub did start the cook. The start reports
  // dispatched below are the only sign of that.
  app.dispatch(calculator.calculatorSetFailed({ code: 'request-failed', message: 'Nobody answers' }));
  const failure = page.getByText('Nobody answers');
  await expect.element(failure).toBeVisible();
  // The reports reuse the session ids of the request, which is what ties them to this cook. With
  // two probes, the error must already be gone after the first report.
  for (const { sessionId = '', subDeviceId: probe_address } of sent()) {
    app.dispatch(process.startProcessSuccess({ sessionId, processObj: { deviceId: 'hub', probe_address } }));
    await expect.element(failure).not.toBeInTheDocument();
  }
  await expect.poll(app.getScreen).toBe(screen);
  // The reported failure must not lead to ending a cook that is in fact running.
  expect(app.actions.filter(process.endCook.match)).toEqual([]);
});

test('with two cookers of the same name, the button names the one that would cook', async () => {
  const cooker = { category_id: '2', device: { model_number: 'TP21-6-WIFI', device_name: 'Torvel Cooker' } };
  // Both have the same model and name, but only the second is connected by Wi-Fi, so it is the one
  // that can cook. Its position gives the "#2" in the button's text.
  const uniqueDevices = {
    busy: cooker,
    free: { ...cooker, device_id: 'free', is_wifi_connected: 1 as const },
  };
  await renderApp({
    routes: [{ name: 'Main' }, { name: 'SaveFavorite', params }],
    state: { Device: { uniqueDevices }, Wifi: { clientStatus: 'connected' } },
  });
  await expect.element(page.getByRole('button', { name: /Run on Torvel Cooker #2/i })).toBeVisible();
});

test('a favourite for the oven is cooked in the chosen oven', async () => {
  const device = { device_id: 'oven', is_wifi_connected: 1 as const, device: { model_number: 'TV11' } };
  // Stands in for the dialog that lists appliances: it chooses the oven as soon as it is asked to
  // open. The second argument of `show` holds the dialog's props.
  vi.spyOn(modalPortal, 'show').mockImplementation((_, ...[props]) => {
    (props as { onDeviceSelected(device: object): void }).onDeviceSelected(device);
    return { modalID: '1', promise: Promise.resolve({}) } as never;
  });
  // Registered as a hook, so the real dialog comes back even if an expectation below fails.
  onTestFinished(() => void vi.restoreAllMocks());
  const cooking_methods = [{ cooking_method: 'METHOD_BAKE', cooking_time: 600, target_cavity_temp: 350 }];
  // There is no description to show, so the summary is made from the cooking methods.
  expect(getFavoriteSummary({ data: { cooking_methods }, modelNumber: 'TV11', tempUnit: undefined })).toBe(
    'Bake',
  );
  const pie = { ...params, modelNumber: 'TV11', data: { name: 'Pie', category: 2, cooking_methods } };
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SaveFavorite', params: pie }],
    state: { Device: { uniqueDevices: { oven: device } } },
  });
  await page.getByRole('button', { name: /^Select/ }).click();
  const start = () => app.actions.find(deviceActionCreators.startCookPromise.match)?.payload;
  await expect
    .poll(start)
    .toMatchObject({ deviceId: 'oven', data: { type: 'MANUAL', name: 'Pie', cooking_methods } });
});

// The last column is how many times the target temperature appears.
test.each([
  ['with', 'old', 1],
  ['without', undefined, 0],
])(
  'an oven’s favourite %s a probe shows a target temperature only if there is a probe',
  async (_, probe_address, count) => {
    // The target is 165 in both cases and only the address differs, so a temperature alone must
    // not count as a probe.
    const probe = { target_temp: 165, remove_temp: 160, probe_address };
    const cooking_methods = [{ cooking_method: 'METHOD_ROAST', target_cavity_temp: 350 }];
    const data = { name: 'Chicken', category: 2, cooking_methods, probe };
    await renderApp({
      routes: [{ name: 'Main' }, { name: 'SaveFavorite', params: { ...params, modelNumber: 'TV11', data } }],
    });
    // Wait for the favourite first. The counts below are read once, and a count of 0 would also be
    // met by a page that is still empty.
    await expect.element(page.getByText('Chicken')).toBeVisible();
    expect(page.getByText('165°F').elements()).toHaveLength(count);
    expect(page.getByText('Edit', { exact: true }).elements()).toHaveLength(1);
  },
);
