/*
 * Renders probe cards against a real store in a browser and checks what users see, hear from a
 * screen reader and cause by pressing. `open` starts an app from scenarios keyed by probe address,
 * and `Card` reads the probe and its cook from the store, so a dispatched action reaches a card as
 * it would in the app. Effects are observed through the recorded actions, the mocked navigation,
 * the modal portal and the toasts. The mocks are shared by the tests and have to be reset after
 * each one.
 */
import { ApolloLink } from '@apollo/client';
import { NavigationContext } from '@react-navigation/native';
import { Profiler } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { type ProbeDisplay, ProbeDisplayEnum } from '@/base/catalogue/probeDisplay';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigateAction } from '@/navigation/navigateAction';
import { useAppSelector } from '@/state/access/hooks';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import type { CommandStatus } from '@/state/commandCenter/types';
import { deviceActionCreators } from '@/state/device/actions';
import { probeSelector } from '@/state/device/probeSelectors';
import { processActionCreators } from '@/state/process/actions';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { renderView } from '@/testing/renderView';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ProbeDisplayCardContainer } from './ProbeDisplayCardContainer';
import { HUB, type ProbeCardScenario, probeCardScenarios, startAppWithProbes } from './testing';

/** Mock of the navigation of the page with the cards. */
const navigation = { dispatch: vi.fn(), isFocused: () => true, addListener: () => () => {} };
// Mock a cloud without records of cooks.
graphqlClient.setLink(new ApolloLink(() => of({ data: { sessionsCookingHistory: [] } })));

afterEach(() => {
  // The navigation mock is created once for all tests, so presses recorded in one test would
  // otherwise count in the next.
  navigation.dispatch.mockClear();
  vi.restoreAllMocks();
});

/**
 * Connects the container to the store by address, in place of the page that normally passes the
 * props. The address "standby" also means that the phone can't receive readings. Without that, an
 * undocked probe that sends readings would show `liveReading`.
 */
function Card({ address, variant }: { address: string; variant: 'full' | 'compact' }) {
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress: address })) ?? {};
  const session = useAppSelector((state) => getProbeSession(uniqueProcessesSelector(state), address));
  return (
    <ProbeDisplayCardContainer
      deviceId={HUB}
      probe={probe}
      session={session}
      variant={variant}
      isBluetoothAvailable={address !== 'standby'}
    />
  );
}

/** Renders the cards of a hub's probes. `shown` contains what the hub reports, keyed by the probe's address. */
function open(
  shown: Partial<Record<string, ProbeCardScenario>>,
  {
    variant = 'full',
    ...kitchen
  }: { variant?: 'full' | 'compact' } & Parameters<typeof startAppWithProbes>[1] = {},
) {
  // The order of the keys in `shown` matters to the tests: the card of the second address is found
  // as "Probe 2".
  const app = startAppWithProbes(shown, kitchen);
  // Collects the address of a card each time something inside its `Profiler` renders. Callers get
  // this same array, so it keeps growing after `open` has returned.
  const renders: string[] = [];
  renderView(
    <Provider store={app.store}>
      <NavigationContext value={navigation as never}>
        <View style={{ flex: 1 }}>
          {Object.keys(shown).map((address) => (
            <Profiler key={address} id={address} onRender={(id) => renders.push(id)}>
              <Card address={address} variant={variant} />
            </Profiler>
          ))}
        </View>
      </NavigationContext>
    </Provider>,
  );
  return { ...app, renders };
}

