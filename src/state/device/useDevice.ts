/*
 * Gives a view the live state of one appliance and turns function calls into Redux actions for it.
 * `useDevice` reads the store through selectors and adds two private hooks. `useOtaStatus`
 * combines the stored update session with the clock, so that an update can time out even if no
 * report arrives. `useDeviceFunctions` binds the appliance's id and model to the command
 * functions. Callers that want to follow a command pass a `requestId`, which travels in the action
 * beside the data.
 */
import { useEffect, useMemo, useReducer } from 'react';
import { FIRMWARE_UPDATE_TIMEOUT } from '@/base/catalogue/statusCodes';
import { systemLog } from '@/base/log';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { CookingStateNotification, SessionId } from './cookReports';
import { getOtaStatus, readOtaFailure } from './otaStatus';
import { isReachableSelector } from './reachability';
import { deviceOtaSessionSelector, deviceOtaStateSelector, modelNumberSelector } from './selectors';

/** Id for the command, with which `useCommandResponse` finds the command's outcome. */
interface Tracked {
  requestId?: string | number;
}

interface ForProbe extends Tracked {
  address: string;
}

interface ForSession extends Tracked {
  sessionId: SessionId;
}

interface ForRule extends ForSession {
  notificationId: string;
}

type Payload = Record<string, unknown>;

/**
 * Returns whether commands can reach an appliance, the status of its firmware update, and functions that send its
 * commands.
 */
export function useDevice({ deviceId }: { deviceId: string }) {
  const props = { deviceId };
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, props));
  const isConnected = useAppSelector((state) => isReachableSelector(state, props));
  const deviceFunctions = useDeviceFunctions(deviceId, modelNumber);
  const otaStatus = useOtaStatus(deviceId);
  return { isConnected, deviceFunctions, otaStatus, appVersionNotCompatibleWithFW: false };
}

/**
 * The status depends on the time as well as on the store, so a render is needed when the deadline
 * passes. `checkAgain` forces it by raising a counter, and the render calls `getOtaStatus` with a
 * fresh `Date.now()`.
 */
function useOtaStatus(deviceId: string): number | null {
  const session = useAppSelector((state) => deviceOtaSessionSelector(state, { deviceId }));
  const otaState = useAppSelector((state) => deviceOtaStateSelector(state, { deviceId }));
  const [checkCount, checkAgain] = useReducer((count: number) => count + 1, 0);
  const failure = readOtaFailure({ otaState });
  const { status, until } = getOtaStatus({ session, failure, now: Date.now() });
  // Timers may fire early, and the phone's clock may be set back. Each check therefore schedules the next one.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    // Without a deadline there is no moment to wait for, so the next change in the store updates
    // the status.
    if (until === undefined) return;
    // The cap matters if the clock was set back, because the time left until `until` would grow by
    // the same amount. A deadline that has already passed gives a negative delay, which fires as
    // soon as possible. If `until` is unchanged after the check, the new `checkCount` still runs
    // this effect again.
    const timer = setTimeout(checkAgain, Math.min(until - Date.now(), FIRMWARE_UPDATE_TIMEOUT));
    return () => clearTimeout(timer);
  }, [until, checkCount]);
  return status;
}

function useDeviceFunctions(deviceId: string, modelNumber: string) {
  const actions = useSliceActions('Device');
  // The functions keep their identity while the dependencies stay the same, so new readings from
  // the appliance don't replace them.
  return useMemo(() => {
    const set = (command: string, data: Payload, requestId: Tracked['requestId']) =>
      actions.deviceSetCommand({ deviceId, command, data, requestId, version: 'v2' });
    const update = (command: 'audio' | 'system' | 'developer', payload: Payload, { requestId }: Tracked) =>
      actions.updateSystem({ deviceId, payload, requestId, command });

    // Both kinds of rule take the same data and differ only in the command's suffix, which the
    // outer call fixes. `setRules('session')` returns a function that sends
    // `set-notification/session` with the whole list.
    const setRules =
      (kind: 'cooking-state' | 'session') =>
      ({ sessionId, requestId, notifications }: ForSession & { notifications: CookingStateNotification[] }) =>
        set(`set-notification/${kind}`, { session_id: sessionId, notifications }, requestId);
    const updateRule =
      (kind: 'cooking-state' | 'session') =>
      ({
        sessionId,
        notificationId,
        requestId,
        update,
      }: ForRule & { update: Partial<CookingStateNotification> }) => {
        // The change stays nested under `update`, whereas `updateSession` spreads its payload
        // beside the session's id.
        const data = { session_id: sessionId, notification_id: notificationId, update };
        return set(`update-notification/${kind}`, data, requestId);
      };
    const deleteRule =
      (kind: 'cooking-state' | 'session') =>
      ({ sessionId, notificationId, requestId }: ForRule) =>
        set(
          `delete-notification/${kind}`,
          { session_id: sessionId, notification_id: notificationId },
          requestId,
        );

    return {
      // The rest object carries `requestId` to the action, so it stays beside the payload and not
      // inside it. The next three functions do the same.
      mute: ({ mute, ...tracked }: Tracked & { mute: boolean | number }) =>
        update('audio', { mute }, tracked),
      setVolume: ({ volume, ...tracked }: Tracked & { volume: number }) =>
        update('audio', { volume }, tracked),
      setTemperatureUnit: ({ tempUnit, ...tracked }: Tracked & { tempUnit: unknown }) =>
        update('system', { temp_unit: tempUnit }, tracked),
      setDtUpdateInterval: ({ dtIntervalInSeconds, ...tracked }: Tracked & { dtIntervalInSeconds: number }) =>
        update('developer', { dt_update_interval: dtIntervalInSeconds }, tracked),
      updateProbe: ({ address, payload, requestId }: ForProbe & { payload: Payload }) =>
        set('update-probe', { address, ...payload }, requestId),
      updateProbeName: (name: ForProbe & { name: string }) => actions.updateProbeName({ deviceId, ...name }),
      // Adds the model number from the store, so callers give only the address.
      registerProbe: (probe: ForProbe) => actions.registerProbe({ deviceId, modelNumber, ...probe }),
      deregisterProbe: ({ address, requestId }: ForProbe) => set('deregister-probe', { address }, requestId),
      getDockedList: (requestId?: Tracked['requestId']) =>
        actions.getProbeDockedList({ deviceId, requestId }),
      // The payload is spread last, so its own `probe_address` wins: with address `p` and a
      // payload that names `q`, the cook starts on `q`.
      startSession: ({ address, requestId, payload }: ForProbe & { payload: Payload }) =>
        actions.startCook({ deviceId, requestId, data: { probe_address: address, ...payload } }),
      updateSession({ sessionId, requestId, payload }: ForSession & { payload: Payload }) {
        systemLog.info('updateSession payload:', payload);
        return set('update-session', { session_id: sessionId, ...payload }, requestId);
      },
      // Passes `sessionId` under that name, while the commands sent through `set` rename it to
      // `session_id`.
      cancelSession: (session: ForSession) => actions.cancelCook({ deviceId, ...session }),
      setCookingStateNotification: setRules('cooking-state'),
      updateCookingStateNotification: updateRule('cooking-state'),
      deleteCookingStateNotification: deleteRule('cooking-state'),
      setSessionNotification: setRules('session'),
      updateSessionNotification: updateRule('session'),
      deleteSessionNotification: deleteRule('session'),
    };
  }, [actions, deviceId, modelNumber]);
}
