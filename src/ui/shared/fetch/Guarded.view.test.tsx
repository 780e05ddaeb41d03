/*
 * Lets a card throw twice inside `Guarded` and then recover, while its neighbour stays visible.
 * The test holds the timers of the pauses and sets them off itself, so it needn't wait for
 * seconds.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { recordCrashReports } from '@/testing/crashReports';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { Guarded } from './Guarded';

/**
 * Calls `draw` during its own render, so the error arises inside the boundary.
 */
const Card = ({ draw }: { draw: () => ReactNode }) => draw();

const pauseBegins = (length: number) =>
  vi.waitFor(() => expect(window.setTimeout).toHaveBeenCalledWith(expect.anything(), length));

test('what can’t be drawn leaves the rest, and is there again once it can be', async () => {
  const crashes = await recordCrashReports();
  const error = new Error('no cook');
  let isBroken = true;
  const draw = () => {
    if (isBroken) throw error;
    return <Text>Steak</Text>;
  };
  // Hold the timers before rendering, because the first failure starts its pause in an effect.
  const tryAgain = holdTimers(2000);
  renderView(
    <>
      <Guarded>
        <Card draw={draw} />
      </Guarded>
      <Text>Stew</Text>
    </>,
  );
  await pauseBegins(2000);
  await expect.element(page.getByText('Stew')).toBeVisible();
  tryAgain();
  const tryOnceMore = holdTimers(4000);
  // One failure came before this attempt, so the pause is 2000 * 2 ** 1 = 4000 ms.
  await pauseBegins(4000);
  expect(page.getByText('Steak').query()).toBeNull();
  // Two attempts have failed, but the second has `isKnown` set and adds no report.
  expect(crashes.getReports()).toMatchObject([{ error }]);

  isBroken = false;
  tryOnceMore();
  await expect.element(page.getByText('Steak')).toBeVisible();
});
