/*
 * Tests the role table directly, and the sharing hook through a small component. `open` builds a
 * store and an Apollo client whose link answers without a network, renders the component and waits
 * until the history is no longer awaited. The hook's result is replaced on each render, so tests
 * call `read()` again after a change instead of keeping an earlier result.
 */
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { act } from 'react';
import { Provider } from 'react-redux';
import { NEVER, of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { processActionCreators } from '@/state/process/actions';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { canRead, canWrite } from './permissions';
import { useDeviceSharing } from './useDeviceSharing';

// A missing role counts as the owner's, which is why the guests' entry "removeAppliance" is hidden
// for it. "wifi" isn't in the table, so even a viewer may use it.
test.each([
  ['name', 'OWNER', true, true],
  ['name', 'VIEW', true, false],
  ['removeAppliance', 'CONTROL', true, true],
  ['removeAppliance', undefined, false, false],
  ['cookControl.endCook', 'CONTROL', true, true],
  ['cookControl.endCook', 'VIEW', false, false],
  ['wifi', 'VIEW', true, true],
])('access to "%s" with the role %s: visible %s, usable %s', (key, role, isSeen, isUsed) => {
  expect([canRead(key, role), canWrite(key, role)]).toEqual([isSeen, isUsed]);
});

// The "silent" setup installs fake timers and doesn't remove them itself. Without this they would
// stay in place for the next test.
afterEach(() => void vi.useRealTimers());

/**
 * Latest result of the hook, written on each render of Reader. `open` resets it, so that a test
 * can't read the result of the test before it.
 */
let shown: ReturnType<typeof useDeviceSharing> | undefined;

function Reader() {
  shown = useDeviceSharing({ deviceId: 'hub' });
  return null;
}

/** Renders Bob's cook for Ann. Cy takes part in it, and Dee has left it. */
async function open({ role = 'CONTROL', isRecorded = true, startedBy = 'another', cloud = 'well' } = {}) {
  // The link changes this list when it receives CookJoin, so the history that is requested
  // afterwards contains Ann.
  const joined = ['cy'];
  const onRequest = vi.fn();
  const link = new ApolloLink(({ operationName, variables }) => {
    onRequest(operationName, variables);
    if (operationName === 'CookJoin') {
      joined.push('ann');
      return of({ data: { cookJoin: null } });
    }
    if (cloud === 'broken') return throwError(() => new Error('500'));
    // The observable neither emits nor ends, so only the hook's own time limit can stop the
    // waiting.
    if (cloud === 'silent') return NEVER;
    if (!isRecorded) return of({ data: { sessionsCookingHistory: [] } });
    return of({ data: createCookHistoryResponse({ starter: 'bob', joined, left: ['dee'] }) });
  });
  shown = undefined;
  // Must come before rendering, because the hook sets its timer in an effect. Only the two timeout
  // functions are replaced.
  if (cloud === 'silent') vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const app = startTestStore({
    state: {
      Auth: { user: { user_id: 'ann' } },
      UserClient: { clientId: 'phone' },
      Device: {
        uniqueDevices: { hub: { role, device: { model_number: 'TV12-1-HUB' } } },
        recordedData: { roast: { startedBy } },
      },
      Process: { uniqueProcesses: { roast: { deviceId: 'hub' } } },
    },
  });
  renderView(
    <ApolloProvider client={new ApolloClient({ cache: new InMemoryCache(), link })}>
      <Provider store={app.store}>
        <Reader />
      </Provider>
    </ApolloProvider>,
  );
  await vi.waitFor(() => expect(shown).toBeDefined());
  // Matches the hook's limit of 3000 ms. `act` applies the state change that the timer causes
  // before the test goes on.
  if (cloud === 'silent') act(() => vi.advanceTimersByTime(3000));
  await vi.waitFor(() => expect(shown?.isLoadingSessionsCookingHistory).toBe(false));
  const read = () => {
    if (!shown) throw new Error('Nothing is drawn');
    return shown;
  };
  return { ...app, onRequest, read };
}

test('a guest who joins a cook is added to the list of its users, in which the one who started it comes last', async () => {
  const { read, actions, onRequest } = await open();
  const names = () => read().joinedCookUsers.map(({ name, isInitiator }) => [name, isInitiator]);
  expect([read().showJoinCook, names()]).toEqual([
    true,
    [
      ['cy', undefined],
      ['bob', true],
    ],
  ]);
  read().handleJoinCook();
  // The button disappears only when the refetched record names Ann as a participant, so the list
  // of names below is up to date as well.
  await vi.waitFor(() => expect(read().showJoinCook).toBe(false));
  expect(onRequest).toHaveBeenCalledWith('CookJoin', { client_id: 'phone', cooking_history_id: 'h1' });
  expect(names()).toEqual([
    ['cy', undefined],
    ['ann', undefined],
    ['bob', true],
  ]);
  expect(actions).toContainEqual({
    type: 'PROCESS_START_SESSION_LIVE_ACTIVITY',
    payload: { sessionId: 'roast', isJoinedCook: true },
  });
});

const roast = { sessionId: 'roast' };

// After the setup, each row gives the expected hasFullAccess, isJoinedCook and showJoinCook. In
// the last row the record names Bob as the starter, but `startedBy` equals the client id "phone":
// the cook isn't Ann's own, yet it counts as joined and no join button is offered.
test.each([
  [
    'without a record belongs to any user who may control the appliance',
    { isRecorded: false },
    true,
    true,
    false,
  ],
  [
    'without a record doesn’t belong to a user who may only view the appliance',
    { isRecorded: false, role: 'VIEW' },
    false,
    false,
    false,
  ],
  ['whose record can’t be loaded can still be ended', { cloud: 'broken' }, true, true, false],
  ['whose record doesn’t arrive can still be ended', { cloud: 'silent' }, true, true, false],
  ['that this phone started counts as joined', { startedBy: 'phone' }, false, true, false],
])('a cook %s', async (_, setup, isOwn, isJoined, isOffered) => {
  const { read } = await open(setup);
  const { hasFullAccess, isJoinedCook, showJoinCook } = read();
  expect([hasFullAccess(roast), isJoinedCook(roast), showJoinCook]).toEqual([isOwn, isJoined, isOffered]);
});

test('if the last cook has no record, the next one still belongs only to the user who started it', async () => {
  const { read, dispatch } = await open({ cloud: 'silent' });
  const stew = { sessionId: 'stew' };
  act(() => {
    dispatch(processActionCreators.removeProcessSuccess(roast));
    dispatch(processActionCreators.startProcessSuccess({ ...stew, processObj: { deviceId: 'hub' } }));
  });
  // The time limit has passed for "roast" only. "stew" gets a wait of its own, and until that ends
  // nobody is assumed to have started it.
  expect([read().isLoadingSessionsCookingHistory, read().hasFullAccess(stew)]).toEqual([true, false]);
});
