/*
 * Tests in the whole app what happens to a recipe's session when the user leaves its screen, and
 * to an open question when the step changes. `openRecipe` starts the app with `documentSaga` and
 * waits for the step counter, so each test begins on a page that is ready. Checks of the screen
 * are polled, because navigation takes a while, whereas the session is read directly from the
 * store afterwards.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderApp } from '@/testing/renderApp';
import { documentSaga } from '../engine/documentSaga';
import { salmon } from '../samples/salmon';
import { createReopenedState, type PlayingOptions } from '../testing';

await import('./GuidedCookingV2Screen');

async function openRecipe(playing?: Partial<PlayingOptions>) {
  // The main screen lies below the recipe, so going back has somewhere to lead. Without `playing`,
  // no state is passed and the recipe opens at step 1.
  const app = await renderApp({
    routes: [{ name: SCREENS.MAIN }, { name: SCREENS.GUIDED_COOKING_V2, params: { recipe: salmon } }],
    families: [documentSaga],
    ...(playing && { state: createReopenedState({ recipe: salmon, ...playing }) }),
  });
  // A dialog can repeat the name of a button on the page below, so the last match is taken.
  const press = (name: string) => page.getByRole('button', { name }).last().click();
  await expect.element(page.getByText(`${playing?.step ?? 1}/7`)).toBeVisible();
  return { ...app, press, getSession: () => selectSession(getStore().getState()) };
}

test.each<[string, () => unknown, boolean]>([
  ['the user goes back', goBack, true],
  ['a started cook opens the tabs', () => navigate(SCREENS.MAIN), false],
])('whether a recipe ends when %s', async (_, leave, isOver) => {
  const { getSession, getScreen } = await openRecipe();
  await leave();
  await expect.poll(getScreen).toBe(SCREENS.MAIN);
  // The page has to be gone before the session is read, since the check that follows doesn't
  // retry.
  await expect.poll(() => document.body.textContent).not.toContain('1/7');
  expect(getSession() === null).toBe(isOver);
});

test('going back while the oven cooks for the recipe has to be confirmed first', async () => {
  const { getSession, getScreen, press } = await openRecipe({ step: 3, appliance: 'oven', state: 'COOKING' });
  // Going back twice may ask only once. A second question would still be there after Cancel.
  for (const _ of ['once', 'and again']) goBack();
  await expect.element(page.getByText(/^The oven is still cooking/)).toBeVisible();
  await press('Cancel');
  await expect.element(page.getByText(/^The oven is still cooking/)).not.toBeInTheDocument();
  expect([getScreen(), getSession()?.currentStepNumber]).toEqual([SCREENS.GUIDED_COOKING_V2, 3]);
  goBack();
  await press('End Recipe');
  await expect.poll(getScreen).toBe(SCREENS.MAIN);
  expect(getSession()).toBe(null);
});

test('a question about a step closes when the recipe advances', async () => {
  const { dispatch, press, getSession } = await openRecipe();
  dispatch(v2.goToStep({ stepNumber: 4 }));
  await press('Start Timer');
  await press('Next Step');
  await expect.element(page.getByText('Skip Timer?')).toBeVisible();
  // The recipe advances while the question is open. Step 4 + 1 = 5 shows that closing the question
  // doesn't advance it again.
  dispatch(v2.advanceToNextStep());
  await expect.element(page.getByText('Skip Timer?')).not.toBeInTheDocument();
  expect(getSession()?.currentStepNumber).toBe(5);
});
