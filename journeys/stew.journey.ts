import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { findAppliance } from './hubKitchen.ts';
import { logIn, openSignIn, sam } from './logIn.ts';
import { control } from './phone.ts';

async function openPot(): Promise<Page> {
  const page = await openSignIn();
  await logIn(page, sam);
  await page.getByText('Big Pot').first().click();
  await page.getByText('Tap To Get Started', { exact: true }).waitFor();
  return page;
}

test('two stews are set and changed on one phone and ended on another, the second by a pot that has lost the Wi-Fi', {
  timeout: 120_000,
}, async () => {
  await control('DELETE', 'state');
  const { id } = await findAppliance('cooker');
  const changePot = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const passTime = (minutes: number) => control('POST', 'kitchen', { pass: minutes * 60 });
  const [page, other] = await Promise.all([openPot(), openPot()]);
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click();
  const seeOnBoth = (text: string | RegExp) =>
    Promise.all([page, other].map((phone) => phone.getByText(text).last().waitFor()));
  async function turnUp(name: string, wanted: string) {
    await press(/^progress/);
    const wheel = page.getByRole('slider', { name });
    const read = () => wheel.getAttribute('aria-valuetext');
    for (let shown = await read(); shown !== wanted; shown = await read()) {
      await wheel.press('ArrowUp');
      await expect.poll(read).not.toBe(shown);
    }
    await press(/^set$/i);
  }

  for (const losesWifi of [false, true]) {
    await press('Plan A Cook');
    await press(/^Quick Set/);
    // The second stew is set as the first one was.
    if (!losesWifi) {
      await press(/^mode/);
      await choose('Pressure');
      await press(/^auto release/);
      await choose('Natural');
      await turnUp('hours', '1');
    }
    await press('Start');
    await page.getByText('Press Start/Stop on Cooker').waitFor();
    await changePot({ press: 'start' });
    await seeOnBoth('Building Pressure');
    await page.getByText('Set Manual Cook').waitFor({ state: 'hidden' });

    await passTime(12);
    await seeOnBoth('Pressure Cooking');
    // What is left from now on, and runs.
    const minutes = losesWifi ? 12 : 11;
    await turnUp('minutes', String(minutes));
    await seeOnBoth(new RegExp(`^01:(${minutes}|${minutes - 1}):`));
    if (losesWifi) {
      await changePot({ isOnWifi: false });
      await seeOnBoth('Reconnect Torvel Cooker');
    }
    await passTime(72);
    if (losesWifi) await changePot({ isOnWifi: true });
    await seeOnBoth('Pressure Releasing');
    await passTime(15);
    await seeOnBoth('Keeping Warm');

    await other.getByRole('button', { name: 'End Cook' }).click();
    await other.getByRole('button', { name: 'End', exact: true }).click();
    await seeOnBoth('Tap To Get Started');
    expect(await findAppliance('cooker')).toMatchObject({ state: 'standby' });
  }
});
