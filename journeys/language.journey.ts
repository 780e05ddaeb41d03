/*
 * Checks in which language the app's first page appears: by the phone's locale at the start, after
 * a change made while the app is in the background, and after a change made before it opens.
 */
import { test } from 'vitest';
import { changePhones, openPhone } from './phone.ts';

const ENGLISH = 'Welcome to the world of';
const FRENCH = 'Bienvenue dans l’univers de';

// French is expected for Canada only: fr-FR gets English like de-DE.
test.each([
  ['fr-CA', FRENCH],
  ['fr-FR', ENGLISH],
  ['de-DE', ENGLISH],
])('on a phone in %s the app reads "%s"', async (locale, title) => {
  const page = await openPhone({ locale });
  await page.getByText(title).waitFor();
});

test('the app changes its language when the user returns from the phone’s settings', async () => {
  const page = await openPhone({ locale: 'en-US' });
  await page.getByText(ENGLISH).waitFor();
  await changePhones('appState', { state: 'background' });
  await changePhones('language', { languageTag: 'fr-CA', regionCode: 'CA' });
  await changePhones('appState', { state: 'active' });
  await page.getByText(FRENCH).waitFor();
  // Check the language that the page declares. With a wrong one, screen readers would read the French texts as English.
  await page.locator('html[lang="fr-CA"]').waitFor();
});

test('an app opened after the phone’s language was changed starts in that language', async () => {
  await changePhones('language', { languageTag: 'fr-CA', regionCode: 'CA' });
  // The changed language must win over the locale given here.
  const page = await openPhone({ locale: 'en-US' });
  await page.getByText(FRENCH).waitFor();
});
