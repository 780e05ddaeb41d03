import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop } from '@/base/catalogue/cookerStatus';
import { APP_ERROR } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { createHistoryEntry, storeHistoryEntry } from '@/devices/cooks/cookerHistoryEntry';
import { wasStartPressed } from '@/devices/cooks/tracking/resolveEnd';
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
 * If a cooker is idle for longer than this after it has accepted a cook, the cook counts as cancelled at the cooker.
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

function getSessionId(payload: PostHistoryPayload | undefined): unknown {
  const sent = payload?.data.state;
  return isRecord(sent) ? sent.session_id : undefined;
}

/** Whether the cooker's cook is the one that was sent. Also true for old cookers, which don't report the cook's id. */
function isOwnCook(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  const sessionId = getSessionId(payload);
  const reported = deviceStateSelector(getStore().getState(), { deviceId })?.session_id;
  return !sessionId || !reported || String(reported) === String(sessionId);
}

/** Whether this phone sent the cook that waits at the cooker. */
function isSentHere(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  if (payload) return isOwnCook(deviceId, payload);
  return getCookOwner(getStore().getState(), { deviceId }) === 'phone';
}

/** Whether a cook that waited for Start has run and ended while the phone was asleep. */
function hasRunWhileAsleep(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  const cook = { sessionId: String(getSessionId(payload) ?? ''), process: { deviceId } };
  return wasStartPressed(getStore().getState(), cook);
}

/** Follows a sent cook until the user has pressed Start on the cooker. */
export function useSentCook({ deviceId = '', onSuccess, onClosed, ...given }: SentCook) {
  const { deviceSetBulk, startCook } = useSliceActions('Device');
  const { postHistory } = useSliceActions('History');
  const { removeCommandObj } = useSliceActions('CommandCenter');
  const [command, setCommand] = useResettableState(given.checkCommand || undefined);
  const [payload, setPayload] = useResettableState(given.historyPayload);
  const [variant, setVariant] = useState<SetDeviceModalVariantEnum>();
  const operatingState = useAppSelector((state) => operatingStateSelector(state, { deviceId })) ?? STANDBY;
  const isWaiting = operatingState === PENDING_COOKING;
  const hasStarted = useAppSelector((state) => hasCookStartedSelector(state, { deviceId }));
  const { data, error } = useCommandResponse({ deviceId, requestId: command });

  // Keep a copy of the command for a retry, because the store removes a command when it times out.
  const pending = useAppSelector((state) =>
    command ? commandObjSelector(state).find(({ commandId }) => commandId === command) : undefined,
  );
  const [sent, setSent] = useState<CommandObj>();
  if (pending && pending !== sent) setSent(pending);
  const { values = [] } = sent?.commandActions?.fail?.params ?? {};
  const value = command && sent?.commandId === command ? values[0] : undefined;

  function close() {
    setVariant(undefined);
    onClosed?.();
  }
  function clearAndClose() {
    setCommand(undefined);
    setPayload(undefined);
    close();
  }

  const storeInHistory = useEffectEvent((cook: PostHistoryPayload) =>
    storeHistoryEntry(createHistoryEntry(deviceId, cook)),
  );
  useEffect(() => {
    if (payload) storeInHistory(payload);
  }, [payload]);

  const hadStarted = useRef(hasStarted);
  const begin = useEffectEvent((isNew: boolean) => {
    if (!payload || !isOwnCook(deviceId, payload)) return;
    if (isNew) onSuccess?.();
    else onClosed?.();
    postHistory(createHistoryEntry(deviceId, payload));
    setCommand(undefined);
    setPayload(undefined);
  });
  useEffect(() => {
    if (hasStarted && payload) begin(!hadStarted.current);
    hadStarted.current = hasStarted;
  }, [hasStarted, payload]);

  const lastState = useRef(operatingState);
  const follow = useEffectEvent((previous: number) => {
    if (operatingState === PENDING_COOKING) {
      // Only ask to press Start if this phone sent the cook. Otherwise, the other phone asks its user.
      if (isSentHere(deviceId, payload)) setVariant(SetDeviceModalVariantEnum.SetDevice);
      return;
    }
    if (previous === PENDING_COOKING && !hasStarted && hasRunWhileAsleep(deviceId, payload)) begin(true);
    // Close the dialog if the cook has begun, or was cancelled at the cooker.
    if (variant && (hasStarted || previous === PENDING_COOKING)) close();
  });
  useEffect(() => {
    const previous = lastState.current;
    lastState.current = operatingState;
    if (previous !== operatingState) follow(previous);
  }, [operatingState]);

  const report = useEffectEvent(() => {
    // The cooker has another cook, and the app asks the user about that one. So stop following the cook that was sent.
    if (error?.code === APP_ERROR.REQUEST_CANCELED) return clearAndClose();
    // If the cooker has the cook, only its response was lost. Don't report a failure then.
    const isAccepted = payload && (hasStarted || isWaiting) && isOwnCook(deviceId, payload);
    if (isAccepted && isWaiting) setVariant(SetDeviceModalVariantEnum.SetDevice);
    if (isAccepted) return;
    setVariant(SetDeviceModalVariantEnum.NoResponse);
    if (command) removeCommandObj(command);
  });
  useEffect(() => {
    if (error) report();
  }, [error]);
  const isUnanswered = !!command && !error && !data;
  useEffect(() => {
    if (!isUnanswered) return;
    const timer = setTimeout(() => report(), COMMAND_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isUnanswered]);

  // Asks the user to press Start if the cooker was already waiting for this before the hook followed the cook.
  const showStartPrompt = useEffectEvent((isAccepted: boolean) => {
    if (isAccepted || isOwnCook(deviceId, payload)) setVariant(SetDeviceModalVariantEnum.SetDevice);
  });
  useEffect(() => {
    if (isWaiting && command) showStartPrompt(!!data);
  }, [isWaiting, command, data]);

  const isCanceled = !!command && !!data && !variant && operatingState === STANDBY;
  const leave = useEffectEvent(clearAndClose);
  useEffect(() => {
    if (!isCanceled) return;
    const timer = setTimeout(() => leave(), IDLE_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isCanceled]);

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
    const cook = record?.state;
    if (!isSentHere(deviceId, payload)) return;
    if (!cook || cook.operating_state === PENDING_COOKING) cancel();
    else if (payload && hasCookStartedSelector(getStore().getState(), { deviceId })) {
      postHistory(createHistoryEntry(deviceId, payload));
    }
  }

  return {
    variant,
    handleOnClose() {
      // Only cancel the cook that was sent. Another one may be waiting at the cooker by now.
      if (isWaiting && isSentHere(deviceId, payload)) cancelWaitingCook();
      clearAndClose();
    },
    giveUp: clearAndClose,
    canRetry: isRecord(value),
    handleRetry() {
      const next = getRequestId('v1');
      const data = { ...(value as Record<string, unknown>), command: next };
      const notifiesAllPhones = !('notification_key' in data);
      const resend = () => startCook({ deviceId, requestId: next, data, notifiesAllPhones });
      // Cancel only this phone's own cook. For another user's cook, `startCook` asks what to do.
      if (isWaiting && getCookOwner(getStore().getState(), { deviceId }) === 'phone') cancel(resend);
      else resend();
      setCommand(next);
      // Hide the dialog without calling `onClosed`, because the parent component must keep following the cook.
      setVariant(undefined);
    },
  };
}
