import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openKitchen } from './hubKitchen.ts';
import { kitchen, nora, openHome } from './logIn.ts';
import { changePhoneWorld, control, openPhone } from './phone.ts';

const DISH = 'Roast Chicken with Lemon';

/** What a person does with a phone, by the words on it. */
function hold(page: Page) {
  const press = (name: string | RegExp, role: 'button' | 'tab' | 'radio' | 'link' = 'button') =>
    page.getByRole(role, { name, exact: true }).filter({ visible: true }).last().click();
  let lastStepAt = 0;
  const see = (words: string | RegExp) =>
    page.getByText(words, { exact: true }).filter({ visible: true }).last().waitFor();
  const seeButton = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().waitFor();
  const fill = (field: string, words: string) => page.getByRole('textbox', { name: field }).fill(words);
  return {
    page,
    press,
    see,
    seeButton,
    fill,
    /** The others stand beside it. */
    seeStep: (title: string) => page.getByRole('heading', { name: title, exact: true }).waitFor(),
    /** The recipe's button takes no second press in the same second. */
    async goOn(name: string) {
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
    async say(field: string, words: string) {
      await fill(field, words);
      await press('Send');
      await see(words);
    },
  };
}

/** The phone of Nora, who speaks French and is invited to the hub. */
async function openGuest() {
  const guest = hold(await openPhone({ locale: 'fr-CA' }));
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

test('an evening: a chicken is roasted by its recipe while a guest follows it, shown, talked about, and made again', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { press, see, seeButton, seeStep, goOn, fill, openDish, say } = hold(page);
  const { getHub, changeHub, moveProbes, passTime } = await openKitchen(page);

  await press('Appliance Settings');
  await press('Advanced Settings');
  await press('Share Appliance');
  await press(/^Limited Access/, 'radio');
  await fill('Enter email', nora.email);
  await press('Send Email Invite');
  await see('Invite Sent');
  const guestPhone = openGuest();
  await press('Back');
  // The settings from which the way led there.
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
  await goOn('NEXT');
  await goOn('NEXT: SELECT A PROBE');
  await press(/Probe 1/, 'radio');
  await press('Next');
  await moveProbes(1, { food: 'chicken', place: 'counter' });
  for (const step of ['STEP 4', 'STEP 5']) {
    await goOn('NEXT');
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
  await kitchen(page).waitFor();
  await press(/Go To Recipe/);
  // The hub has called meanwhile. A step stays for half a minute before an alert ends it.
  await seeStep('STEP 6');
  await moveProbes(1, { place: 'counter' });
  await goOn('NEXT');
  await goOn('START TIMER');
  await goOn('NEXT');
  await press('Skip');
  await goOn('END THIS RECIPE');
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
  await say('Add a comment', 'Crisp all over');
  // Only what has arrived can be changed.
  await seeButton('More: sam.cooks');

  // There are no recipes in Canadian French: for them the guest's phone speaks English.
  await changePhoneWorld('appState', { state: 'background' });
  await changePhoneWorld('language', { languageTag: 'en-US', regionCode: 'US' });
  await changePhoneWorld('appState', { state: 'active' });
  await guest.openDish();
  await guest.press(/^Add a comment/);
  await guest.seeButton('Photo 1');
  for (const phone of [guest.page, page]) {
    await phone.getByText('Crisp all over').filter({ visible: true }).last().click();
  }
  await guest.say('Reply to sam.cooks', 'And so juicy');
  await see('And so juicy');
  await say('Reply to sam.cooks', 'Come again');
  await guest.see('Come again');

  await press('Back');
  await press('Back');
  await press(/guided cooking$/i);
  await press(/^Done prepping/i);
  await seeStep('STEP 1');
});
