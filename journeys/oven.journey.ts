/*
 * Cooks a chicken and a toast in the simulated oven, steering both the app and the oven's door,
 * start key and time. Conditions are read from the simulator and texts from the page, so the test
 * notices when one doesn't follow the other. The app is closed during both cooks and must find
 * them again when reopened. The chicken's cook has two functions and a probe; the toast begins
 * only after it is finished and the oven is idle.
 */
import { expect, test } from 'vitest';
import { type Appliance, createKitchenControls, findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control, pressOrAwaitNext } from './phone.ts';

interface Oven extends Appliance {
  stage: string | null;
  cook: { method_id: string; settings: { cooking_methods: { method_id: string; cooking_time?: number }[] } };
}

test('a chicken is cooked in two modes by probe, and a toast by shade, also while the app is closed', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { see, moveProbes } = await createKitchenControls(page);
  await moveProbes(1, { food: 'chicken', place: 'mini oven' });

  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  const getOven = () => findAppliance<Oven>('oven');
  const { id } = await getOven();
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  /** Advances the oven by a minute at a time until it meets the condition. */
  async function passUntil(isMet: (oven: Oven) => boolean) {
    await control('POST', 'kitchen', { speed: 60 });
    // The condition is tested before time is passed, so one that is already met costs no pass.
    // After 181 passes without it the loop throws instead of running forever.
    for (let minutes = 0; !isMet(await getOven()); minutes++) {
      if (minutes > 180) throw new Error('The oven takes too long');
      await control('POST', 'kitchen', { pass: 1 });
    }
    await control('POST', 'kitchen', { speed: 1 });
  }
  const setDoor = (door: 'open' | 'closed') => change({ door });
  async function start() {
    await press('Start');
    const next = page
      .getByText(/^Tap Start/)
      .filter({ visible: true })
      .first();
    // The tip may not come at all, so the next page is accepted as well.
    await pressOrAwaitNext(page.getByRole('button', { name: 'Got It' }), next);
    await next.waitFor();
    await change({ press: 'start' });
  }
  /** Closes the app, runs `action`, and reopens the app. */
  async function reopenAfter(action: () => Promise<unknown>) {
    // Taken before leaving, as the page's address is about:blank afterwards.
    const address = page.url();
    await page.goto('about:blank');
    await action();
    await page.goto(new URL('/', address).href);
    await press(/^Mini Oven/);
  }

  await press(/^Mini Oven/);
  await press(/^Bake/);
  await press('Link Probe');
  await page.getByText('Add Function').click();
  await press('Air Fry');
  await see('Transition Temp');
  await press('Off');
  await press('Continue');
  await start();

  await see('Preheating until 350°F');
  await passUntil(({ stage }) => stage === 'insertion');
  await see('Insert Food');
  await setDoor('open');
  await setDoor('closed');
  await see('Target 145°F');
  await setDoor('open');
  await see('Close Oven Door');
  await setDoor('closed');
  await page.getByText('Close Oven Door').waitFor({ state: 'hidden' });

  // Entry 0 is Bake and entry 1 the added Air Fry, so the change between the two happens while the
  // app is closed.
  await reopenAfter(() =>
    passUntil(({ cook }) => cook.method_id === cook.settings.cooking_methods[1]?.method_id),
  );
  await see('Air Frying');
  await passUntil(({ stage }) => stage === 'keepWarm');
  await see('Up Next: Keep Warm');
  await see('Keeping Warm');
  await press('Finish');
  await see('Tap to Start');
  // The stage is null when no cook is running.
  await expect.poll(async () => (await getOven()).stage).toBeNull();

  await press(/^Functions/);
  await press('Toast');
  await page.getByRole('slider', { name: 'Shade' }).press('ArrowRight');
  await start();
  await see('Shade 4');
  const getSeconds = async () => (await getOven()).cook.settings.cooking_methods[0]?.cooking_time;
  // Three presses add 45 seconds to the 210 of this shade, which makes 255.
  for (let presses = 0; presses < 3; presses++) await press('+15s');
  await expect.poll(getSeconds).toBe(255);
  await reopenAfter(() => control('POST', 'kitchen', { pass: 60 }));
  await see('Shade 4');
  await passUntil(({ stage }) => stage === 'complete');
  await press(/^Tap to Finish/);
  await see('Tap to Start');
});
