/*
 * Opens the oven's drawers through the real dialog portal and checks what their callers get back.
 * Each test first renders a stage with a fresh store, then shows a drawer by name and acts on its
 * buttons. Tests about countdowns replace the timers before they open a drawer and move the time
 * by hand. Open dialogs outlive a test, so they are closed after each one.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { navigateAction } from '@/navigation/navigateAction';
import { navigationRef } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import { DialogStage } from '@/testing/DialogStage';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { awaitStableValue, waitUntil } from '@/testing/waitUntil';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { areAccessoryTipsHidden, showAccessoryTips } from './accessoryTips';

/**
 * The address is what the drawer compares with the probes that the oven has scanned.
 */
const probe = { address: 'p', name: 'Roast' };
/**
 * Starts with one known probe by default. An empty record gives a user who has no probes.
 */
function openKitchen(probes: Record<string, typeof probe> = { p: probe }) {
  const app = startTestStore({
    state: { Device: { uniqueDevices: { oven: { device_id: 'oven' } }, accessories: { probes } } },
  });
  renderView(<DialogStage store={app.store} />);
  return app;
}
afterEach(() => {
  // Real timers come back first, even if a test failed while it controlled them.
  vi.useRealTimers();
  dialogs.hideAll();
});

const button = (name: string) => page.getByRole('button', { name });
/**
 * Clicks the element itself as soon as it is visible, so the press doesn't wait for the drawer to
 * stop moving.
 */
const press = async (name: string) => {
  await expect.element(button(name)).toBeVisible();
  (button(name).element() as HTMLElement).click();
};
/** From here on, the test controls the drawers' timers. */
const mockTimers = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
/**
 * Waits only until the button exists, not until it is visible.
 */
const shows = (name: string) => waitUntil(() => button(name).query());

// The second value is the expected result: closing by the user counts as having read the tips, but
// closing by other code or a failure doesn't.
test.each<[string, isRead: boolean, close: () => unknown]>([
  ['the user has pressed the button', true, () => press('Got it')],
  ['the user has closed the drawer', true, () => press('Close')],
  ['other code has closed all dialogs', false, () => dialogs.hideAll()],
  ['the drawer has failed', false, () => dialogs.failed(dialogs.getListed()[0]?.modalID ?? '')],
])('whether a cook may start after the tips if %s', async (_, isRead, close) => {
  openKitchen();
  const tips = showAccessoryTips({ safetyAlert: { text: 'The tray is hot.' } });
  await expect.element(page.getByText('The tray is hot.')).toBeVisible();
  // Lets the drawer finish rising, so that each case closes a fully open drawer.
  await awaitStableValue(() => button('Got it').element().getBoundingClientRect().top);
  close();
  expect(await tips).toBe(isRead);
});

test('the tips close by themselves after five seconds, or can be turned off', async () => {
  openKitchen();
  // Must come before the drawer opens, or its countdown would run on real time.
  mockTimers();
  const onRead = vi.fn();
  showAccessoryTips({ closeAutomatically: true, hasDontShowAgainButton: true }).then(onRead);
  await shows('Got it');
  // 4900 ms is just short of the 5000 ms countdown, and another 200 ms takes it past the end.
  await vi.advanceTimersByTimeAsync(4900);
  expect(onRead).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(onRead.mock.calls).toEqual([[true]]);
  // Running out of time lets the cook start but doesn't turn off the tips.
  expect(areAccessoryTipsHidden()).toBe(false);

  vi.useRealTimers();
  const again = showAccessoryTips({ hasDontShowAgainButton: true });
  await press('Do not show again');
  // Turning off the tips still counts as having read them, so this cook may start too.
  expect([await again, areAccessoryTipsHidden()]).toEqual([true, true]);
});

