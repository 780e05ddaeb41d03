/*
 * Tests the drawer in a browser with a real store and a simulated cooker. A helper opens the
 * drawer, answers the first zeroing and returns functions that play the cooker's part: report a
 * weight, confirm a zeroing, or drop the connection. The tests then compare what is on the screen
 * with the Bluetooth writes and other actions that the store recorded.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { scaleActionCreators } from '@/state/scale/actions';
import type { slices } from '@/state/slices';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { colors } from '@/ui/design/tokens/colors';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

afterEach(closeDialogs);

type Props = Omit<DialogProps['ScaleDrawer'], 'deviceId'>;

/** Opens the drawer for a connected cooker. The test controls the scale's reports. */
async function openScale(props: Props = {}, { isGram = true } = {}) {
  // The cooker stores 1 for grams and 0 for ounces.
  const system = { weight_unit: Number(isGram) };
  const cooker = { is_bt_connected: 1, device: { model_number: 'TP21-6-WIFI' }, system };
  const app = startTestStore<typeof slices>({
    state: { Device: { uniqueDevices: { pot: cooker } }, Bluetooth: { btState: 'on' } },
  });
  renderView(<DialogStage store={app.store} />);
  const { modalID } = modalPortal.show('ScaleDrawer', { deviceId: 'pot', ...props });
  // This button exists only while the cooker is connected, so its appearance shows that the drawer
  // is open and has found the connection.
  await expect.element(page.getByRole('button', { name: 'Zero' })).toBeVisible();

  const getWrites = () =>
    app.actions.filter(bluetooth.write.match).map(({ payload: { updates, values } }) => [updates, values]);
  /** Reports that the scale has been zeroed. */
  const finishZeroing = () => {
    // The answer carries the id of the latest write, so call this only after the write that it
    // should confirm.
    const { requestId } = app.actions.findLast(bluetooth.write.match)?.payload ?? {};
    const results = [{ update: 'tare_scale', status: 'fulfilled' as const }];
    app.dispatch(withMeta(bluetooth.writeSuccess(results), { requestId }));
  };
  const weigh = (weight: number) => app.dispatch(scaleActionCreators.updateWeight(weight));
  const setLink = (isConnected: boolean) =>
    app.dispatch(
      deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_bt_connected: isConnected } }),
    );
  // Opening the drawer zeroes the scale. Wait for that write before answering it, or there would
  // be no request id to answer with. Each test thus starts with one write already in the list.
  await vi.waitFor(() => expect(getWrites()).toHaveLength(1));
  finishZeroing();
  return { ...app, modalID, getWrites, finishZeroing, weigh, setLink };
}

const reading = (text: string) => page.getByText(text, { exact: true });

function toRgb(color: string) {
  // Computed styles give colours as decimal numbers, while the tokens are hexadecimal. For
  // example, #ff8000 becomes rgb(255, 128, 0).
  const [red, green, blue] = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
  return `rgb(${red}, ${green}, ${blue})`;
}

// The three colours are those of the weight, the target and the bowl's border. The rows lie on
// both sides of the limits. At exactly 95 the border has changed but the target's text has not,
// because the bowl includes the limit and the text excludes it. At 105 both count as overfilled.
test.each([
  [94, ['primary', 'text', 'text'], ''],
  [95, ['primary', 'text', 'primary'], ''],
  [96, ['primary', 'primary', 'primary'], ''],
  [105, ['error', 'text', 'danger'], 'Overfilled'],
  [-3, ['error', 'text', 'text'], 'Negative value. Press "Zero" to reset the scale.'],
] as const)('%i of 100 g have the colours %j and the hint "%s"', async (weight, textColors, hint) => {
  // A target of 0 is displayed as 100, which also makes the weights in the table equal to
  // percentages.
  const { weigh } = await openScale({ target: 0 });
  weigh(weight);
  const target = page.getByText('/ 100 gr (MAX)', { exact: true });
  await expect.element(reading(`${weight} / 100 gr (MAX)`)).toBeVisible();
  const text = reading(`${weight} / 100 gr (MAX)`).element();
  // The bowl has no role or text, so it is found by its border, which is 1 px wide at the bottom.
  const bowl = [...document.querySelectorAll('div')].find(
    (element) => getComputedStyle(element).borderBottomWidth === '1px',
  ) as Element;
  expect(target.elements()).toHaveLength(1);
  expect([
    getComputedStyle(text).color,
    getComputedStyle(target.element()).color,
    getComputedStyle(bowl).borderBottomColor,
  ]).toEqual(textColors.map((name) => toRgb(colors.dark[name])));
  if (hint) await expect.element(page.getByText(hint)).toBeVisible();
});

const ingredients = ['Flour', 'Sugar', 'Butter'].map((name) => ({ ingredientId: name, name, target: 200 }));

