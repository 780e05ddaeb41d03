import { test } from 'vitest';
import { addAppliance } from './newAppliance.ts';

test('a new oven can be added although its connection was lost during pairing', {
  timeout: 240_000,
}, async () => {
  const { page, press, see, change } = await addAppliance('oven', 'Torvel MiniOven', ['Get Started!']);

  // In an oven's first cook, tips about its accessories are shown. They close like other tips.
  await page.getByRole('button', { name: /^Torvel MiniOven, (Stand By|Connected)/ }).click();
  await press(/^Air Fry/);
  await press('Start');
  await see(/^Tap Start/);
  await change({ press: 'start' });
  await see('Air Frying');
  await page.getByRole('button', { name: 'End Cook' }).waitFor();
});
