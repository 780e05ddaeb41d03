/*
 * Follows a view through two failed renders and a successful third one inside
 * `RetryingErrorBoundary`, next to a text that must stay visible. Each retry starts when the test
 * releases the held timer, and `isBroken` decides how it ends.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { recordCrashReports } from '@/testing/crashReports';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { RetryingErrorBoundary } from './RetryingErrorBoundary';

const Card = ({ draw }: { draw: () => ReactNode }) => draw();

/**
 * Waits until a pause of this length has been requested. `window.setTimeout` must already be
 * replaced by a mock, so call `holdTimers` first.
 */
const waitForPause = (length: number) =>
  vi.waitFor(() => expect(window.setTimeout).toHaveBeenCalledWith(expect.anything(), length));

test('a view that fails to render doesn’t affect the rest of the page, and reappears once it can be rendered', async () => {
  const crashes = await recordCrashReports();
  const error = new Error('no cook');
  let isBroken = true;
  const draw = () => {
    if (isBroken) throw error;
    return <Text>Steak</Text>;
  };
  const startFirstRetry = holdTimers(2000);
  renderView(
    <>
      <RetryingErrorBoundary>
        <Card draw={draw} />
      </RetryingErrorBoundary>
      <Text>Stew</Text>
    </>,
  );
  await waitForPause(2000);
  await expect.element(page.getByText('Stew')).toBeVisible();
  startFirstRetry();
  const startSecondRetry = holdTimers(4000);
  // The pause has doubled because the first attempt failed within `STABLE_AFTER_MS`. After a
  // longer stable time it would be 2000 ms again.
  await waitForPause(4000);
  expect(page.getByText('Steak').query()).toBeNull();
  expect(crashes.getReports()).toMatchObject([{ error }]);

  // Nothing happens yet: the flag is read when the card renders, which the next retry causes.
  isBroken = false;
  startSecondRetry();
  await expect.element(page.getByText('Steak')).toBeVisible();
});
