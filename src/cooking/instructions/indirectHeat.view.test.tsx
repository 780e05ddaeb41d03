/*
 * Presses a button in the indirect heat drawer, then the button of the same name in the matching
 * modal, and compares the recorded callbacks in order.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const checkBox = page.getByRole('checkbox', { name: "Don't show again" });

// Each row holds the button's name, whether the box is ticked first, and the drawer's expected
// calls. Close drops the tick: it reports nothing, although the box was ticked.
test.each([
  ['Continue', true, [['stay away', true], ['go on']]],
  ['Back', false, [['stay away', false]]],
  ['Close', true, []],
])('%s in the indirect heat dialogs reports what the user chose', async (name, isTicked, expected) => {
  const calls: unknown[][] = [];
  const { store } = startTestStore();
  renderView(<DialogStage store={store} />);
  const { promise } = modalPortal.show('IndirectHeatDrawer', {
    onContinue: () => calls.push(['go on']),
    setDontShow: (isChecked) => calls.push(['stay away', isChecked]),
  });
  await expect.element(checkBox).not.toBeChecked();
  if (isTicked) await checkBox.click();
  await page.getByRole('button', { name }).click();
  expect(await promise).toEqual({});
  expect(calls).toEqual(expected);

  const onClosed = vi.fn();
  if (name === 'Close') return;
  // Both callbacks feed one mock, which makes their order visible: Continue gives 'proceed' and
  // then false, Back just false.
  const modal = modalPortal.show('IndirectHeatModal', { onProceed: () => onClosed('proceed'), onClosed });
  await page.getByRole('button', { name }).click();
  await modal.promise;
  expect(onClosed.mock.calls).toEqual(name === 'Back' ? [[false]] : [['proceed'], [false]]);
});
