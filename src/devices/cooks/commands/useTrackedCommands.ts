import { useEffect, useRef, useState } from 'react';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { awaitRequest } from '@/state/access/awaitRequest';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceNameSelector, deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { checkFailedCommand, type IsDone } from './awaitCommandOutcome';

interface Command {
  deviceId: string;
  requestId: RequestId;
  isDone: IsDone | undefined;
  /**
   * Whether a report with the new state confirms the command, even if the answer is lost. Only possible if the
   * appliance wasn't in this state before.
   */
  isWatched: boolean;
}

/**
 * Whether an appliance has carried out a command, according to its reports or its response. After an error or a
 * timeout, queries the appliance.
 */
async function isCarriedOut({ deviceId, requestId, isDone, isWatched }: Command): Promise<boolean> {
  try {
    await awaitRequest((state) => {
      const record = deviceSelector(state, { deviceId });
      // Without a record, the user has signed out. Then no failure is reported.
      if (!record || (isWatched && isDone?.(record))) return { loading: false };
      return deviceCommandResponseSelector(state, { requestId, deviceId }) ?? { loading: true };
    });
    return true;
  } catch {
    return (await checkFailedCommand(deviceId, isDone)) === 'done';
  }
}

type Values = Readonly<Record<string, unknown>>;

interface Settings {
  values: Values;
  /**
   * Name of the group that the settings belong to, if the appliance has several groups with settings of the same name.
   */
  of?: string;
  has: (values: Values) => IsDone;
}

const isGroup = (value: unknown): value is Values => typeof value === 'object' && value !== null;

/** Returns the values that no later command has changed. */
const omitLater = (values: Values, later: Values): Values =>
  Object.fromEntries(
    Object.entries(values).flatMap(([name, value]) => {
      if (!(name in later)) return [[name, value]];
      const next = later[name];
      return isGroup(value) && isGroup(next) ? [[name, omitLater(value, next)]] : [];
    }),
  );

interface Listeners {
  onDone?: () => void;
  /** `isLatest` is false if another command was sent since. */
  onFailed?: (failure: { isLatest: boolean }) => void;
}

/**
 * Returns functions with which a view follows its commands to a cooker or an oven, also several at the same time. If
 * the appliance hasn't carried out a command, the user is informed, even after leaving the view. The listeners are
 * called only while the view is open.
 */
export function useTrackedCommands(deviceId: string, { onDone, onFailed }: Listeners = {}) {
  const [openCount, setOpenCount] = useState(0);
  const latest = useRef<RequestId>(undefined);
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  const handleOutcome = useStableCallback((requestId: RequestId, isDone: boolean) => {
    setOpenCount((count) => count - 1);
    if (isDone) onDone?.();
    else onFailed?.({ isLatest: latest.current === requestId });
  });

  function send(isDone: IsDone | undefined, isWatched: boolean): RequestId {
    const modelNumber = modelNumberSelector(getStore().getState(), { deviceId });
    const requestId = getRequestId(createProtocol(modelNumber).protocolVersion);
    latest.current = requestId;
    setOpenCount((count) => count + 1);
    isCarriedOut({ deviceId, requestId, isDone, isWatched }).then((hasSucceeded) => {
      if (isMounted.current) handleOutcome(requestId, hasSucceeded);
      if (!hasSucceeded) showCommandFailure(deviceNameSelector(getStore().getState(), { deviceId }));
    });
    return requestId;
  }
  function follow(isDone?: IsDone, { needsAnswer = false } = {}): RequestId {
    const record = deviceSelector(getStore().getState(), { deviceId });
    return send(isDone, !needsAnswer && !!record && !isDone?.(record));
  }
  const sentSettings = useRef<Settings[]>([]);
  return {
    /** Whether the outcome of at least one command is still unknown. */
    isBusy: openCount > 0,
    /**
     * Returns the id for the next command. `isDone` decides from the appliance's state whether the command was carried
     * out. If so, the command counts as done even before its answer arrives, unless the view `needsAnswer`.
     */
    follow,
    /** Like `follow`, for settings. Values that a later command has changed again aren't checked. */
    followSettings(settings: Settings): RequestId {
      sentSettings.current.push(settings);
      // Whether the appliance has the settings. Checked only after an error or a timeout: the app's own record shows
      // new settings before the appliance has them.
      const has: IsDone = (record) => {
        const since = sentSettings.current.slice(sentSettings.current.indexOf(settings) + 1);
        const later = since.filter((each) => each.of === settings.of);
        const own = later.reduce((rest, { values }) => omitLater(rest, values), settings.values);
        return settings.has(own)(record);
      };
      return send(has, false);
    },
  };
}
