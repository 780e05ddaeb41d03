/*
 * Tests the card with the preparation steps in a real browser, with mouse drags and layout that
 * jsdom couldn't provide. One test keeps the step and the collapsed state in a small parent, as
 * the card requires, and goes through swipes, buttons, folding and unfolding. The other renders
 * the folded card with large texts in a narrow window, and compares the boxes of the texts with
 * the card's box.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { type Locator, page } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { enlargeTexts, setTextSize } from '@/testing/textSize';
import { SwipeToGoBack } from '../../screen/SwipeToGoBack';
import { CookingPrepCard } from './CookingPrepCard';

/**
 * The text is repeated once per letter of the title, which is 16, 10 and 17 times. The steps
 * therefore differ in height, and the card has to adapt.
 */
const steps = ['Insert the probe', 'Pat it dry', 'Heat up the grill'].map((title) => ({
  title,
  description: `${title}, and take your time. `.repeat(title.length),
}));

/**
 * Must stay uncalled: a swipe that starts on the card belongs to the card.
 */
const goBack = vi.fn();

/** Renders the card as on its page, where a swipe outside the card goes back to the previous page. */
function Results() {
  const [step, setStep] = useState(0);
  const [isCollapsed, setCollapsed] = useState(false);
  return (
    <SwipeToGoBack onSwipe={goBack}>
      <CookingPrepCard
        steps={steps}
        currentStep={step}
        isCollapsed={isCollapsed}
        onStepChange={setStep}
        onCollapsedChange={setCollapsed}
      />
    </SwipeToGoBack>
  );
}

/**
 * The match is exact because each description begins with the same words as its title.
 */
const title = (step: number) => page.getByText(steps[step]?.title ?? '', { exact: true });
const button = (name: string | RegExp) => page.getByRole('button', { name });

/**
 * Negative distances move to the left, towards the next step. The drag passes through a halfway
 * point, so the gesture sees movement before the finger is lifted.
 */
async function swipe(distance: number, shown: number) {
  const drag = await startMouseDrag(title(shown).element());
  await drag.moveTo(distance / 2);
  await drag.moveTo(distance);
  await drag.lift();
}

test('the steps change with a swipe or the button, and collapse to a row when they are done', async () => {
  renderView(<Results />);
  await expect.element(title(0)).toBeInViewport();
  // The threshold is 50, so 40 springs back to the same step and 60 moves on to the next.
  await swipe(-40, 0);
  await expect.element(title(0)).toBeInViewport({ ratio: 1 });
  await swipe(-60, 0);
  await expect.element(title(1)).toBeInViewport({ ratio: 1 });
  await swipe(150, 1);
  await expect.element(title(0)).toBeInViewport({ ratio: 1 });
  expect(goBack).not.toHaveBeenCalled();

  await button('Next').click();
  await button('Next').click();
  await expect.element(title(2)).toBeInViewport({ ratio: 1 });
  // On the last step the same button is named Done. It folds the card, and pressing the folded row
  // starts again at the first step.
  await button('Done').click();
  await expect.element(button(/Cooking Steps/).first()).toBeVisible();
  await button(/Cooking Steps/)
    .first()
    .click();
  await expect.element(title(0)).toBeInViewport({ ratio: 1 });
  await expect.element(button('Next')).toBeVisible();
});

test('the collapsed card has room for large texts', async () => {
  await page.viewport(280, 640);
  setTextSize(2);
  const nothing = () => undefined;
  renderView(
    <View testID="card">
      <CookingPrepCard steps={steps} currentStep={2} isCollapsed onStepChange={nothing} />
    </View>,
  );
  await expect.element(page.getByText('Cooking Steps')).toBeVisible();
  enlargeTexts(2);
  await awaitStillPage();
  const boxOf = (shown: Locator) => shown.element().getBoundingClientRect();
  // The card clips its content, so a text that doesn't fit would reach past the card's edges.
  const isInside = (text: string) => {
    const [card, line] = [boxOf(page.getByTestId('card')), boxOf(page.getByText(text))];
    return line.top > card.top && line.bottom < card.bottom;
  };
  // Polls because the folded height is only known after the row's layout has been reported.
  await expect.poll(() => isInside('Cooking Steps') && isInside('3 Steps')).toBe(true);
});
