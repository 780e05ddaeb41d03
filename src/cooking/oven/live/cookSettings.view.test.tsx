/*
 * Checks in a browser what the settings sheet offers for a cook with a probe. `openSettings` fills
 * a store with the cook, renders the sheet and opens it. The tests then press rows and read the
 * dialogs as a user would, finding them by role and accessible name.
 */
import { View } from 'react-native';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { StateReason } from '@/base/catalogue/ovenStates';
import { methods, startOvenCook } from '@/cooking/oven/active/testing';
import { deviceActionCreators } from '@/state/device/actions';
import { DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { CookSettings } from './CookSettings';

// Loaded before the tests, so that waiting for a drawer doesn't include loading it.
await preloadDialogs('TempPickerDrawer', 'TimePickerDrawer');

/** Opens the settings of a cook with a probe, which may belong to another user. */
async function openSettings(cook: object, isOwnProbe: boolean) {
  const probe = { probe_address: 'probe', target_temp: 135, remove_temp: 130 };
  // `cook` is spread last and replaces whole fields. A test that passes `settings` must therefore
  // repeat the cooking methods and the probe.
  const oven = startOvenCook({
    cook: { temp_based: 1, settings: { cooking_methods: [methods.bake], probe }, ...cook },
  });
  // Without this record the cook still names the probe's address, but the store doesn't know the
  // probe. That is the guest's case.
  if (isOwnProbe) {
    const record = { address: 'probe', name: 'Probe 1' };
    oven.dispatch(deviceActionCreators.updateProbe({ probeAddress: 'probe', probe: record }));
  }
  renderView(
    <DialogStage store={oven.store}>
      <View style={{ flex: 1 }}>
        <CookSettings deviceId="oven" isActiveStep={false} isDisabled={false} analytics={{}} />
      </View>
    </DialogStage>,
  );
  await page.getByText('Cook Settings').first().click();
}
/**
 * Takes a pattern because a row's accessible name holds its value after the label, such as 135
 * after "Target Temp".
 */
const setting = (name: RegExp) => page.getByRole('button', { name });

test('raising the target of finished food asks for how long to continue', async () => {
  const done = { state: 'SESSION_STATE_COOKING_DONE', state_reason: StateReason.WAITING_FOOD_REMOVAL };
  await openSettings(done, true);
  await setting(/^Target Temp/).click();
  const wheel = page.getByRole('slider', { name: '°F' });
  await expect.element(wheel).toBeVisible();
  // Key presses go to the focused element, so the wheel needs the focus first.
  (wheel.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  // The name matches parts of longer names too, such as "Cook Settings", so the last match is
  // taken.
  await page.getByRole('button', { name: 'Set' }).last().click();
  await expect.element(page.getByRole('dialog', { name: 'Add Time' })).toBeVisible();
});

test("a guest can change the target of another user's probe, but no time", async () => {
  await openSettings({}, false);
  await expect.element(setting(/^Target Temp.*135/)).toBeVisible();
  // `query` doesn't wait. The check means something only because the temperature row is already
  // visible.
  expect(setting(/^Time/).query()).toBeNull();
});

test("if the removal temperature isn't set, the row and the wheel show the target", async () => {
  // A removal temperature of 0 counts as not set, so 165 is expected in both places.
  const probe = { probe_address: 'probe', target_temp: 165, remove_temp: 0 };
  await openSettings({ settings: { cooking_methods: [methods.bake], probe } }, true);
  await setting(/^Advanced Probe Settings/).click();
  await setting(/^Remove.*165/).click();
  await expect.element(page.getByRole('slider', { name: '°F' })).toHaveAttribute('aria-valuetext', '165');
});