/** What a screen reader says for each card. Undefined for states in which the card isn't a button. */
const sentences: Record<ProbeDisplay, string | undefined> = {
  errorOverheat: 'Probe Overheating, Ribeye, Probe 1',
  errorSensorFail: 'Sensor Failure, Ribeye, Probe 1',
  errorInsertionWarning: 'Improper Insertion, Ribeye, Probe 1',
  errorDisconnected: 'Disconnected, Ribeye, Probe 1',
  errorOverheatNoSession: undefined,
  errorSensorFailNoSession: undefined,
  cookingWithOtherDevice: 'In Use with MiniOven, Go To Cook, Probe 1',
  gcLinked: 'Recipe In Progress, Go To Recipe, Probe 1',
  gcUnavailable: undefined,
  actionUndockProbe: 'Probe Charging, Undock probe to continue, Probe 1',
  actionStart: 'Place Food, Ribeye, Probe 1',
  actionTapToContinue: 'Remove Food, Ribeye, Probe 1',
  actionFinished: 'Cook Complete, Ribeye, Probe 1',
  actionResting: 'Resting, 9:30, Ribeye, Probe 1',
  cookingActive: '120°/135°, Remove in 14m, Ribeye, Probe 1',
  cookingCalculating: '120°/135°, Calculating..., Ribeye, Probe 1',
  liveReading: '72°, Live Reading, Probe 1',
  charging: 'Charging, Probe 1',
  disconnected: '---°, Disconnected, Probe 1',
  standby: 'Ready to Cook, Move probe closer to phone for live readings, Probe 1',
};

test.each(Object.values(ProbeDisplayEnum))(
  "a screen reader reads a probe's card as one sentence: %s",
  async (state) => {
    // The state's name is also the probe's address, which is how the `standby` case gets its
    // missing Bluetooth.
    open({ [state]: probeCardScenarios[state] });
    const name = sentences[state];
    if (name) await expect.element(page.getByRole('button', { name })).toBeVisible();
    else {
      // Covers the three states without a sentence: overheating and sensor failure without a cook,
      // and a recipe that isn't available to this user.
      const errorLabel = /^(Probe Overheating|Sensor Failure|Recipe In Use With Another Device), Probe 1$/;
      await expect.element(page.getByRole('group', { name: errorLabel })).toBeVisible();
      // Runs after the group has appeared, as an empty page would have no buttons either.
      expect(page.getByRole('button').elements()).toHaveLength(0);
    }
  },
);

test('"Done" sends a confirmation to the hub and doesn\'t press the card, which opens the cook', async () => {
  const { actions } = open({ probe: probeCardScenarios.actionStart });
  await page.getByRole('button', { name: 'Done, Place Food, Ribeye, Probe 1' }).click();
  // Other actions may be recorded as well, so the test looks for the confirmation among them
  // instead of comparing the whole list.
  expect(actions).toContainEqual(
    expect.objectContaining({
      type: 'DEVICE_ACK_COOK_ALERT',
      payload: expect.objectContaining({ alertId: 'remove' }),
    }),
  );
  // "Done" lies within the card's area, so its press must not count as a press of the card too.
  expect(navigation.dispatch).not.toHaveBeenCalled();

  // The counterpart to the check above: it shows that the mock does record a press of the card,
  // and that exactly one navigation follows.
  await page.getByRole('button', { name: 'Place Food, Ribeye, Probe 1' }).click();
  expect(navigation.dispatch.mock.calls).toEqual([
    [navigateAction('ThermometerActiveCook', { deviceId: HUB, probeAddress: 'probe' })],
  ]);
});

// Plays the hub's part by hand. The number of confirmations sent tells whether a press had an
// effect: one after the first press, still one after a press while busy, and two once the refusal
// has made the button usable again.
test('"Done" is busy until the hub responds, and a refusal shows an error', async () => {
  const { actions, dispatch } = open({ probe: probeCardScenarios.actionStart });
  const done = page.getByRole('button', { name: /^Done/ });
  // Answers the latest confirmation and returns how many were sent so far. The response has to be
  // stored under a key made from that request's id and the hub, or the button wouldn't find it.
  const answer = (status: CommandStatus) => {
    const sent = actions.filter(deviceActionCreators.ackCookAlert.match);
    const requestId = commandResponseKey(sent.at(-1)?.payload.requestId ?? '', HUB);
    dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
    return sent.length;
  };
  await done.click();
  answer({ loading: true });
  await expect.element(done).toHaveAttribute('aria-busy', 'true');
  // Pressed while the hub's response is pending, so this must not send a second confirmation. The
  // next line expects the count to be 1 still.
  await done.click();
  expect(answer({ loading: false, error: { code: -5, message: 'No' } })).toBe(1);
  // The toast follows the response with a delay, hence the polling.
  await expect.poll(() => toasts.getShown()?.text1).toBe('Command Failed');
  await done.click();
  expect(answer({ loading: true })).toBe(2);
});

