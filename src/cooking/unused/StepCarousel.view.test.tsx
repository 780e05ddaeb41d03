import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { salmon } from '@/cooking/documents/samples/salmon';
import { createPlayingState } from '@/cooking/documents/testing';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { waitUntil } from '@/testing/waitUntil';
import { StepCarousel } from './StepCarousel';

test('the cards follow the recipe through two quick steps, and swiping only reads ahead', async () => {
  const { store, dispatch, getState } = startTestStore({ state: createPlayingState({ recipe: salmon }) });
  renderView(
    <Provider store={store}>
      <StepCarousel />
    </Provider>,
  );
  const findList = () =>
    [...document.querySelectorAll('div')].find(
      (view) => getComputedStyle(view).overflowX === 'auto' && view.scrollWidth > view.clientWidth,
    );
  await waitUntil(findList);
  const list = findList() as HTMLElement;
  const isAtPage = (index: number) => Math.abs(list.scrollLeft - index * list.clientWidth) < 1;
  dispatch(v2.advanceToNextStep());
  await waitUntil(() => list.scrollLeft > 0);
  dispatch(v2.advanceToNextStep());
  await waitUntil(() => isAtPage(2));
  expect(getState().GuidedCookingV2.currentViewIndex).toBe(2);

  list.scrollLeft = 4 * list.clientWidth;
  await waitUntil(() => getState().GuidedCookingV2.currentViewIndex === 4);
  expect(getState().GuidedCookingV2.session?.currentStepNumber).toBe(3);
});
