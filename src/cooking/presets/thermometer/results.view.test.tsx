/*
 * Tests the results page inside the real app navigation, from editing the foods to starting them
 * on a simulated hub. The page for choosing presets is replaced by a component that shows the
 * results for given foods and records each change in `picked`. The tests operate the page through
 * its buttons and dialogs, then compare the recorded foods, the starts that the hub received and
 * the app's state. As `picked` is shared by the whole module, openResults has to fill it before
 * the app is rendered.
 */
import { useState } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setupCookRoutes } from '@/app/navigation/setupCook/setupCookTable';
import { simulateHubStarts } from '@/cooking/thermometer/testing';
import { storage } from '@/platform/keyValue';
import { setStorageItem } from '@/state/access/storage';
import { renderApp } from '@/testing/renderApp';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { hubState, steakNodes } from '../testing';
import { ThermometerResultsView } from './ThermometerResultsView';

// Import the screens here, so that the time for this doesn't count towards the tests' timeouts.
await Promise.all([import('@/app/navigation/setupCook/SetupCookModalStack'), import('../screen/Presets')]);

// Both values are set anew, so that what one test stores can't change which screens or dialogs the
// next one meets.
beforeEach(() => {
  storage.remove('hubProximityNotification.shouldShow');
  setStorageItem('dontShow.thermometerPresetsEditWarning', true);
});

const { hub } = hubState.Device.uniqueDevices;
const { probes } = hubState.Device.accessories;
type ProbeAddress = keyof typeof probes;

/**
 * Without a doneness, the food has the settings of Medium but no doneness node, as if none had
 * been chosen.
 */
const steak = (address: ProbeAddress, doneness?: 'Rare' | 'Medium'): MultiPresetResult => ({
  probe: probes[address],
  resultNode: steakNodes[`root|beef|steak|${doneness ?? 'Medium'}|results`],
  ...(doneness && { donenessNode: steakNodes[`root|beef|steak|${doneness}`] }),
});

const ignore = () => undefined;

/** The choices that the presets screen would store. */
const picked = { foods: [] as readonly MultiPresetResult[], howMany: 1 };

/**
 * Keeps the foods twice: in React state, so that the page renders again, and in `picked`, where
 * the tests can read them.
 */
function Results() {
  const [multiPresetResults, setFoods] = useState(picked.foods);
  const show = (foods: readonly MultiPresetResult[]) => {
    picked.foods = foods;
    setFoods(foods);
  };
  return (
    <ThermometerResultsView
      deviceId="hub"
      nodes={steakNodes}
      multiPresetResults={multiPresetResults}
      selectedNodes={[]}
      presetsSelectionActions={{
        setMultiPresetResults: show,
        // Builds on `picked` and not on the rendered state. Several updates in a row, as when a
        // change applies to all foods, would otherwise each start from the same old list and
        // overwrite one another.
        updateMultiPresetResult: (index, changes) =>
          show(picked.foods.map((food, at) => (at === index ? { ...food, ...changes } : food))),
        setHowMany: (howMany) => {
          picked.howMany = howMany;
        },
        addMultiPresetResult: ignore,
        assignAllPresetResults: ignore,
        handleSelectSearchResults: ignore,
        handleSelectPreset: ignore,
        handleSelectNode: ignore,
        handleUnselectNode: ignore,
      }}
    />
  );
}
// Must happen before the app is rendered, so that the modal's Presets route opens this component.
Object.assign(setupCookRoutes.find(({ name }) => name === 'Presets') ?? {}, { component: Results });

/**
 * `silent` lists the probes whose starts get no answer. The simulation receives the array itself,
 * so a test can change it later.
 */
async function openResults(foods: MultiPresetResult[], silent: string[] = []) {
  Object.assign(picked, { foods, howMany: foods.length });
  const { started, orders, answerStarts } = simulateHubStarts(silent);
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'SetupCookModal', params: { screen: 'Presets' } }],
    families: [answerStarts],
    state: { Device: { ...hubState.Device, uniqueDevices: { hub: { ...hub, is_wifi_connected: 1 } } } },
  });
  // Reads the foods at the time of the call, which lets the tests poll it until an edit has
  // arrived. Each food becomes a row of target, removal temperature and resting time.
  const getSettings = () =>
    picked.foods.map(({ resultNode }) => {
      const { target_temp, remove_temp, rest_time } = getThermometerResults(resultNode).cook_settings;
      return [target_temp, remove_temp, rest_time];
    });
  return { ...app, started, orders, getSettings };
}

