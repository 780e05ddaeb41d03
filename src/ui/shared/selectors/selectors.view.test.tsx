import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const range = { min: 75, max: 210 };
const key = (name: string) => page.getByRole('button', { name, exact: true });

afterEach(async () => {
  dialogs.hideAll();
  // Wait until all dialogs have closed. Otherwise one would appear in the next test.
  await expect.poll(dialogs.getListed).toEqual([]);
});

function openScreen() {
  const { store } = startTestStore();
  renderView(
    <DialogStage store={store}>
      <Text>A screen</Text>
    </DialogStage>,
  );
  return { onValueSet: vi.fn() };
}

test('a typed target replaces the suggestion, and an invalid one is rejected with the reason', async () => {
  const { onValueSet } = openScreen();
  modalPortal.show('TargetTempSelectorModal', {
    ...range,
    suggestedValue: 165,
    checkboxText: 'All',
    onValueSet,
  });
  await key('2').click();
  await expect.element(page.getByRole('group', { name: 'Target: 2°' })).toBeVisible();
  await expect.element(page.getByRole('status')).toHaveTextContent('2°');
  await key('Save').click();
  await expect.element(page.getByText('Range 75°F - 210°F')).toBeVisible();
  expect(onValueSet).not.toHaveBeenCalled();

  // After an error, the next digit starts a new number.
  await userEvent.keyboard('1355');
  await expect.element(page.getByRole('heading', { name: 'Target' })).toBeVisible();
  await page.getByRole('checkbox').click();
  await key('Save').click();
  expect(onValueSet).toHaveBeenCalledExactlyOnceWith(135, true);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a computer’s keyboard can enter a value, unless another dialog covers the keypad', async () => {
  const { onValueSet } = openScreen();
  modalPortal.show('RestTimeSelectorModal', { onValueSet });
  await expect.element(page.getByRole('group')).toBeVisible();
  await userEvent.keyboard('130');
  await page.getByRole('link', { name: 'Learn more.' }).click();
  const lesson = page.getByText('Thin cuts (steak, burger)');
  await expect.element(lesson).toBeInTheDocument();
  await userEvent.keyboard('7{Backspace}{Backspace}');
  await page.getByText('Close', { exact: true }).click();
  await expect.element(lesson).not.toBeInTheDocument();
  await expect.element(page.getByRole('group', { name: 'Rest Time: 1 Hr 30 Min' })).toBeVisible();
  await key('Save').click();
  expect(onValueSet).toHaveBeenCalledExactlyOnceWith(5400, false);
});

test('the user types ambient alerts in the chosen unit, and a deleted alert is removed', async () => {
  temperatureUnitSetting.setAppValue('celsius');
  const { onValueSet } = openScreen();
  modalPortal.show('AmbientAlertsSelectorModal', {
    initialBottomValue: 212,
    initialTopValue: 302,
    onValueSet,
  });
  await page.getByRole('radio', { name: 'Above: 150°' }).click();
  await userEvent.keyboard('{Backspace}{Backspace}');
  await key('Save').click();
  await expect.element(page.getByText('Range 0°C - 300°C')).not.toBeInTheDocument();
  await expect.element(page.getByText('Above Temp is Lower Than Below Temp')).toBeVisible();
  // The error must disappear when the user selects the other number.
  await page.getByRole('radio', { name: /^Below/ }).click();
  await page.getByRole('radio', { name: /^Above/ }).click();
  await expect.element(page.getByRole('heading', { name: 'Ambient Alerts' })).toBeVisible();
  await userEvent.keyboard('{Backspace}');
  await key('Save').click();
  expect(onValueSet).toHaveBeenCalledExactlyOnceWith({ bottom: 212, top: 0 }, false);
});

test('the longest rest time is 9:59', async () => {
  const { onValueSet } = openScreen();
  modalPortal.show('RestTimeSelectorModal', { onValueSet });
  await expect.element(page.getByRole('group')).toBeVisible();
  await userEvent.keyboard('999{Enter}');
  await expect.element(page.getByText('Max Time Allowed is 9:59')).toBeVisible();
  expect(onValueSet).not.toHaveBeenCalled();
  await userEvent.keyboard('959{Enter}');
  expect(onValueSet).toHaveBeenCalledExactlyOnceWith(35_940, false);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a temperature that isn’t changed is saved exactly, even if it was shown rounded', async () => {
  temperatureUnitSetting.setAppValue('celsius');
  const { onValueSet } = openScreen();
  modalPortal.show('TargetTempSelectorModal', { ...range, initialValue: 146, onValueSet });
  await expect.element(page.getByRole('group', { name: 'Target: 63°' })).toBeVisible();
  await key('Save').click();
  expect(onValueSet).toHaveBeenCalledExactlyOnceWith(146, false);
});

test.each([
  ['removeFromHeatTemp', '~3-6°C before final temp'],
  ['ambientAlerts', '105-135°C'],
] as const)('advice is given in Celsius if the user has chosen that unit: %s', async (type, advice) => {
  temperatureUnitSetting.setAppValue('celsius');
  openScreen();
  modalPortal.show('LearnMoreDrawer', { type });
  await expect.element(page.getByText(advice)).toBeInTheDocument();
});