test('a guest who may only view the cook has nothing to confirm', async () => {
  open({ probe: probeCardScenarios.actionStart }, { role: 'VIEW' });
  // Waiting for the card first gives the next check its meaning, since "Done" is also absent
  // before anything is rendered.
  await expect.element(page.getByRole('button', { name: 'Place Food, Ribeye, Probe 1' })).toBeVisible();
  expect(page.getByText('Done').elements()).toHaveLength(0);
});

test("with Bluetooth off an idle probe's card has a link to turn it on, and still opens the probe", async () => {
  // Replaces the modal with a stub, so that opening the probe is only recorded and nothing covers
  // the card.
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  const { actions } = open({ standby: {} }, { btState: 'off' });
  await page.getByRole('link', { name: 'Bluetooth' }).click();
  expect(actions).toContainEqual(expect.objectContaining({ type: 'BLUETOOTH_TURN_ON' }));
  // The link is inside the card, and pressing it must not open the probe as well.
  expect(show).not.toHaveBeenCalled();
  // The name lacks the hint about moving the probe closer that the sentence for `standby`
  // contains, because the card shows the Bluetooth link instead.
  await page.getByRole('button', { name: 'Ready to Cook, Probe 1' }).click();
  expect(show).toHaveBeenCalledOnce();
});

// The first card would have "Done" and the second one a time if they were full. The second card's
// name therefore goes straight from the temperatures to the cook's name.
test('a compact card has no button inside and no time', async () => {
  open(
    { start: probeCardScenarios.actionStart, cook: probeCardScenarios.cookingActive },
    { variant: 'compact' },
  );
  await expect.element(page.getByRole('button', { name: '120°/135°, Ribeye, Probe 2' })).toBeVisible();
  expect(page.getByText(/Done|Ambient|Remove in/).elements()).toHaveLength(0);
});

test.each([
  ['the recipe’s page', 'barbecue_chicken_from_the_grill', 'GuidedCookingV2'],
  ['the list of recipes if the document was deleted', 'soup', 'GuidedCookingV2RecipeList'],
])('the card of a recipe document opens %s', async (_, recipeKey, screen) => {
  // `recipeId` is cleared so that only the key of the document can lead to a page. The `guidedId`
  // marks the recipe as still running, which keeps the card in the state `gcLinked`.
  const document = { engine: 'v2', guidedId: 'chicken', recipeId: undefined, recipeKey };
  open({ probe: { session: { ...probeCardScenarios.gcLinked.session, ...document } } });
  await page.getByRole('button', { name: 'Recipe In Progress, Go To Recipe, Probe 1' }).click();
  expect(navigation.dispatch.mock.lastCall).toMatchObject([{ payload: { name: screen } }]);
});

test("a hub's cook that outlasts its recipe document opens as a normal cook", async () => {
  // Without a `guidedId` the recipe counts as over, and the cook no longer as guided. The card
  // then goes through the states of a normal cook.
  const document = { engine: 'v2', guidedId: undefined, recipeId: undefined };
  open({ probe: { session: { ...probeCardScenarios.gcLinked.session, ...document } } });
  // The card of a linked recipe doesn't mention the cook's name, so finding "Ribeye" already shows
  // that the card has left that state.
  await page.getByRole('button', { name: /Ribeye, Probe 1$/ }).click();
  expect(navigation.dispatch.mock.lastCall).toMatchObject([{ payload: { name: 'ThermometerActiveCook' } }]);
});

