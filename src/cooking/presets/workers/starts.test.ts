/*
 * Checks preset starts from the dispatched action to the cook that results. Some tests run the
 * app's own sagas against simulated appliances and compare what these report. Those about order
 * and timing use `openApp` instead, where a small saga plays the hubs and the test decides when
 * readings arrive. Dispatching returns before a cook has started, so the tests wait for a
 * condition or move a fake clock before they check the outcome.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import type { CalculatorNodes } from '@/state/calculator/types';
import { deviceActionCreators } from '@/state/device/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import { presetTrees, resultOptions } from '../../../../simulator/content/presets/trees';
import { COOKER, HUB } from '../../../../simulator/services/appliances';
import { getSendResults, getSmartCookerExtraSendData } from '../calculatorResults';
import { getThermometerResults } from '../presetResults';
import { calculatorSaga } from './calculatorSaga';

/**
 * The preset saga only dispatches `startCook` or `startCookPromise`. The other sagas have to run
 * as well, or no command would reach the simulated appliances.
 */
const families = [processRootSaga, cookCommandSaga, deviceCommandSaga, deviceRootSaga, calculatorSaga];

test('a cooker starts a preset, and its preparation steps are stored with the cook', async () => {
  const { cloud, dispatch, getState, until } = await startAppWithAppliances({ owned: [COOKER], families });
  const nodes = Object.fromEntries(presetTrees.ASC) as unknown as CalculatorNodes;
  const leaf = nodes['root|grains|rice|white_rice|pressure_cook|1_cup|results'];
  const options = resultOptions.ASC as Parameters<typeof getSendResults>[1];
  // The merged values must hold a `session_id`. Without one the saga skips the instructions, and
  // the last assertion has no key to look them up.
  const sendResults = {
    ...getSendResults(leaf?.data?.results?.result_options, options),
    ...getSmartCookerExtraSendData({ selectedNodes: [], isSessionUUIDSupported: true }),
  };
  const processInstructions = { resultNodeId: leaf?.node_id, checkedSteps: { 0: true } };
  dispatch(actions.calculatorSetDevice({ deviceId: COOKER, sendResults, processInstructions }));
  const cooker = cloud.kitchen.find(COOKER) as Cooker;
  await until(() => cooker.state === 'pending');
  expect(cooker.cook).toMatchObject({
    name: 'White Rice',
    cooking_method: 0,
    cooking_time: 240,
    pres_level: 1,
  });
  // The saga stores the instructions right after dispatching `startCook`, without waiting for the
  // cooker's reply.
  expect(getState().Process.uniqueProcessesInstructions[sendResults.session_id]).toEqual(processInstructions);
});

// Both probes belong to one hub, so they share one request for readings and then start in
// parallel.
test('if one of two probes can’t start, the other one cooks and the user is informed', async () => {
  const { cloud, dispatch, getState, until } = await startAppWithAppliances({ owned: [HUB], families });
  const hub = cloud.kitchen.find(HUB) as Hub;
  const [free = '', busy = ''] = hub.probes.map(({ address }) => address);
  for (const probe of [free, busy]) hub.handle({ probe, food: 'steak', place: 'grill' });
  // Awaited, because the preset has to find this probe already cooking. Its target of 150 also
  // differs from the preset's 135, which tells the two cooks apart below.
  await dispatch(
    deviceActionCreators.startCookPromise({ deviceId: HUB, data: { probe_address: busy, target_temp: 150 } }),
  );

  const nodes = Object.fromEntries(presetTrees.AST) as unknown as CalculatorNodes;
  const { cook_settings } = getThermometerResults(
    nodes['root|beef|steaks|ribeye_steak|1_in|medium_rare|results'],
  );
  // A preset keeps its alert rules among the cook settings, but the action takes them separately:
  // the saga evaluates their formulas and puts the results back under the same key.
  const { cooking_state_notifications: notifications, ...sendResults } = cook_settings;
  // The busy probe is listed first, so the test would notice if its failure kept the next one from
  // starting.
  dispatch(
    actions.calculatorSetThermometers({
      selectedDevices: [busy, free].map((subDeviceId) => ({ deviceId: HUB, subDeviceId })),
      resultData: { sendResults, notifications },
    }),
  );
  // The toast is the last step of the saga, after every selected probe has either started or
  // failed, so the checks below see the final state.
  await until(() => toasts.getShown());
  expect(toasts.getShown()?.text1).toBe('1 Probe Failed To Start');
  // One started probe is enough for the start to count as successful. The failure appears only in
  // the toast, not as an error in the state.
  expect(getState().Calculator.calculatorSetState).toMatchObject({ loading: false, error: null });
  const cook = hub.reportSessions().find(({ probe_address }) => probe_address === free);
  expect(cook).toMatchObject({ target_temp: 135, cooking_category: COOKING_CATEGORY.CALCULATOR });
});

