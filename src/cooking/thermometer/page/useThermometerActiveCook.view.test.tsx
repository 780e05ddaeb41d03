/*
 * Runs the page's hook against a test store and checks the texts and buttons that a user would
 * see. The helper opens a steak's cook with a given kitchen, and the tests then press buttons by
 * their label or send further reports from the hub. Time is faked, so countdowns have exact
 * values. The cases go from a whole cook through guests and missing readings to each kind of
 * connection problem.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createCookAtRule, createSteakState, ids } from '@/cooking/thermometer/testing';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { cacheCookHistory } from '@/testing/cookHistory';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useThermometerActiveCook } from './useThermometerActiveCook';

// Only the listed clocks and timers are faked. Date has to be among them, since a countdown
// depends on the age of the report.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] }));
afterEach(() => {
  // The modalPortal object is shared, so a spy left on it would affect the tests that follow.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * Lets work that is due within 20 ms run, inside act so that React has rendered the result before
 * the next check.
 */
const advanceFrame = () => act(() => vi.advanceTimersByTime(20));

/**
 * The user is Ann. By default she also started the cook, and another starter makes her a guest.
 */
function open({
  starter = 'Ann',
  ...kitchen
}: Parameters<typeof createSteakState>[0] & { starter?: string }) {
  cacheCookHistory(ids.sessionId, { starter, joined: [] });
  const app = startTestStore({ state: { ...createSteakState(kitchen), Auth: { user: { user_id: 'Ann' } } } });
  const page = renderHook(app, () => useThermometerActiveCook(ids), {});
  return {
    ...app,
    // A function, because each render replaces the current result.
    read: () => page.current,
    // Finds the button by its exact label. If there is none, nothing happens and no error is
    // thrown, so a test must check the effect of the press.
    press(name: string) {
      const button = page.current.buttons?.find(({ children }) => children === name);
      act(() => button?.onPress?.(undefined as never));
      advanceFrame();
    },
    // Stores a new report for the same session, as if the hub had sent it, while the page stays
    // open.
    report(process: CookProcess) {
      app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.sessionId, process }));
      advanceFrame();
    },
  };
}

// The reports follow one another in a single store, so each stage builds on the one before.
test('the page shows each stage of a steak’s cook', () => {
  const { read, report, press, actions } = open({
    process: {
      ...createCookAtRule('remove', true, { remaining: 900 }),
      internal_temp: 120,
      remaining_cooking_time: 900,
    },
  });
  expect(read()).toMatchObject({
    title: { value: '120.0' },
    subtitle: { value: 'Remove From Heat at 135', remainingTime: { value: 900, isTimer: false } },
    progress: { segments: [95, 1], currentIndex: 0 },
    navButton: { children: 'End Cook' },
  });
  // The first segment spans 95 degrees and ends at 135. At 120, 15 are still missing, so 80 of 95
  // are done, which is 84.2 %.
  expect(read().progress.currentProgress).toBeCloseTo(84.2, 1);

  // This report adds no temperature, yet the headline still shows the earlier 120.0.
  report(createCookAtRule('rest', false, { triggered: 'remove' }));
  expect([read().title.value, read().headline.value]).toEqual(['Remove From Heat', '120.0']);
  press('Tap To Continue');
  expect(actions).toContainEqual(
    expect.objectContaining({
      type: 'DEVICE_ACK_COOK_ALERT',
      payload: expect.objectContaining({ deviceId: 'hub', sessionId: 'steak', alertId: 'rest' }),
    }),
  );

  // The report is 30 seconds old, so 570 of its 600 seconds remain, which reads 9:30.
  report({
    ...createCookAtRule('rest', true, { remaining: 600, triggered: 'remove' }),
    timestamp: Date.now() - 30_000,
  });
  expect([read().title.value, read().subtitle.value]).toEqual(['Resting', '9:30 Remaining']);
  expect(read().buttons).toBeUndefined();

  report(createCookAtRule('closing', true, { remaining: 300, triggered: 'rest' }));
  expect(read()).toMatchObject({
    title: { value: 'Cook Complete!' },
    navButton: { children: 'Finish' },
    progress: { currentIndex: 2, currentProgress: 100 },
  });
});

