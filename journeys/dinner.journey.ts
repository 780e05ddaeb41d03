import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { createKitchenControls } from './hubKitchen.ts';
import { getHomeHeading, nora, openHome } from './logIn.ts';
import { changePhones, control, openPhone } from './phone.ts';

const DISH = 'Roast Chicken with Lemon';

/** Returns functions that control the app on a phone by the texts on its screen. */
function getPhoneControls(page: Page) {
  const press = (name: string | RegExp, role: 'button' | 'tab' | 'radio' | 'link' = 'button') =>
    page.getByRole(role, { name, exact: true }).filter({ visible: true }).last().click();
  let lastStepAt = 0;
  const see = (text: string | RegExp) =>
    page.getByText(text, { exact: true }).filter({ visible: true }).last().waitFor();
  const seeButton = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().waitFor();
  const fill = (field: string, text: string) => page.getByRole('textbox', { name: field }).fill(text);
  return {
    page,
    press,
    see,
    seeButton,
    fill,
    /**
     * Waits until the recipe step with this title is shown. Finds it by its role: the neighbouring steps are on the
     * page, too, but hidden from screen readers.
     */
    seeStep: (title: string) => page.getByRole('heading', { name: title, exact: true }).waitFor(),
    /**
     * Presses a button that continues the recipe. Waits first, because the recipe ignores a press within a second of
     * the last one.
     */
    async continueRecipe(name: string) {
      await page.waitForFunction((since) => Date.now() - since > 1000, lastStepAt);
      await press(name);
      lastStepAt = Date.now();
    },
    async openDish() {
      await press('Home', 'tab');
      await press('Sunday Roasts');
      await page.getByRole('button', { name: DISH }).filter({ visible: true }).first().click();
      await seeButton(/guided cooking$/i);
    },
    async sendText(field: string, text: string) {
      await fill(field, text);
      await press('Send');
      await see(text);
    },
  };
}

/** Opens the phone of Nora, who uses the app in French and has been invited to the hub. */
async function openGuest() {
  const guest = getPhoneControls(await openPhone({ locale: 'fr-CA' }));
  await guest.press('Se connecter', 'link');
  await guest.fill('Courriel', nora.email);
  await guest.fill('Mot de passe', nora.password);
  await guest.press('Se connecter');
  await guest.press('Accepter');
  await guest.seeButton(/^Grill Quill, Partagé, Connecté/);
  await guest.press('Plus', 'tab');
  await guest.press('Apparence de l’application');
  await guest.press(/Thème clair$/, 'radio');
  await guest.see('CLAIR');
  await guest.press('Retour');
  await guest.press('Contrôle cuisson', 'tab');
  return guest;
}

test('a chicken is roasted by recipe, followed by a guest, photographed, commented on and cooked again', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { press, see, seeButton, seeStep, continueRecipe, fill, openDish, sendText } = getPhoneControls(page);
  const { getHub, changeHub, moveProbes, passTime } = await createKitchenControls(page);

  await press('Appliance Settings');
  await press('Advanced Settings');
  await press('Share Appliance');
  await press(/^Limited Access/, 'radio');
  await fill('Enter email', nora.email);
  await press('Send Email Invite');
  await see('Invite Sent');
  const guestPhone = openGuest();
  await press('Back');
  // Closes the settings, from which the sharing page was opened.
  await press('Close');

  await openDish();
  await press('Add (6) to basket');
  await press('Basket, 6');
  await press(/^Walmart/, 'radio');
  await press('Select');
  await see('1 RECIPE, 6 ITEMS');
  await press('Back');
  await seeButton('Edit basket (6)');

  await press(/guided cooking$/i);
  await press(/^Done prepping/i);
  await continueRecipe('NEXT');
  await continueRecipe('NEXT: SELECT A PROBE');
  await press(/Probe 1/, 'radio');
  await press('Next');
  await moveProbes(1, { food: 'chicken', place: 'counter' });
  for (const step of ['STEP 4', 'STEP 5']) {
    await continueRecipe('NEXT');
    await seeStep(step);
  }
  await moveProbes(1, { place: 'oven' });
  await expect.poll(async () => (await getHub()).sessions).toHaveLength(1);

  const guest = await guestPhone;
  await changeHub({ isOnWifi: false });
  await guest.seeButton(/^Grill Quill, Partagé, Déconnecté/);
  const address = new URL('/', page.url()).href;
  await page.goto('about:blank');
  await passTime(30 * 60);
  await changeHub({ isOnWifi: true });
  await guest.seeButton(/^Grill Quill, Partagé, Connecté, 1 en cours/);
  await passTime(60 * 60);

  await page.goto(address);
  await getHomeHeading(page).waitFor();
  await press(/Go To Recipe/);
  // The recipe is still at step 6. The hub sent its alert while the app was closed, and an alert only ends a step that
  // was shown for 30 s.
  await seeStep('STEP 6');
  await moveProbes(1, { place: 'counter' });
  await continueRecipe('NEXT');
  await continueRecipe('START TIMER');
  await continueRecipe('NEXT');
  await press('Skip');
  await continueRecipe('END THIS RECIPE');
  await press('Got It');
  await press('Share');
  await press('Open Camera');
  await press('Take a photo');
  const download = page.waitForEvent('download');
  await press('Share');
  const photo = await readFile(await (await download).path());
  await press('Exit');
  await press('Exit Guided Cooking');
  await expect.poll(async () => (await getHub()).sessions).toEqual([]);

  await press('More', 'tab');
  await press(/^Cooking History/);
  await press(new RegExp(`^(?!Delete).*${DISH}`));
  await press('Make it again');
  await press(/^Add a comment/);
  await press('Add photos');
  const chooser = page.waitForEvent('filechooser');
  await press('Photo library');
  await (await chooser).setFiles({ name: 'chicken.jpg', mimeType: 'image/jpeg', buffer: photo });
  await seeButton('Remove photo 1');
  await sendText('Add a comment', 'Crisp all over');
  // Wait for the comment's More button, which only appears once the cloud has saved the comment.
  await seeButton('More: sam.cooks');

  // Switch the guest's phone to English, because there are no recipes in Canadian French.
  await changePhones('appState', { state: 'background' });
  await changePhones('language', { languageTag: 'en-US', regionCode: 'US' });
  await changePhones('appState', { state: 'active' });
  await guest.openDish();
  await guest.press(/^Add a comment/);
  await guest.seeButton('Photo 1');
  for (const phone of [guest.page, page]) {
    await phone.getByText('Crisp all over').filter({ visible: true }).last().click();
  }
  await guest.sendText('Reply to sam.cooks', 'And so juicy');
  await see('And so juicy');
  await sendText('Reply to sam.cooks', 'Come again');
  await guest.see('Come again');

  await press('Back');
  await press('Back');
  await press(/guided cooking$/i);
  await press(/^Done prepping/i);
  await seeStep('STEP 1');
});
