/*
 * Drives the presets through the set-cook drawer as a user would, on top of a test store. The
 * store starts with a small tree from the root to a rice preset, and with one earlier cook of
 * oats. The Meat branch names a child that isn't in the store, which lets the tests play a late or
 * failed answer by dispatching the actions themselves. Each test begins with openPresets, which
 * returns the app with its dispatch and the list of dispatched actions.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { openSetCookDrawer } from '@/cooking/cooker/setCook/testing';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { networkActionCreators as network } from '@/state/network/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';

/**
 * Builds an inner node whose name is also its id, so children can be given by name. They are ids,
 * and need not exist in the store.
 */
const node = (name: string, section_name: string, ...children: string[]): CalculatorAppTree => ({
  node_id: name,
  name,
  section_name,
  node_type: 'internal',
  children,
});
/**
 * Builds the leaf that holds the result. "Rice" gives the id "Rice preset", which a parent must
 * list as its child.
 */
const preset = (name: string): CalculatorAppTree => ({
  node_id: `${name} preset`,
  name: 'results',
  node_type: 'external',
  data: { results: { result_options: { name }, steps: [{ description: `Rinse the ${name}.` }] } },
});
/**
 * The store keeps the nodes in a record keyed by id.
 */
const byId = (...nodes: CalculatorAppTree[]) => Object.fromEntries(nodes.map((one) => [one.node_id, one]));

const riceSteamed = node('Steam', 'Cooking Method', 'Rice preset');

/**
 * Opens the drawer and waits for the first level, so a test can press its choices straight away.
 */