// The process is removed while the page is open. The page must then explain the end instead of
// going blank.
test('a cook that another phone has ended only offers to close the page', () => {
  const { read, ...app } = open({ process: createCookAtRule('remove', true, { remaining: 900 }) });
  act(() => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: ids.sessionId })));
  expect(read()).toMatchObject({
    title: { value: 'Cook Session Ended' },
    buttons: [{ children: 'Got It' }],
    navButton: undefined,
  });
});

// There is only a summary here and no running process. The role must not matter, since dismissing
// a summary doesn't control the hub.
test.each([
  ['can control the hub', 'CONTROL'],
  ['can only watch', 'VIEW'],
])('a guest who %s can dismiss the summary of another user’s cook', (_, role) => {
  const { read } = open({
    detail: { subDeviceId: 'probe', showCookSummary: true, internalTemp: 135 },
    hub: { role },
    starter: 'Bob',
  });
  expect(read()).toMatchObject({ title: { value: 'Cook Complete!' }, navButton: { children: 'Finish' } });
});

test('there is no temperature without a reading', () => {
  const { read } = open({
    process: { ...createCookAtRule('remove', true, { remaining: 900 }), remaining_cooking_time: 900 },
  });
  expect(read()).toMatchObject({ title: { value: '---' } });
});

// The hub has lost its Wi-Fi but is still connected over Bluetooth, so the cook goes on and the
// warning can be dismissed.
test('a cook that continues over Bluetooth says why, until the user dismisses it', () => {
  const { read, press } = open({
    process: { ...createCookAtRule('remove', true, { remaining: 900 }), internal_temp: 120 },
    hub: { is_wifi_connected: false, is_bt_connected: true },
    isOnline: false,
    clientStatus: ClientStatus.DISCONNECTED,
  });
  expect(read().title.value).toBe('No Internet Connection on phone');
  // Replaces the drawer, so the test sees the request without opening anything.
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  press('How to Fix');
  expect(show).toHaveBeenCalledWith(
    'InfoDrawer',
    expect.objectContaining({ title: 'No Internet Connection' }),
  );
  // After the dismissal the temperature returns as the title, although the connection is still
  // missing.
  press('Dismiss');
  expect(read()).toMatchObject({ title: { value: '120.0', variant: 'xLargeNumber' }, buttons: undefined });
});

// Each row gives the problem, the changed kitchen, the title and the drawer. The lost cloud
// connection opens a different drawer from an offline hub, although both use the same button.
test.each([
  [
    'a phone without any connection',
    { hub: { is_wifi_connected: false }, isOnline: false },
    'Phone Disconnected',
    'DisconnectedDrawer',
  ],
  ['an offline hub', { hub: { is_wifi_connected: false } }, 'Hub Disconnected', 'DisconnectedDrawer'],
  [
    'a missing connection to the cloud',
    { clientStatus: ClientStatus.DISCONNECTED },
    'Cloud Connection Failed',
    'InfoDrawer',
  ],
  ['a disconnected probe', { probe: { is_active: 0 } }, 'Probe Disconnected', 'ProbesSignalDrawer'],
  ['an overheated probe', { probe: { is_overheat: true } }, 'Probe Overheating', 'ProbeWarningDrawer'],
] as const)('the page explains %s', (_, kitchen, title, drawer) => {
  const { read, press } = open({ process: createCookAtRule('remove', true, { remaining: 900 }), ...kitchen });
  expect(read().title.value).toBe(title);
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  press('How to Fix');
  expect(show).toHaveBeenCalledWith(drawer, expect.anything());
});
