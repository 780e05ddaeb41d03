/*
 * Renders the cards for the end of an oven cook in a browser and compares their texts, buttons,
 * sent commands and stored celebration flag with what is expected. Most tests go through show,
 * which starts a cook in a store, applies the guest's role and mounts CookComplete; the test of
 * KeepWarm mounts its card itself. Rendering and the celebration take time, so their results are
 * polled instead of read once.
 */
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { StateReason } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingMethodSettings, OvenSession } from '@/state/device/cookReports';
import { renderView } from '@/testing/renderView';
import { setMotionPreference } from '@/testing/stillPage';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CookComplete } from './CookComplete';
import { KeepWarm } from './KeepWarm';
import { getFill } from './ProgressButton';
import { ids, methods, startOvenCook } from './testing';

/** Ann's role on Bob's oven while he cooks. Undefined if she cooks on her own oven. */
type Guest = 'VIEW' | 'CONTROL' | undefined;

// The spy on the modal portal and the reduced motion setting outlive the test that made them, so
// without this the next test would start with them.
afterEach(async () => {
  vi.restoreAllMocks();
  await setMotionPreference('no-preference');
});

const over = { state: 'SESSION_STATE_COMPLETE' };

/**
 * What a test changes about the end of the cook. Left out, the fields give a completed bake
 * without Keep Warm, and elapsedTime stays undefined.
 */
interface End {
  cook?: OvenSession;
  settings?: CookingMethodSettings;
  isKeepWarm?: boolean;
  elapsedTime?: number;
}

/**
 * The role is dispatched before the render, so the card sees it from its first render on. The
 * returned oven lets a test read the state and the commands sent.
 */
function show(
  { cook = over, settings = methods.bake, isKeepWarm = false, elapsedTime }: End = {},
  role?: Guest,
) {
  const oven = startOvenCook({ cook }, role && { starter: 'Bob', joined: [] });
  oven.dispatch(deviceActionCreators.updateDevice({ deviceId: ids.deviceId, device: { role } }));
  renderView(
    <Provider store={oven.store}>
      <CookComplete
        deviceId={ids.deviceId}
        segments={[1]}
        displayTime={900}
        remainingTime={0}
        processTimestamp={Date.now()}
        {...{ settings, isKeepWarm, elapsedTime }}
      />
    </Provider>,
  );
  return oven;
}

/**
 * Reads in document order, so the expected lists also fix the order of the texts, and a button too
 * many fails just like a missing one.
 */
const readTexts = () => [...document.querySelectorAll('[dir="auto"]')].map((text) => text.textContent);
/**
 * Without exact, a name would also match a longer label that contains it.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

const warmthOver = { ...over, state_reason: StateReason.KEEP_WARM_DONE };
const unanswered = { ...over, state_reason: StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK };
/**
 * The 15m corresponds to the 900 seconds that show passes as displayTime.
 */
const baked = 'Bake • 15m • 350°F';

// Roles and end reasons decide which buttons follow 'Done!'. In the toast row, the stored
// shade_level 3 is expected as 'Shade 4', so the shown number is one higher than the stored one.
test.each<[string, End, Guest, string[]]>([
  ['a cook', {}, undefined, ['Tap to Finish', 'Cook Complete', baked, 'Done!', 'Keep Baking', 'Keep Warm']],
  [
    'a cook that ended some time ago',
    { elapsedTime: 600 },
    undefined,
    ['Tap to Finish', 'Cook Complete', baked, 'Done!', 'Keep Warm'],
  ],
  [
    'a cook that ended because nobody confirmed its alert',
    { cook: unanswered },
    undefined,
    ['Tap to Finish', 'Cook Complete', baked, 'Done!'],
  ],
  [
    'toast',
    { settings: { ...methods.toast, shade_level: 3 } },
    undefined,
    ['Tap to Finish', 'Cook Complete', 'Toast • Shade 4', 'Done!', '+ 15 Seconds'],
  ],
  [
    'a cook that continues with Keep Warm',
    { cook: { state: 'SESSION_STATE_KEEP_WARM' }, isKeepWarm: true },
    undefined,
    ['Up Next: Keep Warm', 'Cook Complete', baked, 'Done!', 'Keep Baking'],
  ],
  ['warmth', { cook: warmthOver }, undefined, ['Keep Warm Complete', 'Enjoy Your Food!', 'Done!', 'Finish']],
  ['another user’s cook', {}, 'VIEW', ['Cook Complete', baked, 'Done!']],
  ['a cook that can be joined', {}, 'CONTROL', ['Cook Complete', baked, 'Done!', 'Join Cook']],
])('texts and buttons at the end of %s', async (_, end, role, texts) => {
  show(end, role);
  await expect.poll(readTexts).toEqual(texts);
});

