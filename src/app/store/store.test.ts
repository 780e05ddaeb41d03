/*
 * Imports the real store and checks that a pending change is written as soon as the phone reports
 * that the app isn't active. The fake `onAppStateChange` keeps the listener that the store module
 * registers on import, so the test can call it like the phone would.
 */
import { expect, test, vi } from 'vitest';
import type { AppState } from '@/platform/appState/types';
import { storage } from '@/platform/keyValue';
import { globalPopupModalActionCreators } from '@/state/globalPopupModal/actions';
import { persistor, store } from './store';

const phone = vi.hoisted(() => ({ report: (_state: AppState) => {} }));
vi.mock('@/platform/appState', () => ({
  getAppState: () => 'active',
  onAppStateChange: (listener: typeof phone.report) => {
    phone.report = listener;
  },
}));
// Load no workers: this test doesn't need them.
vi.mock('./loadWorkers', () => ({ loadWorkers: () => {} }));

test('changes are stored at once when the app leaves the foreground', () => {
  vi.useFakeTimers();
  persistor.persist();
  store.dispatch(globalPopupModalActionCreators.incrementCounter('ignoreRegisterProbeModal'));
  const read = () => storage.getString('persist:GlobalPopupModal');
  // With fake timers the delayed write hasn't happened yet, so what follows can only come from the
  // flush.
  expect(read()).toBeUndefined();
  phone.report('background');
  expect(read()).toContain('ignoreRegisterProbeModal');
  vi.useRealTimers();
});
