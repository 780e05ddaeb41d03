import { expect, onTestFinished, test, vi } from 'vitest';
import { COMMAND_LIMIT_MS, commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { startTestStore } from '@/testing/testStore';
import { awaitCommandOutcome } from './awaitCommandOutcome';

test('a response counts that arrives while the hub is asked for its state', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { run } = startTestStore();
  const sent = { deviceId: 'hub', requestId: 7 };
  const outcome = run(awaitCommandOutcome, sent, function* () {
    yield* commandRequestPromise({ ...sent, data: {} });
    // The hub had sent its state before it received the command.
    return false;
  }).toPromise();
  await vi.advanceTimersByTimeAsync(COMMAND_LIMIT_MS);
  expect(await outcome).toBe('done');
});