const button = (name: string | RegExp) => page.getByRole('button', { name });
const dialogButton = (name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name });
/**
 * Three backspaces clear a value of up to three digits. The checkbox has to be ticked before
 * saving, since saving closes the edit.
 */
async function type(digits: string, isForAll = false) {
  await expect.element(dialogButton('Save')).toBeVisible();
  await userEvent.keyboard(`{Backspace}{Backspace}{Backspace}${digits}`);
  if (isForAll) await page.getByRole('checkbox', { name: 'Apply Changes To All Cooks' }).click();
  await dialogButton('Save').click();
}
const getProbes = (started: readonly object[]) =>
  started.map((data) => ('probe_address' in data ? data.probe_address : undefined));

test('if one of three foods fails to start, it stays in the list and can be retried', async () => {
  const silent = ['p2'];
  const { started, getScreen, getState } = await openResults(
    [steak('p1', 'Rare'), steak('p2', 'Medium'), steak('p3', 'Medium')],
    silent,
  );
  await button('Start All Sessions').click();
  await expect.element(page.getByText('1 Probe Failed To Start')).toBeVisible();
  await expect.element(button('Continue Without Probe')).toBeVisible();
  await expect.element(page.getByText('Probe 2')).toBeVisible();
  // The foods on probes 1 and 3 have started, so they leave the list and only the failed one
  // remains.
  expect(page.getByText(/^Probe [13]$/).elements()).toEqual([]);
  expect(Object.keys(getState().Process.uniqueProcessesInstructions)).toEqual(['p1', 'p3']);
  expect(picked.howMany).toBe(1);

  // Empties the same array that the simulation holds, so the hub answers for p2 from now on.
  silent.length = 0;
  await button('Retry Failed Probe').click();
  await expect.poll(getScreen).toBe('HubProximityNotification');
  // All starts are recorded, including the one without an answer. The retry sends p2 again and
  // leaves the running cooks alone.
  expect(getProbes(started)).toEqual(['p1', 'p2', 'p3', 'p2']);
});

test.each([
  ['on the same probe', false],
  ['on another probe instead', true],
])('a food without a response to its start may already be cooking, and is retried %s', async (_, isOther) => {
  // The hub receives this start but stays silent, so the app can't know whether the cook is
  // running.
  const { orders } = await openResults([steak('p1', 'Rare')], ['p1']);
  await button(/^Start/).click();
  await expect.element(button('Retry')).toBeEnabled();
  await button(/^Probe 1/).click();
  if (isOther) await page.getByRole('dialog').getByText('Probe 2').click();
  await dialogButton('Select Probe').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await button('Retry').click();
  await expect.poll(() => orders).toHaveLength(2);
  const [first, second] = orders;
  // On the same probe, the retry repeats the session id, so it refers to the same cook. On another
  // probe, it gets a new id and names the first session as the one it replaces.
  expect(second?.sessionId === first?.sessionId).toBe(!isOther);
  expect(second?.insteadOf).toEqual(isOther ? [first?.sessionId] : []);
});

test('settings can’t be changed while the hub starts the cook', async () => {
  await openResults([steak('p1', 'Rare')], ['p1']);
  const doneness = button(/^Rare/);
  await expect.element(doneness).toBeVisible();
  // Looks up the topmost element just inside the card's corner. If something covers the card, or
  // it ignores the pointer, another element is found. This doesn't press anything, so the check
  // can be repeated.
  const isPressable = () => {
    const card = doneness.element();
    const { left, top } = card.getBoundingClientRect();
    return card.contains(document.elementFromPoint(left + 5, top + 5));
  };
  expect(isPressable()).toBe(true);
  // Check this immediately, before the hub can respond.
  (button(/^Start/).element() as HTMLElement).click();
  // Lets only pending microtasks run. The card has to be locked by then, without waiting for a
  // timer or an answer from the hub.
  await Promise.resolve();
  expect(isPressable()).toBe(false);
  // The probe is silent, so the start fails. The settings must then be open to changes again.
  await expect.element(button('Retry')).toBeEnabled();
  expect(isPressable()).toBe(true);
});

