/*
 * Checks in a browser which buttons the cook drawers offer to users with different rights to
 * somebody else's cook, and what those buttons do. Most tests go through open, which fills a store
 * with one oven and one paused cook, renders the dialog stage and then shows the drawer. They read
 * the buttons from the page, change the state by dispatching actions and wait for the page to
 * follow. Dialogs live outside the single test, so they are closed after each one.
 */
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { Errors } from '@/base/errors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { slices } from '@/state/slices';
import { answerStatusRequests } from '@/testing/answerStatusRequests';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * The IDs that tie the drawers, the process and the session together. All of them must refer to
 * the same cook, or useOvenCook finds no session.
 */
const cook = { deviceId: 'oven', sessionId: 'pie' };

const drawers = {
  status: () =>
    modalPortal.show('DeviceStatusDrawer', {
      device: { device_id: 'oven', category_id: '4', device: { model_number: 'TV11' } },
      onReconnect: vi.fn(),
    }),
  idle: () => modalPortal.show('IdleWarningDrawer', cook),
  nearby: () => modalPortal.show('LocalAckRequiredDrawer', cook),
  probe: () => modalPortal.show('ProbeDisconnectedDrawer', cook),
  trouble: () => modalPortal.show('GlobalErrorDrawer'),
};

/** Opens a drawer for Ann. It is about Bob's cook, a pie in a paused oven. */
function open(drawer: keyof typeof drawers, role: string, joined: string[] = [], report?: DeviceRecord) {
  // One session that suits every drawer. The timer of 60 keeps the drawer for the local
  // confirmation from closing itself, the paused state gives the probe drawer its button to end
  // the cook, and the warning marks the cook as idle.
  const session = {
    session_id: 'pie',
    state: 'SESSION_STATE_PAUSE',
    operating_warning: OPERATING_WARNING.IDLE_WARNING,
    local_ack_timer: 60,
    state_remaining_time: 300,
  };
  const device = { device_id: 'oven', category_id: '4', device: { model_number: 'TV11' }, role };
  const app = startTestStore<typeof slices>({
    state: {
      Auth: { user: { user_id: 'ann' } },
      Device: { uniqueDevices: { oven: { ...device, is_wifi_connected: true } } },
      Process: { uniqueProcesses: { pie: { ...cook, model_number: 'TV11', cookingSessions: [session] } } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: 'connected' },
    },
    families: [answerStatusRequests(report)],
  });
  // The alert belongs to the same oven, so its buttons depend on the same rights as those of the
  // other drawers.
  const alert = {
    code: 'ow_9',
    deviceId: 'oven',
    title: 'Pressure Is Not Building',
    params: { deviceId: 'oven' },
  };
  const buttons = ['Resume Cooking', 'End Recipe'].map((text) => ({ text, color: 'neutral' as const }));
  app.dispatch(globalErrorActionCreators.setError({ id: 'alert', error: { ...alert, buttons } }));
  // Storing the alert isn't enough. The drawer shows the one whose key is set here.
  app.dispatch(globalErrorActionCreators.setShowKey('alert'));
  // Answers each query on the spot with a history in which Bob started the cook. No request leaves
  // the test, and the joined list decides whether Ann counts as a participant.
  const link = new ApolloLink(() => of({ data: createCookHistoryResponse({ starter: 'bob', joined }) }));
  renderView(
    <ApolloProvider client={new ApolloClient({ cache: new InMemoryCache(), link })}>
      <DialogStage store={app.store} />
    </ApolloProvider>,
  );
  // The stage has to be rendered before a dialog is shown on it.
  drawers[drawer]();
  return app;
}

/**
 * Returns the button texts in page order. Buttons without text, such as those with just an icon,
 * are left out.
 */
const readButtons = () =>
  page
    .getByRole('button')
    .elements()
    .flatMap((button) => button.textContent || []);

afterEach(closeDialogs);

// The lists are compared exactly and in order, so a surplus button fails the test as much as a
// missing one.
test.each<[keyof typeof drawers, string[]]>([
  ['status', ['End Cook', 'Cancel']],
  ['idle', ["I'm Here"]],
  ['nearby', ['End Cook', 'Got it']],
  ['probe', ['End Cook']],
  ['trouble', ['Resume Cooking', 'End Recipe']],
])('the drawer "%s" has all its buttons for a user who may control the oven', async (drawer, buttons) => {
  open(drawer, 'CONTROL');
  await vi.waitFor(() => expect(readButtons()).toEqual(buttons));
});

