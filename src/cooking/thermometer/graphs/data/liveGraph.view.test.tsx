/*
 * Runs `useMultiSensorLiveGraph` against a test store and plays the part of the cloud, the hub and
 * the phone's network by dispatching actions. `openGraph` mounts `Panel`, which passes the stored
 * cook to the hook and leaves the result in the shared `seen` object. The tests then dispatch
 * answers, failures or reports, and check either `seen.graph` or the number of `getGraphData`
 * actions. Effects settle after a dispatch, so most checks poll instead of reading the result
 * once.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { useAppSelector } from '@/state/access/hooks';
import { deviceActionCreators } from '@/state/device/actions';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { SessionGraph } from '@/state/process/types';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { useMultiSensorLiveGraph } from './useMultiSensorLiveGraph';

const HUB = 'hub';
type Graph = ReturnType<typeof useMultiSensorLiveGraph>;

/**
 * The `null` stands for a moment at which the ambient sensor reported nothing. It has to reach the
 * graph as a gap, so that later readings keep their position.
 */
const recorded: SessionGraph = {
  time: ['2024-05-01T12:00:00.000Z', '2024-05-01T12:00:05.000Z'],
  total_elapsed_time: [0, 5],
  internal_temp: [60, 61],
  ambient_temp: [300, null] as number[],
};

/**
 * The hook calls `useIsFocused`, which needs a screen inside a navigator.
 */
const Stack = createNativeStackNavigator();
/** Data that the graph's panel would show. */
const seen: { graph?: Graph } = {};

function Panel() {
  // Reading the cook from the store lets a dispatched report or the end of the cook reach the hook
  // as new arguments.
  const cook = useAppSelector((state) => uniqueProcessSelector(state, { processId: 'roast' }));
  seen.graph = useMultiSensorLiveGraph({
    sessionId: 'roast',
    deviceId: HUB,
    startTime: '2024-05-01T12:00:00.000Z',
    isFinished: cook?.remaining_cooking_time === 0,
    internalTemp: cook?.internal_temp,
    ambientTemp: cook?.ambient_temp,
  });
  return null;
}

/** Opens the graph of a roast. Its hub is on Wi-Fi. */
async function openGraph(netInfo = { isInternetReachable: true }) {
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { [HUB]: { device_id: HUB, is_wifi_connected: 1 } } },
      Process: { uniqueProcesses: { roast: { sessionId: 'roast', deviceId: HUB, target_temp: 135 } } },
      Network: { netInfo: netInfo as never },
    },
  });
  renderView(
    <Provider store={app.store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Cook" component={Panel} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  // Counts the logged actions, including those that a test dispatches itself. That is why the
  // later tests compare with a count taken just before the step in question.
  const requests = () => app.actions.filter(actions.getGraphData.match).length;
  // The hook sends its first request only when the app is idle. Without this wait, a test could
  // answer or fail a request that hasn't been sent.
  await vi.waitFor(() => expect(requests()).toBeGreaterThan(0));
  const expectGraph = (expected: Partial<Graph>) =>
    vi.waitFor(() => expect(seen.graph).toMatchObject(expected));
  return {
    ...app,
    requests,
    expectGraph,
    answer: (graphData: SessionGraph) =>
      app.dispatch(actions.getGraphDataSuccess({ sessionId: 'roast', graphData })),
    fail: () =>
      app.dispatch(actions.getGraphDataFailed({ sessionId: 'roast', error: Errors.RequestFailed() })),
    // Time and temperature go in one action. If the time came first, the hook would store the old
    // temperature under it, and the new one would then be too close to that sample to be added.
    report: (total_elapsed_time: number, internal_temp: number) =>
      app.dispatch(
        actions.updateUniqueProcess({ sessionId: 'roast', process: { total_elapsed_time, internal_temp } }),
      ),
  };
}

test('reports extend the cloud’s data, and a failed request loses no samples', async () => {
  const { expectGraph, answer, fail, report, dispatch, requests } = await openGraph();
  expect(requests()).toBe(1);
  // No request has ended yet, so `samples` is still undefined and the hook reports that it is
  // waiting.
  await expectGraph({ isLoading: true, showGraph: false });
  answer(recorded);
  await expectGraph({ times: [0, 5], ambientTemperatures: [300, undefined], tip1Temperatures: [] });

  // The last sample is at 5 s and the interval is 5 s. A report at 10 s is exactly 5 s later and
  // is skipped, since the gap must be larger. At 10.5 s the gap is 5.5 s, so 63 is added and 62
  // never appears.
  report(10, 62);
  report(10.5, 63);
  await expectGraph({ times: [0, 5, 10.5], internalTemperatures: [60, 61, 63], targetTemp: 135 });

  const again = { sessionId: 'roast', endTime: '' };
  dispatch(actions.getGraphData(again));
  fail();
  await expectGraph({ times: [0, 5, 10.5], showGraph: true, isLoading: false });
  // The cloud's data is older than the app's.
  dispatch(actions.getGraphData(again));
  // This answer ends at 5 s. The merge keeps the app's sample at 10.5 s because it is later than
  // the last recorded one.
  answer(recorded);
  await expectGraph({ times: [0, 5, 10.5] });
});

test('a change of the hub’s Wi-Fi repeats the request while there is no graph', async () => {
  const { requests, answer, fail, dispatch } = await openGraph();
  const change = (is_wifi_connected: number) =>
    dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device: { is_wifi_connected } }));
  // Ends the first request without data. A change of Wi-Fi only leads to a request while there is
  // no drawable record.
  fail();
  const before = requests();
  change(0);
  await vi.waitFor(() => expect(requests()).toBe(before + 1));
  // It is too soon after the last request for another one.
  change(1);
  answer(recorded);
  // The inner `Date.now()` still reads the real clock, because the spy has no return value yet.
  // From then on the time stands still, an hour ahead.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
  change(0);
  // The count should stay the same, so polling for it would succeed at once. Two frames give the
  // effects time to run first.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(requests()).toBe(before + 1);
});

test('the data of the whole cook is requested at its end, even if the phone is offline, and again when the phone is back online', async () => {
  const { requests, fail, dispatch } = await openGraph({ isInternetReachable: false });
  fail();
  const start = requests();
  const process = { remaining_cooking_time: 0 };
  // Zero remaining time makes `isFinished` true, which runs the hook's request effect again. That
  // effect doesn't look at the network state.
  dispatch(actions.updateUniqueProcess({ sessionId: 'roast', process }));
  await vi.waitFor(() => expect(requests()).toBe(start + 1));
  fail();
  const before = requests();
  // Going from offline to online is enough for a request, even though the cook has already
  // finished.
  dispatch(networkActionCreators.setNetInfo({ isInternetReachable: true } as never));
  await vi.waitFor(() => expect(requests()).toBe(before + 1));
});