test("a long time text on a small phone doesn't break the temperatures", async () => {
  // The narrow width makes the temperatures and the time compete for one line.
  await page.viewport(288, 640);
  const rule = {
    notification_id: 'remove',
    notification_category: 10,
    condition: { internal_temp: { gte: 135 } },
  };
  const session = { ...probeCardScenarios.cookingActive.session, cooking_state_notifications: [rule] };
  open({ probe: { session } });
  const temperatures = page.getByText('120°/135°');
  await expect.element(temperatures).toBeVisible();
  await expect.element(page.getByText(/ in 14m/)).toBeVisible();
  // Temperatures that wrap onto a second line would exceed the 40 pixels checked below.
  const { height } = temperatures.element().getBoundingClientRect();
  expect(height).toBeLessThan(40);
  // `scrollWidth` exceeds `clientWidth` when content overflows, so this ensures that the time text
  // isn't cut off.
  expect(page.getByText(/ in 14m/).element().scrollWidth).toBeLessThanOrEqual(
    page.getByText(/ in 14m/).element().clientWidth,
  );
});

test('an idle probe offers to set up a cook with it', async () => {
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  open({ probe: probeCardScenarios.liveReading });
  // No name is given, so the press also relies on the card being the only button on the page.
  await page.getByRole('button').click();
  expect(show.mock.lastCall).toEqual(['ProbeCardDrawer', { deviceId: HUB, probeAddress: 'probe' }]);
});

test('confetti is shown once per cook', async () => {
  const { store } = open({ probe: probeCardScenarios.actionFinished });
  // The confetti animation is the only one that fills its area.
  const confetti = () => document.querySelector('svg[preserveAspectRatio$=slice]');
  // Wait for the animation to appear before waiting for it to go. Otherwise the check for null
  // could pass before it has started.
  await expect.poll(confetti).toBeTruthy();
  await expect.poll(confetti).toBeNull();
  // The flag is stored with the details of the cook and not in the card, so it outlasts the card
  // being unmounted.
  expect(store.getState().Process.sessionDetails['cook of probe']?.hasShownConfetti).toBe(true);
});

test('the card shows the name of the probe’s new cook, not of its last one', async () => {
  // Only the details of the last cook are left, with its summary already dismissed. The card
  // therefore shows a live reading, although the name "Steak" is still in the store.
  const { dispatch } = open({
    probe: { detail: { sessionName: 'Steak', targetTemp: 135, showCookSummary: false } },
  });
  await expect.element(page.getByText('Live Reading')).toBeVisible();
  // A running cook with its own id on the same probe. The address links it to the card, and the
  // target of 203 turns the headline into 120°/203°, so that neither the name nor the target can
  // come from the old details.
  const processObj = {
    ...probeCardScenarios.cookingActive.session,
    sessionId: 'brisket',
    deviceId: HUB,
    probe_address: 'probe',
    name: 'Brisket',
    target_temp: 203,
  };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'brisket', processObj }));
  await expect
    .element(page.getByRole('button', { name: '120°/203°, Remove in 14m, Brisket, Probe 1' }))
    .toBeVisible();
});

test("a probe's reading re-renders only its own card", async () => {
  const { dispatch, renders } = open({ one: {}, two: {}, three: probeCardScenarios.cookingActive });
  // Two of the cards show this text, hence `first()`. The polling below empties `renders` every
  // 200 ms until nothing was added in between, so renders from the start can't be mistaken for
  // effects of the reading.
  await expect.element(page.getByText('Live Reading').first()).toBeVisible();
  // Wait until the cards have stopped rendering.
  await expect.poll(() => renders.splice(0).length, { interval: 200 }).toBe(0);
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'two', probe: { internal_temp: 99 } }));
  await expect.element(page.getByText('99°')).toBeVisible();
  // A set, because the card may render more than once for a reading. What matters is that the
  // other two addresses are absent.
  expect(new Set(renders)).toEqual(new Set(['two']));
});
