import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { act } from 'react';
import { Provider } from 'react-redux';
import { NEVER, of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { processActionCreators } from '@/state/process/actions';
import { answerCookHistory } from '@/testing/cookHistory';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { canRead, canWrite } from './permissions';
import { useDeviceSharing } from './useDeviceSharing';

test.each([
  ['name', 'OWNER', true, true],
  ['name', 'VIEW', true, false],
  ['removeAppliance', 'CONTROL', true, true],
  ['removeAppliance', undefined, false, false],
  ['cookControl.endCook', 'CONTROL', true, true],
  ['cookControl.endCook', 'VIEW', false, false],
  ['wifi', 'VIEW', true, true],
])('"%s" as %s: seen %s, used %s', (key, role, isSeen, isUsed) => {
  expect([canRead(key, role), canWrite(key, role)]).toEqual([isSeen, isUsed]);
});

afterEach(() => void vi.useRealTimers());

let shown: ReturnType<typeof useDeviceSharing> | undefined;

function Reader() {
  shown = useDeviceSharing({ deviceId: 'hub' });
  return null;
}

/** Bob's roast, in which Cy takes part; Dee has left it. */
async function open({ role = 'CONTROL', isRecorded = true, startedBy = 'another', cloud = 'well' } = {}) {
  const joined = ['cy'];
  const asked = vi.fn();
  const link = new ApolloLink(({ operationName, variables }) => {
    asked(operationName, variables);
    if (operationName === 'CookJoin') {
      joined.push('ann');
      return of({ data: { cookJoin: null } });
    }
    if (cloud === 'broken') return throwError(() => new Error('500'));
    if (cloud === 'silent') return NEVER;
    if (!isRecorded) return of({ data: { sessionsCookingHistory: [] } });
    return of({ data: answerCookHistory({ starter: 'bob', joined, left: ['dee'] }) });
  });
  shown = undefined;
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
  if (cloud === 'silent') act(() => vi.advanceTimersByTime(3000));
  await vi.waitFor(() => expect(shown?.isLoadingSessionsCookingHistory).toBe(false));
  const read = () => {
    if (!shown) throw new Error('Nothing is drawn');
    return shown;
  };
  return { ...app, asked, read };
}

test('a guest joins a cook and is among its people, whose starter comes last', async () => {
  const { read, actions, asked } = await open();
  const names = () => read().joinedCookUsers.map(({ name, isInitiator }) => [name, isInitiator]);
  expect([read().showJoinCook, names()]).toEqual([
    true,
    [
      ['cy', undefined],
      ['bob', true],
    ],
  ]);
  read().handleJoinCook();
  await vi.waitFor(() => expect(read().showJoinCook).toBe(false));
  expect(asked).toHaveBeenCalledWith('CookJoin', { client_id: 'phone', cooking_history_id: 'h1' });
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

test.each([
  ['that nobody recorded belongs to who controls the appliance', { isRecorded: false }, true, true, false],
  ['that nobody recorded is no viewer’s', { isRecorded: false, role: 'VIEW' }, false, false, false],
  ['whose record the cloud fails to give can be ended all the same', { cloud: 'broken' }, true, true, false],
  ['whose record doesn’t come can be ended all the same', { cloud: 'silent' }, true, true, false],
  ['that this phone started is the user’s to take part in', { startedBy: 'phone' }, false, true, false],
])('a cook %s', async (_, setup, isOwn, isJoined, isOffered) => {
  const { read } = await open(setup);
  const { hasFullAccess, isJoinedCook, showJoinCook } = read();
  expect([hasFullAccess(roast), isJoinedCook(roast), showJoinCook]).toEqual([isOwn, isJoined, isOffered]);
});

test('the next cook is not taken for nobody’s because the record of the last one never came', async () => {
  const { read, dispatch } = await open({ cloud: 'silent' });
  const stew = { sessionId: 'stew' };
  act(() => {
    dispatch(processActionCreators.removeProcessSuccess(roast));
    dispatch(processActionCreators.startProcessSuccess({ ...stew, processObj: { deviceId: 'hub' } }));
  });
  expect([read().isLoadingSessionsCookingHistory, read().hasFullAccess(stew)]).toEqual([true, false]);
});
