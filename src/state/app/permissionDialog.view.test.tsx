import { beforeEach, expect, test, vi } from 'vitest';
import { providePermissionDialogCheck, useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { renderSync } from '@/testing/renderSync';
import { setAppInForeground } from '@/testing/setAppInForeground';
import { startTestStore } from '@/testing/testStore';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  return () => vi.useRealTimers();
});

const changes: string[] = [];
function Listener({ name }: { name: string }) {
  useAppStateChanged((change) => changes.push(`${name} ${change}`));
  return null;
}

test.each<[string, [isInFront: boolean, second: number][], string[]]>([
  [
    'a permission dialog doesn’t count as leaving the app',
    [
      [false, 5],
      [true, 8],
    ],
    [],
  ],
  [
    'leaving the app a minute after a permission dialog counts',
    [
      [false, 61],
      [true, 62],
    ],
    ['A background', 'B background', 'A activeFromBackground', 'B activeFromBackground'],
  ],
])('%s', (_name, reports, expected) => {
  changes.length = 0;
  startTestStore();
  providePermissionDialogCheck(checkRequestingPermissions);
  renderSync(
    <>
      <Listener name="A" />
      <Listener name="B" />
    </>,
  );
  // Opens the permission dialog, which stays open.
  requestPermission('android.permission.CAMERA');
  for (const [isInFront, second] of reports) {
    vi.setSystemTime(second * 1000);
    setAppInForeground(isInFront);
  }
  expect(changes).toEqual(expected);
});
