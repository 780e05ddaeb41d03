/*
 * Drives the dialog for removing a hub through a failed and a successful removal, and through
 * cancelling. The tests dispatch the outcomes themselves, so each state of the dialog can be
 * checked before the next outcome arrives. `open` prepares both tests and hands back the recorded
 * actions, the callback and the dialog's promise.
 */
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const own = { deviceId: 'hub' };
/**
 * The same error serves as the leftover in the initial state and as the new failure, so its
 * content can't tell the dialog which one to show.
 */
const failure = Errors.ServerError({ translationKey: 'errors:device.failedToRemove' }).promiseError;

function open() {
  const app = startTestStore({
    state: {
      Device: {
        uniqueDevices: { hub: { device: { model_number: 'TV12-4D-HUB' } } },
        removeDeviceState: { ...own, loading: false, data: null, error: failure },
      },
    },
  });
  renderView(
    <DialogStage store={app.store}>
      <Text>Details</Text>
    </DialogStage>,
  );
  const onSuccess = vi.fn();
  // The promise settles when the dialog closes, after a success as well as after Escape.
  const { promise } = modalPortal.show('RemoveDeviceModal', { ...own, onSuccess });
  return { ...app, onSuccess, promise };
}

test('an appliance is removed after a confirmation, and can be removed again after a failure', async () => {
  const { dispatch, actions: dispatched, onSuccess, promise } = open();
  const remove = page.getByRole('button', { name: 'Remove' });
  const alert = page.getByRole('alert');
  await expect
    .element(page.getByText(/^Removing your Torvel Quill .* factory reset the hub with a pin/))
    .toBeVisible();
  // The error of an earlier attempt isn't shown.
  await expect.element(alert).not.toBeInTheDocument();

  await remove.click();
  expect(dispatched).toEqual([actions.removeDevice(own)]);
  await expect.element(remove).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Cancel' })).toBeDisabled();
  dispatch(withMeta(actions.removeDeviceFailed(failure), own));
  await expect.element(alert.getByText(/^Failed to remove/)).toBeVisible();

  await remove.click();
  await expect.element(alert).not.toBeInTheDocument();
  // An outcome for another appliance must not complete this removal.
  dispatch(withMeta(actions.removeDeviceSuccess(), { deviceId: 'oven' }));
  expect(onSuccess).not.toHaveBeenCalled();
  // The hub leaves the state before its success arrives, so the dialog has to finish without its
  // record.
  dispatch(actions.deleteDevice('hub'));
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await promise;
  await vi.waitFor(() => expect(onSuccess).toHaveBeenCalledOnce());
});

test('cancelling the dialog keeps the appliance', async () => {
  const { actions: dispatched, onSuccess, promise } = open();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await promise;
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Escape must neither request a removal nor report a success.
  expect([dispatched, onSuccess.mock.calls]).toEqual([[], []]);
});
