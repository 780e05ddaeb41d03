import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new oven that was lost while it was paired comes to the Cook Control tab', {
  timeout: 240_000,
}, async () => {
  const { page, press, see, change } = await addAppliance('oven', 'Torvel MiniOven', ['Get Started!']);

  // Its first cook. The tips about its accessories close like any other tip.
  await page.getByRole('button', { name: /^Torvel MiniOven, (Stand By|Connected)/ }).click();
  await press(/^Air Fry/);
  await press('Start');
  await see(/^Tap Start/);
  await change({ press: 'start' });
  await see('Air Frying');
  await page.getByRole('button', { name: 'End Cook' }).waitFor();
});
