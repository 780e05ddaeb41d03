/*
 * Checks that `usable` needs neither `markUsable` nor the time limit when `isFirstVisit` is false.
 */
import { expect, test, vi } from 'vitest';
import { splash } from './index.web.ts';

test('in a returning user’s browser, the alerts load as soon as the splash screen is hidden', async () => {
  const loadAlerts = vi.fn();
  splash.usable.then(loadAlerts);
  splash.hide();
  await splash.hidden;
  expect(loadAlerts).toHaveBeenCalledOnce();
});
