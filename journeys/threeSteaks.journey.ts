import { expect, test } from 'vitest';
import { createKitchenControls } from './hubKitchen.ts';
import { getHomeHeading, openHome } from './logIn.ts';
import { control, pressOrAwaitNext } from './phone.ts';

test('three steaks with two donenesses are started at the same time and cooked to the end', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { getHub, see, passTime, moveProbes } = await createKitchenControls(page);
  await moveProbes(3, { food: 'steak', place: 'counter' });

  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  await page.getByRole('button', { name: 'Presets' }).first().click();
  await press('Search');
  await page.getByRole('textbox', { name: 'Search' }).fill('ribeye');
  await press(/Ribeye/);
  await press('More');
  await press('More');
  await press('Next');
  await see(/^2\.5 cm$/);
  await press('Next');
  await see('Ribeye Steak 1');
  await press('Next');
  await see('Ribeye Steak 2');
  await page.getByText('Medium Rare').last().click();
  await see('135°');
  await press('Next');
  await see('Ribeye Steak 3');
  await press('Next');
  await press('Start All Sessions');
  await pressOrAwaitNext(page.getByRole('button', { name: 'Got It' }), getHomeHeading(page));
  await getHomeHeading(page).waitFor();
  expect((await getHub()).sessions).toHaveLength(3);
  // Pressing Back must not return to the presets, where the user could start the cooks a second time.
  await page.goBack();
  await getHomeHeading(page).waitFor();

  const cards = (text: string | RegExp) => page.getByText(text).filter({ visible: true });
  const cookUntil = (text: string) =>
    expect
      .poll(
        async () => {
          await passTime(60);
          return cards(text).count();
        },
        { timeout: 30_000, interval: 250 },
      )
      .toBe(3);
  await moveProbes(3, { place: 'grill' });
  for (const task of ['Flip Your Food', 'Remove Food']) {
    await cookUntil(task);
    if (task === 'Remove Food') await moveProbes(3, { place: 'counter' });
    for (let left = 3; left > 0; left--) {
      await page.getByRole('button', { name: 'Done' }).first().click();
      await expect.poll(() => cards(task).count()).toBeLessThan(left);
    }
  }
  await cookUntil('Cook Complete');
  await cards('Cook Complete').first().click();
  await see('Cook Complete!');
});
