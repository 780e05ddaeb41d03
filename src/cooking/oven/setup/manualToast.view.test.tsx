/*
 * Tests choosing toast in the whole app with a small calculator tree of three kinds: bread, bagels
 * and waffles. The tree goes into the initial state, so the screens find their presets without
 * loading them. A choice is judged by the path and the settings in the `startCook` actions. Recent
 * toast is simulated by dispatching the action that records it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ovenState, toast } from '@/cooking/presets/oven/testing';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { actions as cookControlActions } from '@/state/cookControl/slice';
import { deviceActionCreators } from '@/state/device/actions';
import { renderApp } from '@/testing/renderApp';

const ROOT = 'root|toast';
/**
 * `pathOf('Waffles')` is `root|toast|waffles`, the node of the kind. Its preset is one level
 * below, at `root|toast|waffles|results`.
 */
const pathOf = (name: string) => `${ROOT}|${name.toLowerCase()}`;

/** The kinds of toast, each with its preset. */
const options = ['Bread', 'Bagel', 'Waffles'].flatMap((name): CalculatorAppTree[] => {
  const path = `${pathOf(name)}|results`;
  return [
    { node_id: name, path: pathOf(name), name, children: [path] },
    { ...toast, node_id: path, path, data: { results: { ...toast.data?.results, name } } },
  ];
});
/**
 * `children` contains paths and not `node_id`s, because nodes are looked up by path.
 */
const tree: CalculatorAppTree[] = [
  { node_id: 'root', path: 'root', name: 'root', children: [ROOT] },
  { node_id: 'toast', path: ROOT, name: 'Toast', children: ['Bread', 'Bagel', 'Waffles'].map(pathOf) },
  ...options,
];

const button = (name: string) => page.getByRole('button', { name, exact: true });
const getChips = () =>
  page
    .getByRole('radio')
    .elements()
    .map(({ textContent }) => textContent);

async function openToast() {
  // The state stores nodes by path, under the category of the oven's model: the 4 in
  // `calculatorNodesByPath` has to match the model's `category_id`.
  const nodes = Object.fromEntries(tree.map((node) => [node.path, node]));
  const app = await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'SetupCookModal', params: { screen: 'OvenManualToast', params: { deviceId: 'oven' } } },
    ],
    state: {
      ...ovenState,
      Device: { ...ovenState.Device, models: { TV11: { model_number: 'TV11', category_id: '4' } } as never },
      Calculator: { calculatorNodesByPath: { 4: nodes } },
    },
  });
  // The Start button shows that the preset has been found and rendered, so the tests can press at
  // once.
  await expect.element(button('Start')).toBeVisible();
  // Filters the actions anew on each call, which lets `expect.poll` repeat it until the cook has
  // started.
  const getStarted = () =>
    app.actions
      .filter(deviceActionCreators.startCook.match)
      .map(({ payload }) => (payload.data as { path?: string }).path);
  const getMethods = () =>
    app.actions
      .filter(deviceActionCreators.startCook.match)
      .flatMap(({ payload }) => payload.data.cooking_methods);
  return { ...app, getStarted, getMethods };
}

// Bagel is recorded after Waffles but has a chip already, so the third chip must still be Waffles
// and no chip may appear twice.
test('bread, bagels and the latest other toast can be chosen with one press', async () => {
  const { dispatch, getStarted } = await openToast();
  expect(getChips()).toEqual(['Bread', 'Bagel']);
  for (const name of ['Waffles', 'Bagel']) {
    dispatch(cookControlActions.addRecentToastPreset({ deviceId: 'oven', path: `${pathOf(name)}|results` }));
  }
  await expect.poll(getChips).toEqual(['Bread', 'Bagel', 'Waffles']);

  await page.getByRole('radio', { name: 'Bagel' }).click();
  await button('Start').click();
  await expect.poll(getStarted).toEqual([`${pathOf('Bagel')}|results`]);
});

test('other kinds of toast are listed under "More" and set up on their own page', async () => {
  const { getScreen, getStarted, getMethods } = await openToast();
  // The choice for bread must not apply to other toast.
  await page.getByRole('checkbox', { name: 'Frozen' }).click();
  await button('More').click();
  await expect.poll(getScreen).toBe('OvenMoreToast');
  await page.getByText('Waffles').click();
  await expect.poll(getScreen).toBe('OvenManualToast');
  await expect.element(page.getByRole('heading', { name: 'Waffles' })).toBeVisible();
  // A page opened for one preset offers no others, so the chips must be gone.
  await expect.poll(getChips).toEqual([]);
  await button('Start').click();
  await expect.poll(getStarted).toEqual([`${pathOf('Waffles')}|results`]);
  // "Frozen" was ticked for bread on the first page, and the waffles must start without it.
  expect(getMethods()).toMatchObject([{ is_frozen: false }]);
});