test('a hub accepts a preset with invalid formulas, and still alerts when the food is done', async () => {
  const { cloud, dispatch, getState, until } = await startAppWithAppliances({ owned: [HUB], families });
  const hub = cloud.kitchen.find(HUB) as Hub;
  const [{ address: subDeviceId } = { address: '' }] = hub.probes;
  hub.handle({ probe: subDeviceId, food: 'steak', place: 'grill' });
  // Builds a rule that fires once the food reaches a temperature, which is given as a formula in
  // text form.
  const at = (notification_category: number, gte: string) => ({
    notification_category,
    condition: { internal_temp: { gte } },
  });
  // The first formula uses an unknown name and the second one breaks off after the minus. The
  // timer rule has no formula and must arrive unchanged.
  dispatch(
    actions.calculatorSetThermometers({
      selectedDevices: [{ deviceId: HUB, subDeviceId }],
      resultData: {
        sendResults: { target_temp: 135 },
        notifications: [
          at(1, 'expr(half_way)'),
          at(0, 'expr(remove_temp -)'),
          { notification_category: 11, timer: 300 },
        ],
      },
    }),
  );
  // The dispatch itself already sets `loading`, so this can't end before the start has been
  // handled.
  await until(() => !getState().Calculator.calculatorSetState.loading);
  // Arrays have to match in length too, so this also proves that the rule with `half_way` was
  // dropped. The rule with the broken `remove_temp` formula stays and falls back to 135, the
  // target.
  expect(hub.reportSessions()).toMatchObject([
    {
      cooking_state_notifications: [
        { notification_category: 0, condition: { internal_temp: { gte: 135 } } },
        { notification_category: 11, timer: 300 },
        // This rule closes the cook.
        { timer: 300 },
      ],
    },
  ]);
});

/** Starts the app with hubs that answer at once. Only the given probes can start. */
function openApp(startable: string[]) {
  // Data of the accepted starts, in the order in which they were accepted. Refused probes don't
  // appear here.
  const started: Record<string, unknown>[] = [];
  function* hubs() {
    yield* takeEvery(deviceActionCreators.startCookPromise, (action) =>
      // biome-ignore lint/correctness/useYield: the simulated response needs no wait
      implementPromiseAction(action, function* () {
        const { data } = action.payload;
        // The error rejects the promise of the action, so it surfaces in the preset saga where
        // that waits for the start.
        if (!startable.includes(String(data.probe_address))) throw Errors.RequestFailed({ message: 'Busy' });
        started.push(data);
        return { sessionId: '' };
      }),
    );
  }
  const app = startTestStore({ families: [calculatorSaga, hubs] });
  const getReadingRequests = () => app.actions.filter(deviceActionCreators.getLatestProbeData.match);
  // Plays the reply of one hub. The saga matches replies by the `deviceId` in `meta`, so other
  // hubs keep waiting.
  const answer = (deviceId: string) =>
    app.dispatch({
      ...deviceActionCreators.getLatestProbeDataSuccess(true),
      meta: { deviceId },
    } as UnknownAction);
  // The first letter of a probe's name is its hub: 'a1' and 'a2' belong to hub 'a', and 'b1' to
  // hub 'b'.
  const start = (...probes: string[]) =>
    app.dispatch(
      actions.calculatorSetThermometers({
        selectedDevices: probes.map((probe) => ({ deviceId: probe.slice(0, 1), subDeviceId: probe })),
        resultData: {
          sendResults: { target_temp: 150 },
          notifications: [
            { notification_category: 0, condition: { internal_temp: { gte: 'expr(target_temp - 5)' } } },
          ],
        },
      }),
    );
  return {
    ...app,
    started,
    getReadingRequests,
    answer,
    start,
    shown: () => app.getState().Calculator.calculatorSetState,
  };
}

