/*
 * Checks that each way of starting a cook with a hub's probe warns when the probe is already hot,
 * and that the warning goes away once the probe has cooled. `pages` holds one function per way,
 * which opens the page, presses what starts the cook and returns an app with a `dispatch`. The
 * shared test then looks for the note, checks the layout, and lowers the probe's temperature
 * through that `dispatch`. Everything runs in French on a small screen, so button names and texts
 * are matched in French.
 */
import { NavigationContainer } from '@react-navigation/native';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { createPlayingState, ids } from '@/cooking/documents/testing';
import { createRecipeKitchenState, loadRecipe } from '@/cooking/guided/cooker/testing';
import { hubState, mockSelectionActions, steakNodes } from '@/cooking/presets/testing';
import { ThermometerResultsView } from '@/cooking/presets/thermometer/ThermometerResultsView';
import type { ScreenName } from '@/navigation/screens';
import { deviceActionCreators } from '@/state/device/actions';
import { INITIAL_SCREEN_ENTRY_TIMEOUT } from '@/state/guidedCooking/model';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { findLayoutFaults, setAppearance, showFrenchOnAllScreens, switchToFrench } from '@/testing/gallery';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';

// Loading the screens and the dialog up front keeps their import time out of the tests' waiting
// periods.
await Promise.all([
  import('@/cooking/guided/GuidedCooking'),
  import('@/cooking/documents/page/GuidedCookingV2Screen'),
  preloadDialogs('TargetTemperatureModal'),
]);
switchToFrench();
beforeEach(showFrenchOnAllScreens);
beforeEach(() => page.viewport(360, 640));

/**
 * The probe reads 170 °F, well above the target of 145 °F, so it counts as hot from the start. It
 * is registered with the hub, which makes it available to the pages that use this state.
 */
const { hub } = hubState.Device.uniqueDevices;
const state = {
  Device: {
    uniqueDevices: { hub: { ...hub, registered_list: ['p1'] } },
    accessories: { probes: { p1: { ...hubState.Device.accessories.probes.p1, internal_temp: 170 } } },
  },
};
/**
 * A click needs a single match. When several buttons share a name, for instance on a page and a
 * dialog above it, the last one in the document is taken.
 */
const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
const open = (name: ScreenName, params: object) =>
  renderApp({ routes: [{ name: 'Main' }, { name, params }], state });

/** Opens each page that can start a hub's cook. The food's target is 145 °F. */
const pages = {
  async 'a manual cook'() {
    const app = await open('SetupCookModal', { screen: 'ThermometerManual', params: { deviceId: 'hub' } });
    await press('Enregistrer');
    return app;
  },
  'a preset'() {
    // This view is rendered directly instead of through `renderApp`, so it needs its own dialog
    // stage and navigation container. The function returns the test store, whose `dispatch` serves
    // the shared test just as an app's does.
    const app = startTestStore({ state });
    renderView(
      <DialogStage store={app.store}>
        <NavigationContainer>
          <ThermometerResultsView
            deviceId="hub"
            nodes={steakNodes}
            multiPresetResults={[
              {
                probe: state.Device.accessories.probes.p1,
                resultNode: steakNodes['root|beef|steak|Medium|results'],
              },
            ]}
            selectedNodes={[]}
            presetsSelectionActions={mockSelectionActions}
          />
        </NavigationContainer>
      </DialogStage>,
    );
    return app;
  },
  async 'a favourite'() {
    const data = { name: 'Steak', target_temp: 145, notifications: [] };
    const app = await open('SaveFavorite', {
      navTitle: 'Steak',
      data,
      modelNumber: 'TV12-1-HUB',
      variant: 'favorite',
    });
    await press(/^Choisir/);
    await page.getByRole('checkbox').click();
    return app;
  },
  async 'a past cook'() {
    const data = { name: 'Steak', target_temp: 145, cooking_state_notifications: [] };
    const history = {
      cooking_history_id: '1',
      type: 2,
      model_number: 'TV12-1-HUB',
      data,
      created_at: '2026-01-01',
    };
    const app = await open('CookingHistoryDetail', { history });
    await press('Refaire');
    await page.getByRole('radio').click();
    await press('Suivant');
    return app;
  },
  async 'a recipe'() {
    const recipe = { ...loadRecipe('ribeye-steak'), recipe_id: 'recipe' };
    // Has to come before rendering, so that it is in place when the screen starts its timer.
    skipNextTimer(INITIAL_SCREEN_ENTRY_TIMEOUT);
    const app = await renderApp({
      routes: [{ name: 'Main' }, { name: 'GuidedCooking', params: { recipe, stepIndex: 4 } }],
      state: createRecipeKitchenState({ recipe, done: 4, isCooking: false }) as never,
    });
    // The recipe's kitchen has a probe of its own, with the address 'probe'. It is heated here,
    // after the screen has opened.
    app.dispatch(deviceActionCreators.updateProbe({ probeAddress: 'probe', probe: { internal_temp: 170 } }));
    return app;
  },
  async 'a recipe document'() {
    const parameters = { target_temp: 145, cooking_state_notifications: [] };
    // The first step carries the instruction that starts the cook, and the second is plain text,
    // which is why the page counter below reads '1/2'.
    const probe_instruction = { instruction_type: 'START_COOK', parameters };
    const recipe = {
      name: 'Roast Beef',
      'torvel:instructions': [{ steps: [{ text: 'Push it in.', probe_instruction }, { text: 'Serve.' }] }],
    };
    const app = await renderApp({
      routes: [{ name: 'Main' }, { name: 'GuidedCookingV2', params: { recipe } }],
      state: createPlayingState({ recipe, appliance: 'hub' }) as never,
    });
    // The document must be on its first step before the hub and then the probe are connected to
    // it.
    await expect.element(page.getByText('1/2')).toBeVisible();
    app.dispatch(v2.connectDevice({ deviceId: ids.deviceId, modelNumber: 'TV12-1-HUB' }));
    app.dispatch(v2.setSelectedProbe({ address: ids.probeAddress, name: 'Probe 2' }));
    return app;
  },
};

test.each(Object.entries(pages))(
  'starting %s with a hot probe shows where to insert it',
  async (name, show) => {
    const appearance = { theme: 'light', size: 2 } as const;
    // The appearance is set before the page opens, and the same values go to the layout check, so
    // both refer to the same theme and text size.
    setAppearance(appearance);
    // Awaiting also accepts the preset's function, which returns its store without a promise.
    const { dispatch } = await show();
    const note = page.getByText(/^Insérez la sonde dans la partie/);
    await expect.element(note).toBeVisible();
    expect(await findLayoutFaults(`insert-probe-${name}`, appearance)).toEqual([]);
    // The pages don't share one probe: some use 'p1', the recipe uses 'probe'. Cooling both to 41
    // °F, far below the target, lets the same loop serve every page.
    for (const probeAddress of ['p1', 'probe']) {
      dispatch(deviceActionCreators.updateProbe({ probeAddress, probe: { internal_temp: 41 } }));
    }
    await expect.element(note).not.toBeInTheDocument();
  },
);
