import { useRef, useState } from 'react';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { awaitRequest } from '@/state/access/awaitRequest';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceNameSelector, deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { useIsMounted } from '@/ui/shared/useIsMounted';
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
 * timeout, queries the appliance. Undefined if the user has signed out or removed the appliance meanwhile.
 */
async function isCarriedOut({
  deviceId,
  requestId,
  isDone,
  isWatched,
}: Command): Promise<boolean | undefined> {
  let hasSucceeded = true;
  try {
    await awaitRequest((state) => {
      const record = deviceSelector(state, { deviceId });
      if (!record || (isWatched && isDone?.(record))) return { loading: false };
      return deviceCommandResponseSelector(state, { requestId, deviceId }) ?? { loading: true };
    });
  } catch {
    // The query fails if the user signs out meanwhile.
    const outcome = await checkFailedCommand(deviceId, isDone).catch(() => 'unknown');
    hasSucceeded = outcome === 'done';
  }
  return deviceSelector(getStore().getState(), { deviceId }) && hasSucceeded;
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
  const isMounted = useIsMounted();
  const handleOutcome = useStableCallback((requestId: RequestId, hasSucceeded: boolean | undefined) => {
    setOpenCount((count) => count - 1);
    if (hasSucceeded) onDone?.();
    else if (hasSucceeded === false) onFailed?.({ isLatest: latest.current === requestId });
  });

  function send(isDone: IsDone | undefined, isWatched: boolean): RequestId {
    const state = getStore().getState();
    const requestId = getRequestId(createProtocol(modelNumberSelector(state, { deviceId })).protocolVersion);
    const sessionId = processSessionIdSelector(state, { deviceId });
    latest.current = requestId;
    setOpenCount((count) => count + 1);
    isCarriedOut({ deviceId, requestId, isDone, isWatched }).then((hasSucceeded) => {
      if (isMounted()) handleOutcome(requestId, hasSucceeded);
      const current = getStore().getState();
      // If the cook has ended meanwhile, the failure doesn't matter.
      const isCookOver = !!sessionId && !uniqueProcessSelector(current, { processId: sessionId });
      if (hasSucceeded === false && !isCookOver)
        showCommandFailure(deviceNameSelector(current, { deviceId }));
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
