import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { findAppliance } from './hubKitchen.ts';
import { logIn, openSignIn, sam } from './logIn.ts';
import { control } from './phone.ts';

async function openCooker(): Promise<Page> {
  const page = await openSignIn();
  await logIn(page, sam);
  await page.getByText('Big Pot').first().click();
  await page.getByText('Tap To Get Started', { exact: true }).waitFor();
  return page;
}

test('two stews are set on one phone and ended on another, one on a cooker that lost its Wi-Fi', {
  timeout: 120_000,
}, async () => {
  await control('DELETE', 'state');
  const { id } = await findAppliance('cooker');
  const changeCooker = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const passTime = (minutes: number) => control('POST', 'kitchen', { pass: minutes * 60 });
  const [page, other] = await Promise.all([openCooker(), openCooker()]);
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click();
  const seeOnBoth = (text: string | RegExp) =>
    Promise.all([page, other].map((phone) => phone.getByText(text).last().waitFor()));
  async function increase(name: string, target: string) {
    await press(/^progress/);
    const wheel = page.getByRole('slider', { name });
    const read = () => wheel.getAttribute('aria-valuetext');
    for (let shown = await read(); shown !== target; shown = await read()) {
      await wheel.press('ArrowUp');
      await expect.poll(read).not.toBe(shown);
    }
    await press(/^set$/i);
  }

  for (const losesWifi of [false, true]) {
    await press('Plan A Cook');
    await press(/^Quick Set/);
    // Only choose the settings for the first stew. The app keeps them for the second one.
    if (!losesWifi) {
      await press(/^mode/);
      await choose('Pressure');
      await press(/^auto release/);
      await choose('Natural');
      await increase('hours', '1');
    }
    await press('Start');
    await page.getByText('Press Start/Stop on Cooker').waitFor();
    await changeCooker({ press: 'start' });
    await seeOnBoth('Building Pressure');
    await page.getByText('Set Manual Cook').waitFor({ state: 'hidden' });

    await passTime(12);
    await seeOnBoth('Pressure Cooking');
    // The user enters the remaining time, not the total cooking time.
    const minutes = losesWifi ? 12 : 11;
    await increase('minutes', String(minutes));
    await seeOnBoth(new RegExp(`^01:(${minutes}|${minutes - 1}):`));
    if (losesWifi) {
      await changeCooker({ isOnWifi: false });
      await seeOnBoth('Reconnect Torvel Cooker');
    }
    await passTime(72);
    if (losesWifi) await changeCooker({ isOnWifi: true });
    await seeOnBoth('Pressure Releasing');
    await passTime(15);
    await seeOnBoth('Keeping Warm');

    await other.getByRole('button', { name: 'End Cook' }).click();
    await other.getByRole('button', { name: 'End', exact: true }).click();
    await seeOnBoth('Tap To Get Started');
    expect(await findAppliance('cooker')).toMatchObject({ state: 'standby' });
  }
});
