import { test } from 'vitest';
import { changePhoneWorld, openPhone } from './phone.ts';

const ENGLISH = 'Welcome to the world of';
const FRENCH = 'Bienvenue dans l’univers de';

test.each([
  ['fr-CA', FRENCH],
  ['fr-FR', ENGLISH],
  ['de-DE', ENGLISH],
])('on a phone in %s the app reads "%s"', async (locale, title) => {
  const page = await openPhone({ locale });
  await page.getByText(title).waitFor();
});

test('the app speaks the new language when somebody comes back from the phone’s settings', async () => {
  const page = await openPhone({ locale: 'en-US' });
  await page.getByText(ENGLISH).waitFor();
  await changePhoneWorld('appState', { state: 'background' });
  await changePhoneWorld('language', { languageTag: 'fr-CA', regionCode: 'CA' });
  await changePhoneWorld('appState', { state: 'active' });
  await page.getByText(FRENCH).waitFor();
  // Screen readers would read it as if it were English.
  await page.locator('html[lang="fr-CA"]').waitFor();
});

test('an app that is opened after the phone’s language was changed begins in that language', async () => {
  await changePhoneWorld('language', { languageTag: 'fr-CA', regionCode: 'CA' });
  const page = await openPhone({ locale: 'en-US' });
  await page.getByText(FRENCH).waitFor();
});
