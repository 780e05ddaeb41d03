/*
 * Shows the parts of a step's page together, in one view for each situation that looks different,
 * and passes these views to `testGallery`. Most views are plain elements whose look follows from
 * the state that `createPlayingState` builds. Two are functions, because their look is only
 * reached by a click: they render the page themselves and wait until the result is visible. Each
 * mounted view has a store of its own.
 */
import { useState } from 'react';
import { afterEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { StepCarousel } from '@/cooking/unused/StepCarousel';
import { StepNavigation } from '@/cooking/unused/StepNavigation';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { grilledChicken } from '../samples/grilledChicken';
import { salmon } from '../samples/salmon';
import { createPlayingState, ids, type PlayingOptions } from '../testing';
import { ActionButton } from './ActionButton';
import { IngredientDrawer } from './IngredientDrawer';
import { Toolbar } from './Toolbar';

const doNothing = () => undefined;

function Kitchen({ isViewingPast = false, ...playing }: PlayingOptions & { isViewingPast?: boolean }) {
  // The initializer runs once per mount, so the store survives later renders. The views have
  // different keys because React would otherwise keep this state when one `Kitchen` takes
  // another's place, and the new view would show the old store.
  const [{ store }] = useState(() => startTestStore({ state: createPlayingState(playing) }));
  return (
    <DialogStage store={store}>
      <GalleryPage>
        <StepNavigation />
        <StepCarousel />
        <ActionButton onLinkDevice={doNothing} onChooseProbe={doNothing} isWaitingForProbeScan={false} />
      </GalleryPage>
      <Toolbar
        onLinkDevice={doNothing}
        onIngredientsPress={doNothing}
        onProbePress={doNothing}
        hasProbeInstruction={true}
        isViewingPastStepOrCooking={isViewingPast}
      />
    </DialogStage>
  );
}

function Ingredients() {
  const [{ store }] = useState(() =>
    startTestStore({ state: createPlayingState({ recipe: braisedBeef, step: 5 }) }),
  );
  return (
    <DialogStage store={store}>
      <IngredientDrawer />
    </DialogStage>
  );
}

/**
 * The time stamp is in seconds, while `Date.now()` returns milliseconds. It is taken when the
 * views are defined, as this module loads, not when each one is shown.
 */
const cooking = (operating_state: number, cooking_method: number) => ({
  operating_state,
  cooking_method,
  state_remaining_time: 4000,
  state_progress_percent: 30,
  time_stamp: Date.now() / 1000,
});
const { COOKING, RELEASE_PRESSURE } = OPERATING_STATE;
const selectedProbe = { address: ids.probeAddress, name: '' };

/**
 * A step that asks for an appliance and a probe at once. The `noProbe` view needs both: the oven
 * is linked, so only the probe is missing when the cook is started.
 */
const beef = {
  text: 'Roast the beef until it is pink.',
  appliance_instruction: {
    instruction_type: 'START_COOK',
    device_category: 'TV11',
    function_code: 'roast',
    appliance_code: 'tv11_smart_oven',
    parameters: { temperature_f: 400 },
  },
  probe_instruction: { instruction_type: 'START_COOK', parameters: { target_temp_f: 130 } },
};

// Dialogs are closed after each view, so that none of them covers the next one.
afterEach(closeDialogs);

testGallery({
  name: 'document',
  views: {
    unlinked: <Kitchen key="unlinked" recipe={salmon} step={2} />,
    oven: (
      <Kitchen
        key="oven"
        recipe={salmon}
        step={3}
        appliance="oven"
        state="COOKING"
        session={{ state_remaining_time: 500, state_progress_percent: 40 }}
      />
    ),
    hot: <Kitchen key="hot" recipe={salmon} step={3} appliance="oven" state="PREHEAT_DONE" />,
    sear: (
      <Kitchen
        key="sear"
        recipe={braisedBeef}
        step={3}
        appliance="cooker"
        cook={cooking(COOKING, COOKING_METHOD.SEAR_SAUTE)}
        status={{ operating_error: 0, operating_warning: 0 }}
      />
    ),
    release: (
      <Kitchen
        key="release"
        recipe={braisedBeef}
        step={3}
        appliance="cooker"
        cook={cooking(RELEASE_PRESSURE, COOKING_METHOD.PRESSURE)}
      />
    ),
    lost: (
      <Kitchen key="lost" recipe={salmon} step={3} appliance="oven" state="COOKING" isDisconnected={true} />
    ),
    probe: (
      <Kitchen key="probe" recipe={grilledChicken} step={4} appliance="hub" linked={{ selectedProbe }} />
    ),
    grill: (
      <Kitchen
        key="grill"
        recipe={grilledChicken}
        step={7}
        appliance="hub"
        linked={{ selectedProbe, isProbeCooking: true }}
      />
    ),
    ingredients: <Ingredients key="ingredients" />,
    noProbe: async () => {
      // Only the fields that the page needs are given: a recipe can be as small as one section
      // with one step.
      const recipe = { 'torvel:instructions': [{ section: 'Roast', steps: [beef] }] };
      renderView(<Kitchen recipe={recipe} appliance="oven" />);
      await page.getByRole('button', { name: 'Start Cooking' }).click();
      // Waits for the message that no probe is chosen, which replaces the start of the cook. The
      // view is complete only then.
      await expect.element(page.getByText('Aucune sonde choisie')).toBeVisible();
    },
    row: async () => {
      // The timer is paused, so its label stays at 475 s, or 7:55, however long the click takes.
      renderView(
        <Kitchen recipe={salmon} step={4} timers={{ 4: { status: 'paused', remainingSeconds: 475 } }} />,
      );
      // A pattern is used since the button's name holds more than the time. The click opens the
      // timer's controls, and the timer element shows that they are there.
      await page.getByRole('button', { name: /7:55/ }).click();
      await expect.element(page.getByRole('timer')).toBeVisible();
    },
  },
});
