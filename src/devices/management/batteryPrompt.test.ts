import { beforeEach, expect, test, vi } from 'vitest';
import { batteryOptimization } from '@/platform/batteryOptimization';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { handleBatteryOptimization } from './batteryPrompt';

const NOW = Date.UTC(2026, 5, 20, 12);
const ago = (days: number, hours = 0) => new Date(NOW - (days * 24 + hours) * 3_600_000).toISOString();

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  return () => {
    vi.useRealTimers();
  };
});

test.each([
  ['never', true, null, true],
  ['15 days ago', true, ago(15), true],
  ['14 days and 23 hours ago', true, ago(14, 23), false],
  ['long ago, and the app is exempt from battery optimization', false, ago(99), false],
])('the prompt only appears when it is due: last shown %s', async (_, isSaving, lastOpened, isShown) => {
  vi.spyOn(batteryOptimization, 'BatteryOptEnabled').mockResolvedValue(isSaving);
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReset()
    .mockReturnValue({} as never);
  const app = startTestStore({
    state: { GlobalPopupModal: { batteryOptimizationLastOpened: lastOpened } },
    families: [handleBatteryOptimization],
  });
  await vi.advanceTimersByTimeAsync(1);
  expect(show.mock.calls).toEqual(isShown ? [['BatteryOptimizationModal']] : []);
  expect(app.actions).toHaveLength(isShown ? 1 : 0);
});