test('a cook with a lost probe starts once, when the probe has been found for three seconds', async () => {
  const app = openKitchen();
  mockTimers();
  const onContinueWithProbe = vi.fn();
  const open = () =>
    modalPortal.show('LostProbeConnectionDrawer', {
      deviceId: 'oven',
      probe,
      onContinueWithoutProbe: vi.fn(),
      onSelectDifferentProbe: vi.fn(),
      onContinueWithProbe,
    });
  // Reports which probes the oven sees, then waits for the button of the matching state: found if
  // the list has an entry, lost if it is empty.
  const report = async (scanned_probes: string[]) => {
    app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { scanned_probes } }));
    // Reports are rendered with the next frame.
    await vi.advanceTimersByTimeAsync(20);
    await shows(scanned_probes.length ? 'Continue to Cook Session' : 'Continue without Probe');
  };
  open();
  await shows('Continue without Probe');
  await report(['p']);
  expect(app.actions).toContainEqual(
    deviceActionCreators.startScanProbes({ deviceId: 'oven', duration: 7200 }),
  );
  // The probe is found for 2000 ms, lost, and then found for 2900 ms. That is more than 3000 ms in
  // total, but the countdown starts again after each loss, so nothing has been called yet.
  await vi.advanceTimersByTimeAsync(2000);
  await report([]);
  await vi.advanceTimersByTimeAsync(2000);
  await report(['p']);
  await vi.advanceTimersByTimeAsync(2900);
  expect(onContinueWithProbe).not.toHaveBeenCalled();
  // The press comes just before the countdown ends. The following 5000 ms would let the timer fire
  // as well, yet the cook must start only once.
  (button('Continue to Cook Session').element() as HTMLElement).click();
  await vi.advanceTimersByTimeAsync(5000);
  expect(onContinueWithProbe).toHaveBeenCalledTimes(1);

  // The store still lists the probe as scanned, so the drawer opens in its found state and the
  // countdown begins at once. Closing it from outside must stop the countdown, so the count stays
  // at 1.
  open();
  await shows('Continue to Cook Session');
  dialogs.hideAll();
  await vi.advanceTimersByTimeAsync(5000);
  expect(onContinueWithProbe).toHaveBeenCalledTimes(1);
});

test('a user without a probe can send feedback, which names the preset', async () => {
  // The feedback link is shown only to users without probes.
  openKitchen({});
  // Navigation is replaced by spies, so the request is recorded and no page has to open.
  vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  const navigate = vi.spyOn(navigationRef, 'dispatch').mockReturnValue();
  onTestFinished(() => void vi.restoreAllMocks());
  modalPortal.show('LinkProbeRequiredDrawer', { selectedNodesNames: 'Beef, Roast', onSelectProbe: vi.fn() });
  await page.getByText('feedback', { exact: true }).click();
  // The drawer has to go first. The navigation follows after a delay, which is why the calls are
  // polled.
  await expect.element(button('Back')).not.toBeInTheDocument();
  await expect
    .poll(() => navigate.mock.calls)
    .toEqual([
      [
        navigateAction('Feedback', {
          pageContext: 'presetTempOnly',
          descriptionPrefix: '[TV11 temp only preset feedback]\n[Beef, Roast]\n\n',
        }),
      ],
    ]);
});

// 5430 seconds are 90.5 minutes. Without a seconds wheel the picker shows 90 minutes and must
// return 5400, not the hidden 30 seconds as well.
test.each([
  ['without seconds', {}, 5400],
  ['with seconds', { adjustInSeconds: true }, 5430],
])('the picker returns the time that it shows, %s', async (_, props, expected) => {
  openKitchen();
  const onSet = vi.fn();
  modalPortal.show('TimePickerDrawer', { title: 'Time', selectedTime: 5430, onSet, ...props });
  await press('Set');
  expect(onSet.mock.calls).toEqual([[expected]]);
});

test("turning a wheel doesn't move the drawer, and only valid values can be set", async () => {
  openKitchen();
  const onSet = vi.fn();
  modalPortal.show('TempPickerDrawer', {
    title: 'Temp',
    min: 200,
    max: 450,
    increment: 5,
    selectedTemp: 195,
    onSet,
  });
  const wheel = page.getByRole('slider', { name: '°F' });
  await expect.element(wheel).toBeVisible();
  // 195 is below the minimum of 200, so the start value can't be set.
  await expect.element(button('Set')).toBeDisabled();
  const top = () => wheel.element().getBoundingClientRect().top;
  // The resting position of the wheel after the drawer has risen. It is compared again after the
  // drags.
  const risen = await awaitStableValue(top);
  // Drags 80 px up and then 40 px down, in four steps each, so that a drawer that follows the
  // finger in either direction would be noticed.
  for (const distance of [-80, 40]) {
    const drag = await startMouseDrag(wheel.element());
    for (const part of [0.25, 0.5, 0.75, 1]) await drag.moveTo(0, distance * part);
    // Holds still before lifting, so that the release carries no speed from the drag.
    await wait(120);
    await drag.lift();
    // Waits for the wheel to settle, so that the next drag and the final reading start from rest.
    await awaitStableValue(() => Number(wheel.element().getAttribute('aria-valuenow')));
  }
  expect(await awaitStableValue(top)).toBe(risen);
  // Reads the text that the wheel presents, because onSet must return exactly the value the user
  // sees.
  const shown = Number(wheel.element().getAttribute('aria-valuetext'));
  await press('Set');
  expect(onSet.mock.calls).toEqual([[shown]]);
  expect(shown).toBeGreaterThanOrEqual(200);
});