// Hub 'b' answers first although it was selected last. If the saga waited for all hubs together,
// 'b1' could not start before 'a' answers.
test("each hub is asked once for its readings, and its probes don't wait for other hubs", async () => {
  const { getReadingRequests, answer, start, started } = openApp(['a1', 'a2', 'b1']);
  start('a1', 'a2', 'b1');
  expect(getReadingRequests().map(({ payload }) => payload.deviceId)).toEqual(['a', 'b']);
  answer('b');
  await vi.waitFor(() => expect(started.map(({ probe_address }) => probe_address)).toEqual(['b1']));
  answer('a');
  await vi.waitFor(() => expect(started).toHaveLength(3));
  // The formula `target_temp - 5` with a target of 150 gives 145. The rule was passed in without
  // an id, so the id must have been added on the way.
  expect(started[0]?.cooking_state_notifications).toEqual([
    {
      notification_id: expect.any(String),
      notification_category: 0,
      condition: { internal_temp: { gte: 145 } },
    },
  ]);
});

// No probe can start here, so each attempt that gets readings ends with 'Busy'.
test('the app shows for five seconds that nothing has started, or until the next start', async () => {
  // The clock must be replaced before the saga schedules its delay, or the test would have to wait
  // for five real seconds.
  vi.useFakeTimers();
  const { answer, start, shown } = openApp([]);
  start('a1', 'a2');
  answer('a');
  // 100 ms before the message expires, so it must still be there.
  await vi.advanceTimersByTimeAsync(4900);
  expect(shown().error).toMatchObject({
    message: 'Busy',
    translationKey: 'errors:calculator.failedToSetDevice',
  });
  // The hub gets no answer this time, so this start stays in progress. One second later the first
  // message's delay has run out, at 5900 ms, and must not end the loading state of the newer
  // start.
  start('a1');
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown()).toMatchObject({ loading: true });

  // Without probes nothing can fail either, so there is no error to quote and the default message
  // is used.
  start();
  expect(shown().error).toMatchObject({ message: 'Failed to set device' });
  await vi.advanceTimersByTimeAsync(5000);
  expect(shown()).toMatchObject({ loading: false, error: null });
  // The next test waits in real time and would hang on a stopped clock.
  vi.useRealTimers();
});

// The favourite's clip names 'probe_1', but the second probe is used, so the hub must report
// 'probe_2'.
test('the audio of a favourite names the probe that it is cooked with', async () => {
  const { cloud, dispatch, getState, until } = await startAppWithAppliances({ owned: [HUB], families });
  const hub = cloud.kitchen.find(HUB) as Hub;
  const subDeviceId = hub.probes[1]?.address ?? '';
  hub.handle({ probe: subDeviceId, food: 'steak', place: 'grill' });
  const rule = { notification_category: 0, condition: { internal_temp: { gte: 135 } } };
  dispatch(
    actions.calculatorSetThermometers({
      selectedDevices: [{ deviceId: HUB, subDeviceId }],
      resultData: {
        sendResults: { target_temp: 135 },
        notifications: [{ ...rule, audio_clips: ['probe_1', 'REMOVE_FROM_HEAT'] }],
      },
      isFavorite: true,
    }),
  );
  await until(() => !getState().Calculator.calculatorSetState.loading);
  // The second entry is the rule that closes the cook, which is added to the ones passed in.
  expect(hub.reportSessions()).toMatchObject([
    { cooking_state_notifications: [{ audio_clips: ['probe_2', 'REMOVE_FROM_HEAT'] }, { timer: 300 }] },
  ]);
});