// The cooker is set to ounces here, yet the readings are expected in grams.
test('each ingredient keeps its own weight, even if the user changes pages quickly', async () => {
  const { weigh, finishZeroing, getWrites } = await openScale(
    { hasMutiplyScale: true, ingredients, isGC: true },
    { isGram: false },
  );
  weigh(120);
  await expect.element(reading('120 / 200 gr')).toBeVisible();
  await page.getByRole('radio', { name: 'Sugar' }).click();
  // The scale still reports the old weight until it has been zeroed.
  weigh(121);
  // This page change comes before the zeroing for Sugar is confirmed. The 121 reported in between
  // must not be counted for Sugar or Butter.
  await page.getByRole('radio', { name: 'Butter' }).click();
  await expect.element(reading('0 / 200 gr')).toBeVisible();
  finishZeroing();
  weigh(30);
  await expect.element(reading('30 / 200 gr')).toBeVisible();
  const zeroings = () => getWrites().filter(([updates]) => String(updates).includes('tare_scale')).length;
  // One zeroing is from opening the drawer, and the two quick page changes share the other.
  expect(zeroings()).toBe(2);

  await page.getByRole('radio', { name: 'Flour' }).click();
  finishZeroing();
  await expect.element(reading('120 / 200 gr')).toBeVisible();
  await expect.element(page.getByText('1/3')).toBeVisible();
  await page.getByRole('radio', { name: 'Sugar' }).click();
  await expect.element(reading('0 / 200 gr')).toBeVisible();
  await page.getByRole('radio', { name: 'Butter' }).click();
  await expect.element(reading('30 / 200 gr')).toBeVisible();
  // Three more page changes have added just one zeroing, since no weight was reported in the
  // meantime.
  expect(zeroings()).toBe(3);
  await page.getByRole('button', { name: 'Zero' }).click();
  await expect.element(reading('0 / 200 gr')).toBeVisible();
});

test('weight that was added while the scale was disconnected is included', async () => {
  const { weigh, setLink, getWrites } = await openScale({ target: 500 });
  weigh(300);
  await expect.element(reading('300 / 500 gr (MAX)')).toBeVisible();
  setLink(false);
  await expect.element(page.getByRole('button', { name: 'Connect' })).toBeVisible();
  setLink(true);
  await expect.element(reading('300 / 500 gr (MAX)')).toBeVisible();
  weigh(420);
  await expect.element(reading('420 / 500 gr (MAX)')).toBeVisible();
  // The second write turns the reports on again but doesn't zero the scale. Zeroing it would lose
  // the 300 g in the bowl, and the later report of 420 would no longer be the total.
  expect(getWrites()).toEqual([
    [
      ['quick_scale_update', 'tare_scale'],
      [1, 1],
    ],
    [['quick_scale_update'], [1]],
  ]);
});

// 142 g are 5.0 oz and 200 g are 7.1 oz. The text function gets 142, which is above its limit of
// 100. If it got ounces, it would still return the text for one chop.
test('weights are displayed in ounces but reported in grams', async () => {
  const onDone = vi.fn();
  const onWeightChange = vi.fn();
  const scaleText = (weight: number) => (weight > 100 ? 'Two chops' : 'One chop');
  const { weigh, actions } = await openScale(
    { target: 200, scaleText, onDone, onWeightChange },
    { isGram: false },
  );
  await expect.element(page.getByText('One chop')).toBeVisible();
  weigh(142);
  await expect.element(reading('5.0 / 7.1 oz (MAX)')).toBeVisible();
  await expect.element(page.getByText('Two chops')).toBeVisible();
  expect(onWeightChange).toHaveBeenLastCalledWith(142);

  // Ounces are already selected, so the first press must not send anything. Only the change to
  // grams appears in the expected actions.
  await page.getByRole('radio', { name: 'oz' }).click();
  await page.getByRole('radio', { name: 'gr' }).click();
  expect(actions.filter(deviceActionCreators.updateSystem.match).map(({ payload }) => payload)).toEqual([
    { deviceId: 'pot', payload: { weight_unit: 1 }, command: 'system' },
  ]);
  await page.getByRole('button', { name: 'Continue' }).click();
  expect(onDone).toHaveBeenCalledExactlyOnceWith(142);
});

// Covers the button in the drawer, its close control and a call from outside, since each of them
// has to end the reports exactly once.
test.each(['Done', 'Close', 'other code'])(
  'the scale stops once when the drawer is closed by %s',
  async (trigger) => {
    const { modalID, getWrites, actions } = await openScale({ isWeightScale: true });
    if (trigger === 'other code') dialogs.hide(modalID);
    else await page.getByRole('button', { name: trigger }).click();
    await expect.poll(() => dialogs.getListed()).toEqual([]);
    // The first write is the one from opening the drawer. After it, a single write that turns the
    // reports off is expected.
    await expect.poll(() => getWrites().slice(1)).toEqual([[['quick_scale_update'], [0]]]);
    expect(actions.filter(bluetooth.stopNotification.match)).toHaveLength(1);
  },
);
