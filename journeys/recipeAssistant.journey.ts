import { expect, test } from 'vitest';
import { type Appliance, createKitchenControls, findAppliance } from './hubKitchen.ts';
import { getHomeHeading, openHome } from './logIn.ts';
import { cloud, control } from './phone.ts';

interface Oven extends Appliance {
  stage: string | null;
}

test('a recipe written by the assistant is cooked at once, and continues after the app was closed', async () => {
  await control('DELETE', 'state');
  cloud.assistantPauseMs = 400;
  const page = await openHome();
  const { see, passTime } = await createKitchenControls(page);
  const getOven = () => findAppliance<Oven>('oven');
  const { id } = await getOven();
  const pressStart = () => control('POST', 'kitchen/appliance', { id, press: 'start' });
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().click();
  async function openList() {
    await page.getByRole('tab', { name: 'More' }).click();
    await press('Guided Cooking V2');
  }

  await openList();
  await press('Open Recipe Agent');
  await page.getByRole('textbox', { name: 'Ask the agent...' }).fill('Chicken thighs from my oven, please');
  await press('Send');
  await see(/^(Reading|Collecting|Setting up) /);
  await see(/^Ask me to change anything/);
  await press('Save Recipe');
  await see('Your Recipes');
  await press(/^Crisp Lemon Chicken Thighs/);
  await see('1/4');
  await press('Next Step');
  await see('2/4');
  await press('Next Step');
  await press('Link Device');
  await press(/^Mini Oven/);
  await press('Start Cooking');
  await see(/^Tap Start/);
  await pressStart();
  await expect.poll(async () => (await getOven()).stage).toBe('preheat');

  // The oven preheats and the chicken goes in while the app is closed.
  const address = new URL('/', page.url()).href;
  await page.goto('about:blank');
  while ((await getOven()).stage === 'preheat') await passTime(10);
  await pressStart();
  await page.goto(address);
  await getHomeHeading(page).waitFor();
  await openList();
  await press(/^Crisp Lemon Chicken Thighs/);
  await see('4/4');
  await passTime(35 * 60);
  await expect.poll(async () => (await getOven()).stage).toBe('complete');
  await press('Start Timer');
  await press('Done');
  await press('End Recipe');
  await see('Your Recipes');
  await expect.poll(async () => (await getOven()).stage).toBeNull();
});
