import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { recordCrashReports } from '@/testing/crashReports';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { Guarded } from './Guarded';

const Card = ({ draw }: { draw: () => ReactNode }) => draw();

test('what can’t be drawn leaves the rest, and is there again once it can be', async () => {
  const crashes = await recordCrashReports();
  const error = new Error('no cook');
  let isBroken = true;
  const draw = vi.fn(() => {
    if (isBroken) throw error;
    return <Text>Steak</Text>;
  });
  skipNextTimer(2000);
  renderView(
    <>
      <Guarded>
        <Card draw={draw} />
      </Guarded>
      <Text>Stew</Text>
    </>,
  );
  await expect.element(page.getByText('Stew')).toBeVisible();
  const { length } = draw.mock.calls;
  await vi.waitFor(() => expect(draw.mock.calls.length).toBeGreaterThan(length));
  expect(page.getByText('Steak').query()).toBeNull();
  expect(crashes.getReports()).toMatchObject([{ error }]);

  isBroken = false;
  await expect.element(page.getByText('Steak')).toBeVisible();
});