test.each(Object.keys(drawers) as (keyof typeof drawers)[])(
  'the drawer "%s" can only be closed by a user who may only view the oven',
  async (drawer) => {
    const { actions } = open(drawer, 'VIEW');
    // Waiting is necessary because the rights depend partly on the cook history, which arrives
    // after the first render.
    await vi.waitFor(() => expect(readButtons()).toEqual(['Got it']));
    await page.getByRole('button', { name: 'Got it' }).click();
    await vi.waitFor(() => expect(readButtons()).toEqual([]));
    // Looks through the recorded actions for commands to end, cancel or delay the cook and for
    // taps on alert buttons. A drawer that merely closes must leave none of them.
    expect(actions.filter(({ type }) => /END_COOK|CANCEL_COOK|DELAY_COOK|BUTTON_TAP/.test(type))).toEqual([]);
  },
);

test('an alert stops offering to resume a cook that has been ended meanwhile', async () => {
  const app = open('trouble', 'CONTROL');
  await vi.waitFor(() => expect(readButtons()).toEqual(['Resume Cooking', 'End Recipe']));
  // Standby means that the oven has nothing left to resume, so both offers have to give way to a
  // plain closing button.
  const state = { operating_state: OPERATING_STATE.STANDBY };
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { state } }));
  await vi.waitFor(() => expect(readButtons()).toEqual(['Got it']));
});

test('no error appears if the oven has accepted "I\'m Here" but its response was lost', async () => {
  // Removes a toast that an earlier test may have left, which would otherwise fail the check at
  // the end.
  toasts.hide();
  // The oven's next status report gives the cook 600 seconds instead of 300. This shows that the
  // command took effect although no response came.
  const patient = { session_id: 'pie', state_remaining_time: 600 };
  const app = open('idle', 'CONTROL', [], { cooking_sessions: [patient] });
  await page.getByRole('button', { name: "I'm Here" }).click();
  const command = app.actions.find(deviceActionCreators.delayCook.match);
  // Responses are stored under a key made of the request ID and the device ID. The ID is taken
  // from the recorded action, because it is created at the press.
  const requestId = commandResponseKey(command?.payload.requestId ?? '', 'oven');
  // The command ends with a timeout. The drawer must then rely on the oven's report, so it closes
  // as after a success and shows no error.
  const status = { loading: false, error: Errors.RequestTimedOut().promiseError };
  app.dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(toasts.getShown()).toBeUndefined();
});

test('a guest who has joined a cook may end it, even with view-only access', async () => {
  // The same role leaves just "Got it" in the test above. The difference here comes from Ann's
  // entry in the joined list.
  open('nearby', 'VIEW', ['ann']);
  await vi.waitFor(() => expect(readButtons()).toEqual(['End Cook', 'Got it']));
});

test('the question whether to resume a recipe warns if that would end another cook', async () => {
  const app = startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices: { pot: { device_id: 'pot', device: { model_number: 'TP21-6-WIFI' } } } },
    },
  });
  const { setError, setShowKey } = globalErrorActionCreators;
  // The question concerns a recipe on a pot that reports no cook of its own at first.
  const params = { deviceId: 'pot', recipeId: 'stew', guidedId: 'stew-1' };
  const error = {
    code: 'gc_unlink_warning',
    deviceId: 'pot',
    params,
    title: 'Cooking Was Stopped',
    buttons: [],
  };
  app.dispatch(setError({ id: 'alert', error }));
  app.dispatch(setShowKey('alert'));
  renderView(<DialogStage store={app.store} />);
  drawers.trouble();
  await expect.element(page.getByText('Cooking Was Stopped')).toBeVisible();
  const warning = 'Resuming the recipe will end that cook';
  // Checked before the update, so that the text found later can't have been there from the start.
  expect(document.body.textContent).not.toContain(warning);
  // A guest starts another cook while the question is shown.
  const state = { session_id: 9, operating_state: OPERATING_STATE.COOKING };
  // The drawer is already open, so the warning can appear only if the drawer keeps following the
  // state of the pot.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state } }));
  await vi.waitFor(() => expect(document.body.textContent).toContain(warning));
});
