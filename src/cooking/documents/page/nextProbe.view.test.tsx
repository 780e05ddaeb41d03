/*
 * Checks in the whole app that the button for the probe is locked as long as the oven cooks. Both
 * rows run the same steps and differ only in the oven's state.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { SCREENS } from '@/navigation/screens';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderApp } from '@/testing/renderApp';
import { createPlayingState, ids } from '../testing';

await import('./GuidedCookingV2Screen');

const recipe = {
  name: 'Roast Beef',
  'torvel:instructions': [
    { steps: [{ text: 'Push it in.', probe_instruction: { instruction_type: 'INSERT_PROBE' } }] },
  ],
};

test.each([
  ['is still cooking', 'COOKING', true],
  ['is done', 'DONE', false],
])('the next probe can only be chosen after the oven’s cook: the oven %s', async (_, state, isDisabled) => {
  const { dispatch } = await renderApp({
    routes: [{ name: SCREENS.GUIDED_COOKING_V2, params: { recipe } }],
    state: createPlayingState({ recipe, appliance: 'oven', state }),
  });
  await expect.element(page.getByText('1/1')).toBeVisible();
  // The session says "cooking" in both rows, even when the oven is done. The button must therefore
  // follow the oven's own state.
  dispatch(v2.connectDevice({ deviceId: ids.deviceId, modelNumber: 'TV11' }));
  dispatch(v2.updateDeviceCookingStatus({ status: 'cooking' }));
  // The query matches only a button in the expected state, so finding it is the proof.
  const button = page.getByRole('button', { name: 'Thermometer status', disabled: isDisabled });
  await expect.element(button).toBeVisible();
});
