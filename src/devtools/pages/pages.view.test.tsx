import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/navigation/screens';
import { liveActivities } from '@/platform/liveActivities';
import { renderApp } from '@/testing/renderApp';

beforeEach(() => page.viewport(390, 844));

const open = (name: ScreenName, state = {}) => renderApp({ routes: [{ name: 'Main' }, { name }], state });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const see = (text: string) => expect.element(page.getByText(text)).toBeVisible();

test('a press on either half of a switch toggles the flag', async () => {
  const app = await open('FeatureToggle');
  const halves = page.getByRole('radiogroup', { name: 'Low Res Videos' }).getByRole('radio');
  const isOn = () => app.getState().FeatureFlags.entities.lowResVideos?.enabled;
  await halves.last().click();
  expect(isOn()).toBe(true);
  await halves.last().click();
  expect(isOn()).toBe(false);
});

test('the data of the rating prompt is shown and can be cleared', async () => {
  const hour = 3_600_000;
  const app = await open('AppRatingTesting', {
    App: { deviceInfo: { FIRST_INSTALL_TIME: Date.now() - 50 * hour } },
    AppRating: { ratingAttempt: { timestamp: Date.now() - 3.5 * hour, attemptCount: 1 } },
  });
  await see('3 hours ago');
  await see('2 days ago');
  await button('clear info').click();
  await see('N/A');
  expect(app.getState().AppRating.ratingAttempt).toEqual({});
});

test('a live activity can only be updated after it was started', async () => {
  const start = vi.spyOn(liveActivities, 'start').mockResolvedValue({ activityId: 'A1' });
  const update = vi.spyOn(liveActivities, 'update').mockResolvedValue();
  await open('LiveActivityPlayground');
  await button('Update Live Activity').click();
  expect(update).not.toHaveBeenCalled();
  await button('Start Live Activity').click();
  expect(start.mock.calls[0]?.[1]).toMatchObject({ internalTemp: 77, nextStep: { remainingTime: 100 } });
  await button('Update Live Activity').click();
  expect(update).toHaveBeenCalledWith('A1', expect.objectContaining({ internalTemp: 100 }));
});

test('each haptic pattern has a button', async () => {
  const vibrate = vi.spyOn(navigator, 'vibrate');
  await open('HapticsPlayground');
  await button('Error').click();
  expect(vibrate).toHaveBeenCalledExactlyOnceWith([60, 100, 60, 100, 60]);
  expect(page.getByRole('button').elements()).toHaveLength(18);
});
