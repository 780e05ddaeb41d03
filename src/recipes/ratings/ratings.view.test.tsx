/*
 * Drives the rating dialog on the recipe page in a browser, and checks the visible texts, the
 * chosen stars and the requests that were sent. Each test opens a recipe of its own and uses the
 * returned service to hold, refuse or release answers, which makes the state between a press and
 * its answer observable. Switches are set before the step that they should affect.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { openRecipe } from '../testing';

// Loaded while the tests are collected, so the time it takes doesn't count towards a test's
// timeout.
await import('../page/RecipeOverview');

const button = (name: string) => page.getByRole('button', { name, exact: true });
const star = (name: string) => page.getByRole('radio', { name, exact: true });
/**
 * Retries until the text appears. Without an exact match, "1 Ratings" would also be found in "11
 * Ratings".
 */
const see = (text: string) => expect.element(page.getByText(text, { exact: true })).toBeInTheDocument();

test('a first rating is shown at once and counted once, and a refused one is undone', async () => {
  const { service, getState } = await openRecipe();
  await button('Tap here to rate').click();
  await expect.element(button('SUBMIT')).toBeDisabled();
  // The first choice of stars and tag is replaced below. The request then has "Delicious" alone,
  // so "Tasty" must not survive the change of stars.
  await star('4 stars').click();
  await page.getByRole('checkbox', { name: 'Tasty' }).click();
  await star('5 stars').click();
  await page.getByRole('checkbox', { name: 'Delicious' }).click();

  // With the answer held, the new average and count can only come from the optimistic response.
  service.holdsAnswers = true;
  await button('SUBMIT').click();
  await see('5 / 5 Stars');
  await see('1 Ratings');
  // A further press during the held request must not send another one: three presses lead to two
  // requests in the end, the refused one and the retry.
  await button('SUBMIT').click();
  service.isRefusing = true;
  service.release?.();
  await see('Unable to update rating.');
  await see('No ratings yet');
  // The dialog stays open with its choice after the failure, so the retry needs just one press.
  await expect.element(star('5 stars')).toBeChecked();

  Object.assign(service, { isRefusing: false, holdsAnswers: false });
  await button('SUBMIT').click();
  await expect.element(button('Tap here to edit rating')).toBeVisible();
  await see('1 Ratings');
  const rating = {
    rating: 5,
    recipe_id: 'chocolate-chip-cookies',
    tags: [{ rating_tag_option_id: 'Delicious' }],
  };
  expect(service.sent).toEqual([
    { name: 'AddRating', variables: { rating } },
    { name: 'AddRating', variables: { rating } },
  ]);
  expect(getState().AppRating.coreTasksAccomplished.goodRecipeRating).toBe(1);
});

test('changing a rating starts with the previous one, and moves it from one count to the other', async () => {
  // A five-star rating turns these counts into [1, 0, 0, 0, 2], with an average of 11 / 3 = 3.67.
  const { service } = await openRecipe({ counts: [1, 0, 0, 0, 1] });
  await button('Tap here to rate').click();
  await star('5 stars').click();
  await button('SUBMIT').click();
  await see('3.7 / 5 Stars');
  await see('3 Ratings');
  // Bar 0 belongs to five stars, because the rows start with the most: 2 of 3 ratings are 67 %,
  // and 1 of 3 is 33 %.
  const bars = [0, 1, 2, 3, 4].map((index) => page.getByTestId(`RatingBar ${index}`).element());
  expect(bars.map((bar) => Math.round(Number.parseFloat((bar as HTMLElement).style.width)))).toEqual([
    67, 0, 0, 0, 33,
  ]);

  await button('Tap here to edit rating').click();
  await expect.element(star('5 stars')).toBeChecked();
  // Moves the rating, which gives [2, 0, 0, 0, 1] and 7 / 3 = 2.33. The total stays at 3.
  await star('1 star').click();
  await button('SUBMIT').click();
  await see('2.3 / 5 Stars');
  expect(service.sent.at(-1)).toEqual({
    name: 'UpdateRating',
    variables: { rating_id: 'own', rating: { rating: 1, tags: [] } },
  });
});

test('a rating that loads after the dialog was opened is changed, and no second one is added', async () => {
  const { service } = await openRecipe({ lateRating: 3 });
  await expect.element(button('Tap here to rate')).toBeInTheDocument();
  // While the ratings are loading, the page doesn't say that there are none.
  expect(page.getByText('No ratings yet').query()).toBeNull();
  await button('Tap here to rate').click();
  await star('5 stars').click();
  // The earlier 3 stars arrive after 5 were chosen. They must not replace that choice, but they
  // must turn the submission into an update.
  service.holdsRecipe = false;
  service.release?.();
  await see('3 / 5 Stars');
  await button('SUBMIT').click();
  await see('5 / 5 Stars');
  await see('1 Ratings');
  expect(service.sent.map(({ name }) => name)).toEqual(['UpdateRating']);
});

test('a late response doesn’t close a dialog that was opened again', async () => {
  const { service } = await openRecipe();
  await button('Tap here to rate').click();
  await star('4 stars').click();
  service.holdsAnswers = true;
  await button('SUBMIT').click();
  // Closes the dialog while the answer for 4 stars is still held. The optimistic rating already
  // makes the button offer an edit.
  await button('CANCEL').click();
  await expect.element(button('SUBMIT')).not.toBeInTheDocument();
  await button('Tap here to edit rating').click();
  await star('2 stars').click();
  service.release?.();
  await expect.element(button('SUBMIT')).toBeEnabled();
  await expect.element(star('2 stars')).toBeChecked();
});

test('after a rating on another phone, the first attempt fails and the second one changes it', async () => {
  const { service } = await openRecipe();
  await button('Tap here to rate').click();
  await star('5 stars').click();
  // The page loaded before this rating, so it still sends AddRating. After the failure it shows
  // the 2 stars, and the next press sends an update.
  service.rateElsewhere(2);
  await button('SUBMIT').click();
  await see('Unable to update rating.');
  await see('2 / 5 Stars');
  await button('SUBMIT').click();
  await see('5 / 5 Stars');
  expect(service.sent.map(({ name }) => name)).toEqual(['AddRating', 'UpdateRating']);
});

test('earlier tags are kept if the tags couldn’t be loaded', async () => {
  const { service } = await openRecipe({ lateRating: 4, isWithoutTags: true });
  await expect.element(button('Tap here to rate')).toBeInTheDocument();
  service.rateElsewhere(4, ['Tasty']);
  service.holdsRecipe = false;
  service.release?.();
  await button('Tap here to edit rating').click();
  // Nothing was chosen in the dialog, so the tag in the request must come from the loaded recipe.
  await button('SUBMIT').click();
  await expect.element(button('SUBMIT')).not.toBeInTheDocument();
  expect(service.sent[0]?.variables.rating.tags).toEqual([{ rating_tag_option_id: 'Tasty' }]);
});
