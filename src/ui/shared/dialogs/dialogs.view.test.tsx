import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { navigateAction } from '@/navigation/navigateAction';
import { navigationRef } from '@/navigation/navigationService';
import { batteryOptimization } from '@/platform/batteryOptimization';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { DialogHideContext } from '@/ui/design/controls/drawer/dialogHide';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { AppUpdateModal } from './AppUpdateModal';
import { BatteryOptimizationModal } from './BatteryOptimizationModal';
import { DeleteAccountDrawer } from './DeleteAccountDrawer';
import { DeprecatedModal } from './DeprecatedModal';

/** Renders a dialog with a function that closes it. The user's account has one oven. */
function renderDialog(dialog: ReactNode) {
  const hide = vi.fn();
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { D1: { device_id: 'D1', category_id: '4' } } },
      Screen: { screenLocation: 'CookControlMain' },
    },
  });
  renderView(
    <Provider store={app.store}>
      <DialogHideContext value={hide}>{dialog}</DialogHideContext>
    </Provider>,
  );
  return { ...app, hide };
}

test.each([
  [1, 1],
  [2, 0],
])(
  'after %i presses on the check box, closing the drawer calls onChecked %i times',
  async (presses, reports) => {
    const onChecked = vi.fn();
    renderDialog(
      <ModalHost components={modalPortalComponents}>
        <Text>A screen</Text>
      </ModalHost>,
    );
    const { modalID, promise } = modalPortal.show('InfoDrawer', { title: 'Tip', hasCheck: true, onChecked });
    await page.getByRole('checkbox').click();
    if (presses > 1) await userEvent.keyboard(' ');
    dialogs.hide(modalID);
    await promise;
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    expect(onChecked).toHaveBeenCalledTimes(reports);
  },
);

test.each([
  ['Not now', 'not_now', 0],
  ['Turn off', 'request_disable_optimization', 1],
])('the answer "%s" to the battery dialog is logged as %s', async (name, component_content, requests) => {
  const analytics = recordAnalytics();
  const requestSpy = vi.spyOn(batteryOptimization, 'RequestDisableOptimization').mockClear();
  const { hide } = renderDialog(<BatteryOptimizationModal />);
  const button = page.getByRole('button', { name });
  await expect.element(button).toBeVisible();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Click synchronously: waiting for the click would advance the clock.
  (button.element() as HTMLElement).click();
  expect(hide).toHaveBeenCalledOnce();
  expect(analytics.getEvents('general.click').at(-1)).toEqual({
    screen_name: 'CookControlMain',
    component_name: 'close_battery_optimization_modal',
    component_content,
    feature_code: 'battery_optimization_modal',
  });
  vi.advanceTimersByTime(499);
  expect(requestSpy).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(requestSpy).toHaveBeenCalledTimes(requests);
  vi.useRealTimers();
});

test('contacting the support instead doesn’t delete the account', async () => {
  const { hide, actions } = renderDialog(<DeleteAccountDrawer />);
  vi.spyOn(navigationRef, 'isReady').mockReturnValueOnce(true);
  const dispatch = vi.spyOn(navigationRef, 'dispatch').mockReturnValueOnce();
  await page.getByRole('link', { name: 'contact support' }).click();
  expect(dispatch.mock.calls).toEqual([[navigateAction('WriteUs')]]);
  expect(hide).toHaveBeenCalledOnce();
  expect(actions).toEqual([]);
  await page.getByRole('button', { name: 'Delete Account' }).click();
  expect(hide).toHaveBeenCalledTimes(2);
  expect(actions).toMatchObject([{ type: 'DELETE_USER' }]);
});

test('the update dialog names the appliance and closes even if there is no app store', async () => {
  const { hide } = renderDialog(<AppUpdateModal deviceId="D1" />);
  await expect.element(page.getByText(/version of your Oven is not supported/)).toBeVisible();
  await page.getByRole('button', { name: 'Update App' }).click();
  expect(hide).toHaveBeenCalledOnce();
});

function Screen({ onModalHide }: { onModalHide: () => void }) {
  const { value: isOpen, setTrue, setFalse } = useBoolean();
  return (
    <OverlayHost>
      <Text onPress={setTrue}>Delete comment</Text>
      <DeprecatedModal
        title="Sure?"
        buttons={[{ text: 'Cancel', onPress: setFalse }]}
        {...{ isOpen, onModalHide }}
      />
    </OverlayHost>
  );
}

test('only the screen closes its dialog, and is notified when the dialog has disappeared', async () => {
  const onModalHide = vi.fn();
  renderView(<Screen onModalHide={onModalHide} />);
  await page.getByText('Delete comment').click();
  await expect.element(page.getByText('Sure?')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(onModalHide).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByText('Sure?')).not.toBeInTheDocument();
  expect(onModalHide).toHaveBeenCalledOnce();
});
