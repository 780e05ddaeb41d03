import { beforeEach, expect, test, vi } from 'vitest';
import { providePermissionDialogCheck, useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { setInFront } from '@/testing/appInFront';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { startTestStore } from '@/testing/testStore';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  return () => vi.useRealTimers();
});

const heard: string[] = [];
function Listener({ name }: { name: string }) {
  useAppStateChanged((change) => heard.push(`${name} ${change}`));
  return null;
}

test.each<[string, [isInFront: boolean, second: number][], string[]]>([
  [
    'a permission dialog is nobody’s business',
    [
      [false, 5],
      [true, 8],
    ],
    [],
  ],
  [
    'a person who leaves the app a minute later has left it',
    [
      [false, 61],
      [true, 62],
    ],
    ['A background', 'B background', 'A activeFromBackground', 'B activeFromBackground'],
  ],
])('%s', (_name, reports, expected) => {
  heard.length = 0;
  startTestStore();
  providePermissionDialogCheck(checkRequestingPermissions);
  drawAtOnce(
    <>
      <Listener name="A" />
      <Listener name="B" />
    </>,
  );
  // The dialog is open.
  requestPermission('android.permission.CAMERA');
  for (const [isInFront, second] of reports) {
    vi.setSystemTime(second * 1000);
    setInFront(isInFront);
  }
  expect(heard).toEqual(expected);
});