test('an offline probe doesn’t prevent the others from starting', async () => {
  // p4 is the offline probe. It blocks the button that starts all foods, and the other button
  // leaves it out.
  const { started } = await openResults([steak('p1', 'Rare'), steak('p4', 'Rare'), steak('p3', 'Rare')]);
  await expect.element(button('Reconnect Probe to Start')).toBeDisabled();
  await button('Start Connected Probes Only').click();
  await expect.poll(() => getProbes(started)).toEqual(['p1', 'p3']);
});

test('a new target temperature for all foods also changes the removal temperature', async () => {
  const { getSettings, started } = await openResults([steak('p1'), steak('p2')]);
  await button(/^Remove Temp/)
    .first()
    .click();
  // Changes the first food only. The second has no removal temperature of its own and must not get
  // one.
  await type('140');
  await expect.poll(getSettings).toEqual([
    [145, 140, 300],
    [145, undefined, 300],
  ]);
  await button(/^Target/)
    .first()
    .click();
  // Applies to both foods. The first one's removal temperature of 140 would now lie above the
  // target, so it comes down to 130. The second one's stays unset.
  await type('130', true);
  await expect.poll(getSettings).toEqual([
    [130, 130, 300],
    [130, undefined, 300],
  ]);
  // Remove the resting time of the first food only.
  await button(/^Resting Timer/)
    .first()
    .click();
  // Clearing stores 0 and not undefined, which marks the resting time as switched off.
  await dialogButton('Clear').click();
  await dialogButton('Save').click();
  await expect.poll(getSettings).toEqual([
    [130, 130, 0],
    [130, undefined, 300],
  ]);
  await button('Start All Sessions').click();
  await expect.poll(() => started).toHaveLength(2);
  // The first food has no timer rule, because rules with a timer of 0 are left out. The second
  // food's alert uses its target of 130 in place of the missing removal temperature.
  expect(started).toMatchObject([
    { cooking_state_notifications: [{ condition: { internal_temp: { gte: 130 } } }] },
    { cooking_state_notifications: [{ condition: { internal_temp: { gte: 130 } } }, { timer: 300 }] },
  ]);
});

test('a doneness can be changed for all foods that share it, and a food can be removed', async () => {
  const { getSettings } = await openResults([steak('p1', 'Medium'), steak('p2', 'Medium')]);
  // Opens the second food, so the change to the first one can only come from the checkbox.
  await button(/^Medium/)
    .last()
    .click();
  await page.getByRole('dialog').getByText('Rare').click();
  // Waits until the dialog has taken over the new doneness before it is saved.
  await expect.element(page.getByRole('slider')).toHaveAttribute('aria-valuetext', 'Rare');
  await page.getByRole('checkbox').click();
  await dialogButton('Save Changes').click();
  await expect.poll(() => getSettings().map(([target]) => target)).toEqual([125, 125]);

  await button(/^Rare/).first().click();
  await dialogButton('Remove Session').click();
  await button('Remove').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Wraps the addresses in the shape of a started cook so that getProbes can read them. The first
  // food was removed, so p2 is left.
  expect(getProbes(picked.foods.map(({ probe }) => ({ probe_address: probe?.address })))).toEqual(['p2']);
  expect(picked.howMany).toBe(1);
  await expect.element(button('Start (Est. Time 20m)')).toBeEnabled();
});

test('the row for ambient alerts shows their temperatures, and has them in its spoken name', async () => {
  await openResults([{ ...steak('p1'), additionalSettings: { ambientAlerts: { above: 450, below: 300 } } }]);
  // The lower limit is spoken first, although `above` comes first in the settings.
  await expect.element(page.getByRole('button', { name: /^Ambient.* 300° 450°$/ })).toBeInTheDocument();
});