test('a finished cook can be continued or closed', async () => {
  const { getSent } = show({ settings: methods.toast });
  await press('+ 15 Seconds');
  expect(getSent('DEVICE_ADD_TIME')).toMatchObject([{ sessionId: 'pie', duration: 15 }]);
  await page.getByText('Cook Complete').click();
  // The card must send `endCook`, which shows the cook again if the oven refuses to end it.
  expect(getSent('PROCESS_END_COOK')).toMatchObject([{ deviceId: 'oven', sessionId: 'pie' }]);
});

test('the celebration continues if the time picker closes without a choice', async () => {
  const { getState } = show({ cook: { state: 'SESSION_STATE_KEEP_WARM' }, isKeepWarm: true });
  // An empty result stands for a picker that was closed without choosing a time.
  vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'time', promise: Promise.resolve({}) });
  await press('Keep Baking');
  await expect.poll(() => getState().Process.sessionDetails.pie?.hasShownConfetti).toBe(true);
});

test('with reduced motion, the picture disappears after the celebration, so that the texts can be read', async () => {
  await setMotionPreference('reduce');
  show();
  const picture = () => document.querySelector('[aria-hidden] svg');
  // The picture must be seen once before its absence is checked; otherwise the test would pass
  // before anything was rendered.
  await expect.poll(picture).toBeTruthy();
  await expect.poll(picture).toBeNull();
});

test('the card shows how long food has been kept warm, and there is no second celebration', async () => {
  const oven = startOvenCook({ cook: { state: 'SESSION_STATE_KEEP_WARM' } });
  renderView(
    <Provider store={oven.store}>
      <KeepWarm
        deviceId={ids.deviceId}
        cookingMethod="METHOD_BAKE"
        segments={[1]}
        elapsedTime={3661}
        processTimestamp={Date.now()}
      />
    </Provider>,
  );
  // 3661 seconds are 1 hour, 1 minute and 1 second; the text leaves out the second.
  await expect.poll(readTexts).toEqual(['Cook Complete', 'Keeping Warm', 'For 01h 01m', 'Done!', 'Finish']);
  // Level 2, because the heading above it is the oven's name.
  await expect.element(page.getByRole('heading', { level: 2, name: 'Keeping Warm' })).toBeVisible();
  await expect.poll(() => oven.getState().Process.sessionDetails.pie?.hasShownConfetti).toBe(true);
});

// The values fit a button that fills during the last 60 seconds: with 90 s left, 30 s later 60
// remain and it is still empty, and after 60 s the remaining 30 make it half full. It stops at 100
// when the time is exceeded. A remaining time of 0 at the start gives 0, not 100.
test.each([
  [30, 0, 50],
  [30, 15, 75],
  [30, 60, 100],
  [90, 30, 0],
  [90, 60, 50],
  [0, 0, 0],
])('with %i s left, after %i s the button is filled by %i %', (remainingTime, after, fill) => {
  // The timestamp and the current time are in milliseconds, the table's values in seconds, hence
  // the factor.
  expect(getFill({ remainingTime, processTimestamp: 1000 }, 1000 + after * 1000)).toBe(fill);
});
