import { act } from 'react';
import { takeEvery } from 'typed-redux-saga';
import { vi } from 'vitest';
import { ApplianceSessionState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { OvenActivity, OvenSession } from '@/state/device/cookReports';
import type { DeviceRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { ClientStatus } from '@/state/wifi/types';
import { type CookParticipants, cacheCookHistory } from '@/testing/cookHistory';
import { startTestStore } from '@/testing/testStore';

export const ids = { deviceId: 'oven', processId: 'pie' };

export const methods = {
  bake: {
    method_id: 'bake',
    cooking_method: 'METHOD_BAKE',
    cooking_time: 900,
    target_cavity_temp: 350,
  },
  toast: { method_id: 'toast', cooking_method: 'METHOD_TOAST', shade_level: 2 },
};

/** Actions that ovens ask of the user, as the cloud describes them. */
const steps = [
  {
    notification_category: 15,
    notification_category_text: 'insert_food_time',
    description: 'insert your food',
  },
  {
    notification_category: 18,
    notification_category_text: 'remove_food_time',
    description: 'remove your food',
  },
];

export interface Report {
  name?: string;
  oven?: OvenActivity;
  cook?: OvenSession;
}

const describeCook = ({ name, oven, cook }: Report) => ({
  name,
  timestamp: Date.now(),
  applianceSession: { state: ApplianceSessionState.COOKING, state_remaining_time: 300, ...oven },
  cookingSessions: [
    {
      session_id: ids.processId,
      state: SessionCookingState.COOKING,
      settings: { cooking_methods: [methods.bake] },
      ...cook,
    },
  ],
});

/**
 * Returns a saga that answers queries to an appliance with the result of `getResponse`. If that is undefined, the
 * appliance doesn't answer.
 */
export const simulateQueryResponses = (getResponse: () => DeviceRecord | undefined) =>
  function* appliance() {
    yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
      // biome-ignore lint/correctness/useYield: the simulated response needs no wait
      implementPromiseAction(action, function* () {
        return getResponse();
      }),
    );
  };

/** Starts Ann's cook in a connected oven. The test decides when the oven answers commands. */
export function startOvenCook(first: Report = {}, people: CookParticipants = { starter: 'Ann', joined: [] }) {
  const { deviceId, processId: sessionId } = ids;
  cacheCookHistory(sessionId, people);
  const device = { model_number: 'TV11', device_name: 'Family oven' };
  let last: Report | undefined = first;
  const app = startTestStore({
    families: [
      simulateQueryResponses(() => {
        if (!last) return undefined;
        const { applianceSession, cookingSessions } = describeCook(last);
        return { appliance_session: applianceSession, cooking_sessions: cookingSessions };
      }),
    ],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Device: {
        uniqueDevices: { [deviceId]: { device_id: deviceId, device, is_wifi_connected: true } },
        notificationCategories: steps,
      },
      Process: {
        uniqueProcesses: {
          [sessionId]: { sessionId, deviceId, model_number: 'TV11', ...describeCook(first) },
        },
      },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  return {
    ...app,
    ...followCommands(app, deviceId),
    /** Sets the state that the oven returns when queried. Undefined means no answer. */
    setQueryResponse(next: Report | undefined) {
      last = next;
    },
    report(next: Report) {
      last = next;
      act(() => {
        app.dispatch(processActionCreators.updateUniqueProcess({ sessionId, process: describeCook(next) }));
        // Views render a report only with the next frame, but render at once after any other action. Dispatch one, so
        // that tests needn't wait for the frame.
        app.dispatch({ type: 'test/DRAW' });
      });
    },
  };
}

/** Returns functions that read the commands sent to an oven, and answer them when the test decides to. */
export function followCommands({ actions, dispatch }: ReturnType<typeof startTestStore>, deviceId: string) {
  /** Returns the payloads of all commands of this type. */
  const getSent = (type: string) =>
    actions.flatMap((action) =>
      action.type === type ? (action as unknown as { payload: object }).payload : [],
    );
  return {
    getSent,
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    /**
     * Answers the latest command of this type, or the one at `place`. Without `error`, the command succeeds. The app
     * then queries the appliance.
     */
    async answer(type: string, error?: { code: number; message: string }, place = -1) {
      const { requestId } = getSent(type).at(place) as { requestId: string };
      const status = { loading: false, ...(error ? { error } : { data: {} }) };
      await act(async () => {
        dispatch(
          commandCenterActionCreators.addDeviceCommandResponse({
            requestId: commandResponseKey(requestId, deviceId),
            status,
          }),
        );
      });
    },
  };
}
