import { beforeEach, expect, test, vi } from 'vitest';
import type { AppState } from '@/platform/appState/types';
import { providePermissionDialogCheck, useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { waitUntil } from '@/testing/waitUntil';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

const listeners = vi.hoisted(() => new Set<(state: AppState) => void>());
vi.mock('@/platform/appState', () => ({
  getAppState: () => 'active',
  onAppStateChange(listener: (state: AppState) => void) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
}));

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  return () => vi.useRealTimers();
});

const heard: string[] = [];
function Listener({ name }: { name: string }) {
  useAppStateChanged((change) => heard.push(`${name} ${change}`));
  return null;
}

test.each<[string, [AppState, number][], string[]]>([
  [
    'a permission dialog is nobody’s business',
    [
      ['background', 5],
      ['active', 8],
    ],
    [],
  ],
  [
    'who leaves the app a minute after it has left it',
    [
      ['background', 61],
      ['active', 62],
    ],
    ['A background', 'B background', 'A activeFromBackground', 'B activeFromBackground'],
  ],
])('%s', async (_name, reports, expected) => {
  heard.length = 0;
  startTestStore();
  providePermissionDialogCheck(checkRequestingPermissions);
  renderView(
    <>
      <Listener name="A" />
      <Listener name="B" />
    </>,
  );
  await waitUntil(() => listeners.size === 2);

  await requestPermission('android.permission.CAMERA');
  for (const [state, second] of reports) {
    vi.setSystemTime(second * 1000);
    for (const listener of listeners) listener(state);
  }
  expect(heard).toEqual(expected);
});
