import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop } from '@/base/catalogue/cookerStatus';
import { APP_ERROR } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { createHistoryEntry, storeHistoryEntry } from '@/devices/cooks/cookerHistoryEntry';
import { wasStartPressed } from '@/devices/cooks/tracking/resolveCookOutcome';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { commandObjSelector } from '@/state/commandCenter/selectors';
import type { CommandObj } from '@/state/commandCenter/types';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { deviceActionCreators } from '@/state/device/actions';
import {
  deviceStateSelector,
  isDeviceRunningSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import type { PostHistoryPayload } from '@/state/history/types';
import { getCookOwner } from '@/state/process/cookOwner';
import type { RootState } from '@/state/slices';

export interface SentCook {
  deviceId?: string;
  /** Id of the command that sent the cook. 0 if no cook was sent. */
  checkCommand?: number;
  /** The cook's history entry. Its `state` holds the settings that were sent. */
  historyPayload?: PostHistoryPayload;
  /** Called when the cooker has started the cook. */
  onSuccess?: () => void;
  /** Called when the dialog has closed, or when there is nothing left to wait for. */
  onClosed?: () => void;
}

export const SetDeviceModalVariantEnum = { SetDevice: 'setDevice', NoResponse: 'noResponse' } as const;
export type SetDeviceModalVariantEnum =
  (typeof SetDeviceModalVariantEnum)[keyof typeof SetDeviceModalVariantEnum];

const { PENDING_COOKING, STANDBY } = OPERATING_STATE;
/**
 * Longest time in ms for which a cooker may be idle after it has accepted a cook. After that, the cook counts as
 * cancelled at the cooker.
 */
const IDLE_LIMIT_MS = 3000;

/**
 * Whether the cooker has started its cook. `isDeviceRunningSelector` alone isn't enough, because it is also true during
 * a warning: with its lid off, a cooker may still be waiting for Start.
 */
export const hasCookStartedSelector = (state: RootState, props: { deviceId: string }): boolean =>
  isDeviceRunningSelector(state, props) && !deviceIsStop(operatingStateSelector(state, props) ?? 0);

/** State that starts with the given value, and is reset to it whenever the given value changes. */
function useResettableState<Value>(initialValue: Value) {
  const [last, setLast] = useState(initialValue);
  const [value, setValue] = useState(initialValue);
  if (!Object.is(initialValue, last)) {
    setLast(initialValue);
    setValue(initialValue);
  }
  return [value, setValue] as const;
}

/**
 * Returns the data of a cooker's command, to send it again. Keeps a copy, because the store removes a command when it
 * times out.
 */
function useCommandData(commandId: number | undefined): Record<string, unknown> | undefined {
  const pending = useAppSelector((state) =>
    commandId ? commandObjSelector(state).find((command) => command.commandId === commandId) : undefined,
  );
  const [copy, setCopy] = useState<CommandObj>();
  if (pending && pending !== copy) setCopy(pending);
  const [data] = copy?.commandActions?.fail?.params?.values ?? [];
  return commandId && copy?.commandId === commandId && isRecord(data) ? data : undefined;
}

/** Calls `onElapsed` when something has lasted this long. */
function useTimeLimit(isLasting: boolean, limitMs: number, onElapsed: () => void): void {
  const reportElapsed = useEffectEvent(onElapsed);
  useEffect(() => {
    if (!isLasting) return;
    const timer = setTimeout(() => reportElapsed(), limitMs);
    return () => clearTimeout(timer);
  }, [isLasting, limitMs]);
}

/** The history entry of the cook that was sent. Undefined if none is followed. */
type Cook = PostHistoryPayload | undefined;

function getSessionId(cook: Cook): unknown {
  const settings = cook?.data.state;
  return isRecord(settings) ? settings.session_id : undefined;
}

/**
 * Whether the cooker's cook is the one that was sent. Also true if one of the two ids is unknown: old cookers don't
 * report theirs.
 */
function isOwnCook(deviceId: string, cook: Cook): boolean {
  const sessionId = getSessionId(cook);
  const reported = deviceStateSelector(getStore().getState(), { deviceId })?.session_id;
  return !sessionId || !reported || String(reported) === String(sessionId);
}

/** Whether this phone sent the cook that waits at the cooker. */
function isSentHere(deviceId: string, cook: Cook): boolean {
  if (cook) return isOwnCook(deviceId, cook);
  return getCookOwner(getStore().getState(), { deviceId }) === 'phone';
}

/** Whether a cook that waited for Start has run and ended while the phone was asleep. */
function hasRunWhileAsleep(deviceId: string, cook: Cook): boolean {
  const sessionId = String(getSessionId(cook) ?? '');
  return wasStartPressed(getStore().getState(), { sessionId, process: { deviceId } });
}

/**
 * Follows a sent cook until the user has pressed Start on the cooker. Usually the cooker confirms the command, reports
 * that it waits for Start, and then that it cooks. Each of these messages may be late or missing.
 */
export function useSentCook({ deviceId = '', onSuccess, onClosed, ...given }: SentCook) {
  const { deviceSetBulk, startCook } = useSliceActions('Device');
  const { postHistory } = useSliceActions('History');
  const { removeCommandObj } = useSliceActions('CommandCenter');
  // The command that sent the cook, and the cook itself. Both are undefined once the cook isn't followed any more.
  const [commandId, setCommandId] = useResettableState(given.checkCommand || undefined);
  const [cook, setCook] = useResettableState(given.historyPayload);
  const commandData = useCommandData(commandId);
  const { data: confirmation, error } = useCommandResponse({ deviceId, requestId: commandId });

  const operatingState = useAppSelector((state) => operatingStateSelector(state, { deviceId })) ?? STANDBY;
  const isWaitingForStart = operatingState === PENDING_COOKING;
  const hasStarted = useAppSelector((state) => hasCookStartedSelector(state, { deviceId }));

  const [variant, setVariant] = useState<SetDeviceModalVariantEnum>();
  const askForStart = () => setVariant(SetDeviceModalVariantEnum.SetDevice);
  function close() {
    setVariant(undefined);
    onClosed?.();
  }
  function stopFollowing() {
    setCommandId(undefined);
    setCook(undefined);
  }
  function giveUp() {
    stopFollowing();
    close();
  }

  const storeInHistory = useEffectEvent((sentCook: PostHistoryPayload) =>
    storeHistoryEntry(createHistoryEntry(deviceId, sentCook)),
  );
  useEffect(() => {
    if (cook) storeInHistory(cook);
  }, [cook]);

  // The cooker has started a cook. `isNew` is false if it was already running when this hook began to follow the cook.
  const handleStart = useEffectEvent((isNew: boolean) => {
    if (!cook || !isOwnCook(deviceId, cook)) return;
    if (isNew) onSuccess?.();
    else onClosed?.();
    postHistory(createHistoryEntry(deviceId, cook));
    stopFollowing();
  });
  const hadStarted = useRef(hasStarted);
  useEffect(() => {
    if (hasStarted && cook) handleStart(!hadStarted.current);
    hadStarted.current = hasStarted;
  }, [hasStarted, cook]);

  const handleStateChange = useEffectEvent((previousState: number) => {
    if (isWaitingForStart) {
      // Only ask to press Start if this phone sent the cook. Otherwise, the other phone asks its user.
      if (isSentHere(deviceId, cook)) askForStart();
      return;
    }
    const wasWaitingForStart = previousState === PENDING_COOKING;
    if (wasWaitingForStart && !hasStarted && hasRunWhileAsleep(deviceId, cook)) handleStart(true);
    // Close the dialog if the cook has begun, or was cancelled at the cooker.
    if (variant && (hasStarted || wasWaitingForStart)) close();
  });
  const lastState = useRef(operatingState);
  useEffect(() => {
    const previousState = lastState.current;
    lastState.current = operatingState;
    if (previousState !== operatingState) handleStateChange(previousState);
  }, [operatingState]);

  function handleFailure() {
    // The cooker has another cook, and the app asks the user about that one. So stop following the cook that was sent.
    if (error?.code === APP_ERROR.REQUEST_CANCELED) return giveUp();
    // If the cooker has the cook, only its response was lost. Don't report a failure then.
    const hasArrived = cook && (hasStarted || isWaitingForStart) && isOwnCook(deviceId, cook);
    if (hasArrived && isWaitingForStart) askForStart();
    if (hasArrived) return;
    setVariant(SetDeviceModalVariantEnum.NoResponse);
    if (commandId) removeCommandObj(commandId);
  }
  const handleError = useEffectEvent(handleFailure);
  useEffect(() => {
    if (error) handleError();
  }, [error]);
  useTimeLimit(!!commandId && !error && !confirmation, COMMAND_LIMIT_MS, handleFailure);

  // Asks the user to press Start if the cooker was already waiting for this before the hook followed the cook.
  const handleEarlierWait = useEffectEvent((isConfirmed: boolean) => {
    if (isConfirmed || isOwnCook(deviceId, cook)) askForStart();
  });
  useEffect(() => {
    if (isWaitingForStart && commandId) handleEarlierWait(!!confirmation);
  }, [isWaitingForStart, commandId, confirmation]);

  const isCancelledAtCooker = !!commandId && !!confirmation && !variant && operatingState === STANDBY;
  useTimeLimit(isCancelledAtCooker, IDLE_LIMIT_MS, giveUp);

  const cancel = (callback?: () => void) =>
    deviceSetBulk({
      deviceId,
      setters: ['set_operation'],
      values: [{ command: getRequestId('v1'), action: OPERATING_COMMAND.CANCEL }],
      callback,
    });

  /** Cancels the cook that waits for Start. If Start was pressed while the phone was asleep, the cook continues. */
  async function cancelWaitingCook() {
    const record = await getStore().dispatch(deviceActionCreators.readAppliancePromise({ deviceId }));
    if (!isSentHere(deviceId, cook)) return;
    if (!record?.state || record.state.operating_state === PENDING_COOKING) cancel();
    else if (cook && hasCookStartedSelector(getStore().getState(), { deviceId })) {
      postHistory(createHistoryEntry(deviceId, cook));
    }
  }

  return {
    variant,
    handleOnClose() {
      // Only cancel the cook that was sent. Another one may be waiting at the cooker by now.
      if (isWaitingForStart && isSentHere(deviceId, cook)) cancelWaitingCook();
      giveUp();
    },
    giveUp,
    canRetry: !!commandData,
    handleRetry() {
      const requestId = getRequestId('v1');
      const data = { ...commandData, command: requestId };
      const notifiesAllPhones = !('notification_key' in data);
      const resend = () => startCook({ deviceId, requestId, data, notifiesAllPhones });
      // Cancel only this phone's own cook. For another user's cook, `startCook` asks what to do.
      if (isWaitingForStart && getCookOwner(getStore().getState(), { deviceId }) === 'phone') cancel(resend);
      else resend();
      setCommandId(requestId);
      // Hide the dialog without calling `onClosed`, because the parent component must keep following the cook.
      setVariant(undefined);
    },
  };
}