async function openPresets() {
  // The root id here must match the root node below, where the tree starts.
  const version = { calculator_type: 'ASC', version: '1', node_id: 'root' } as const;
  const app = startTestStore({
    state: {
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: {
        models: { 'TP21-6-WIFI': { model_number: 'TP21-6-WIFI', category_id: 'c1' } } as never,
        uniqueDevices: {
          pot: { device_id: 'pot', is_wifi_connected: 1, device: { model_number: 'TP21-6-WIFI' } },
        },
      },
      History: {
        cookAgainResult: {
          'TP21-6-WIFI': [
            {
              result_node_id: 'Oats preset',
              result_node: preset('Oats'),
              selected_nodes: [node('Oats', 'Type')],
            },
          ],
        },
      },
      Calculator: {
        calculatorTypeState: {
          data: { c1: { device_category_id: 'c1', calculator_type: 'ASC', versions: [version] } },
        },
        calculatorNodes: byId(
          node('root', '', 'Grains', 'Meat'),
          node('Grains', 'Category', 'Rice'),
          node('Meat', 'Category', 'Beef'),
          node('Rice', 'Type', 'Steam'),
          riceSteamed,
          preset('Rice'),
        ),
      },
    },
  });
  openSetCookDrawer(app, DrawerTypeEnum.SetCook);
  await page.getByText('Times & Temps').click();
  await expect.element(button('Grains')).toBeVisible();
  return app;
}
/**
 * The exact match matters: a selected choice is labelled with its section too, so "Rice" must not
 * find "Type Rice".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const cookAgain = page.getByText('Make it again');

// Goes down three levels to the preset. The first Back brings back the method, and pressing the
// row for Rice then undoes that choice while Grains stays selected.
test('the choices lead to a preset, and Back returns to the last choice', async () => {
  await openPresets();
  await expect.element(cookAgain).toBeVisible();
  await button('Grains').click();
  await button('Rice').click();
  // Earlier cooks are offered at the start, and no longer once choices have been made.
  await expect.element(cookAgain).not.toBeInTheDocument();
  await button('Steam').click();
  await expect.element(page.getByText('Grains • Rice • Steam')).toBeVisible();

  await button('Back').click();
  await expect.element(button('Steam')).toBeVisible();
  await button('Type Rice').click();
  await expect.element(button('Rice')).toBeVisible();
  await expect.element(button('Category Grains')).toBeVisible();
});

// An earlier cook skips the levels, so Back leads to the first choices rather than to a last one.
test('an earlier cook opens with its settings', async () => {
  await openPresets();
  await cookAgain.click();
  await expect.element(button('Next')).toBeVisible();
  await button('Back').click();
  await expect.element(button('Grains')).toBeVisible();
});

// The steps are already on the screen when the connection drops, and they must not give way to an
// error.
test('preparation steps stay readable without internet', async () => {
  const { dispatch } = await openPresets();
  await cookAgain.click();
  await button('Next').click();
  await expect.element(page.getByText('Rinse the Oats.')).toBeVisible();
  dispatch(network.setNetInfo({ isInternetReachable: false } as never));
  await expect.element(page.getByText('Rinse the Oats.')).toBeVisible();
});

// The answer arrives after the user has left. It may fill the store, but must not move the user
// into the Meat branch.
test('a choice that loads late is ignored if the user has gone back', async () => {
  const { dispatch, actions: dispatched } = await openPresets();
  // The answer brings Beef together with its own child, Steak.
  const beef = byId(node('Beef', 'Sub Category', 'Steak'), node('Steak', 'Cut'));
  await button('Meat').click();
  // Beef is the one node that Meat lists and the store lacks, so it is the only id requested.
  expect(dispatched.filter(actions.getCalculatorNodes.match).map(({ payload }) => payload)).toEqual([
    { nodeIds: ['Beef'] },
  ]);
  await button('Back').click();
  dispatch(actions.getCalculatorNodesSuccess(beef));
  // Back has left the presets, so they are opened again. They must start at the first level.
  await page.getByText('Times & Temps').click();
  await expect.element(button('Meat')).toBeVisible();

  // The late answer was kept, so Beef can now be shown without another one.
  await button('Meat').click();
  await expect.element(button('Beef')).toBeVisible();
});

// Follows a failure through three stages: the message without a spinner, a new request on the next
// visit, and another one when the connection returns.
test('a loading failure is shown without a spinner, and loading is retried on the next visit', async () => {
  const { dispatch, actions: dispatched } = await openPresets();
  await button('Meat').click();
  dispatch(actions.getCalculatorNodesFailed({ message: 'no answer' } as never));
  await expect.element(page.getByText('Something went wrong.', { exact: false })).toBeVisible();
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument();
  // The failure alone must not request the catalogue, or the count of 1 below would prove nothing
  // about the visit.
  expect(dispatched.filter(actions.getCalculatorData.match)).toHaveLength(0);
  await button('Back').click();
  await page.getByText('Times & Temps').click();
  // Polls, because the request may follow the click with a delay.
  await expect.poll(() => dispatched.filter(actions.getCalculatorData.match)).toHaveLength(1);

  dispatch(actions.getCalculatorDataFailed({ message: 'no answer' } as never, { deviceCategoryId: 'c1' }));
  // Going offline removes the message. Coming back online is what sets off the next attempt.
  dispatch(network.setNetInfo({ isInternetReachable: false } as never));
  await expect.element(page.getByText('Something went wrong.', { exact: false })).not.toBeInTheDocument();
  dispatch(network.setNetInfo({ isInternetReachable: true } as never));
  // The list keeps earlier actions, so 2 means one request more than before.
  await expect.poll(() => dispatched.filter(actions.getCalculatorData.match)).toHaveLength(2);
});

// The earlier cook is still in the store, yet it must disappear when the catalogue of its
// appliance fails to load.
test("earlier cooks aren't offered while the catalogue is missing", async () => {
  const { dispatch } = await openPresets();
  await expect.element(cookAgain).toBeVisible();
  const category = { deviceCategoryId: 'c1' };
  dispatch(actions.getCalculatorDataFailed({ message: 'no answer' } as never, category));
  await expect.element(cookAgain).not.toBeInTheDocument();
  // The presets of another appliance have loaded in the meantime. The failure must still be shown.
  dispatch(actions.getCalculatorDataSuccess({ deviceCategoryId: 'c2' }));
  // The success was for c2, while the appliance in use belongs to c1, so its failure stands.
  await expect.element(page.getByText('Something went wrong.', { exact: false })).toBeVisible();
  await expect.element(cookAgain).not.toBeInTheDocument();
});
