/*
 * Plays through one case in a browser: the food is done, the user raises the probe's target, and a
 * dialog for adding time must follow. The cook and the probe record are put in the store before
 * the sheet is rendered.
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

await preloadDialogs('TempPickerDrawer', 'TimePickerDrawer');

test('who wants food that is done hotter is asked how long it shall roast on', async () => {
  // The wheel starts from the target of 135, so a single step up is already a raise.
  const probe = { probe_address: 'probe', target_temp: 135, remove_temp: 130 };
  const oven = startOvenCook({
    cook: {
      state: 'SESSION_STATE_COOKING_DONE',
      state_reason: StateReason.WAITING_FOOD_REMOVAL,
      temp_based: 1,
      settings: { cooking_methods: [methods.bake], probe },
    },
  });
  // Makes the probe known to the store under the address that the cook refers to.
  oven.dispatch(
    deviceActionCreators.updateProbe({ probeAddress: 'probe', probe: { address: 'probe', name: 'Probe 1' } }),
  );
  renderView(
    <DialogStage store={oven.store}>
      <View style={{ flex: 1 }}>
        <CookSettings deviceId="oven" isActiveStep={false} isDisabled={false} analytics={{}} />
      </View>
    </DialogStage>,
  );
  // The sheet's content is inert while closed, so the sheet has to be opened before a row can be
  // pressed.
  await page.getByText('Cook Settings').first().click();
  await page.getByRole('button', { name: /^Target Temp/ }).click();
  const wheel = page.getByRole('slider', { name: '°F' });
  await expect.element(wheel).toBeVisible();
  (wheel.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await page.getByRole('button', { name: 'Set' }).last().click();
  // `expect.element` retries until the dialog appears, which may be some time after the press.
  await expect.element(page.getByRole('dialog', { name: 'Add Time' })).toBeVisible();
});
