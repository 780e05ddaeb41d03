import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop } from '@/base/catalogue/cookerStatus';
import { APP_ERROR } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { makeCookerEntry, noteCookerEntry } from '@/devices/cooks/cookerEntry';
import { wasPressedSince } from '@/devices/cooks/tracking/judgeEnd';
import { ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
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
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';

export interface SentCook {
  deviceId?: string;
  /** The id of the command by which the cook was sent; 0 for none. */
  checkCommand?: number;
  /** The cook as the history will keep it, with what was sent as its `state`. */
  historyPayload?: PostHistoryPayload;
  /** The cooker has begun. */
  onSuccess?: () => void;
  /** The dialog has closed, or there is nothing left to wait for. */
  onClosed?: () => void;
}

export const SetDeviceModalVariantEnum = { SetDevice: 'setDevice', NoResponse: 'noResponse' } as const;
export type SetDeviceModalVariantEnum =
  (typeof SetDeviceModalVariantEnum)[keyof typeof SetDeviceModalVariantEnum];

const { PENDING_COOKING, STANDBY } = OPERATING_STATE;
/** How long a cooker that took a cook may stand idle before the cook counts as called off at the cooker. */
const IDLE_LIMIT_MS = 3000;

/** A warning counts as running too, but a lid that is off says nothing of a cook that still waits for Start. */
export const hasBegunSelector = (state: RootState, props: { deviceId: string }): boolean =>
  isDeviceRunningSelector(state, props) && !deviceIsStop(operatingStateSelector(state, props) ?? 0);

/** Follows a value that its owner gives, until something else is put in its place. */
function useHeld<Value>(given: Value) {
  const [last, setLast] = useState(given);
  const [held, setHeld] = useState(given);
  if (!Object.is(given, last)) {
    setLast(given);
    setHeld(given);
  }
  return [held, setHeld] as const;
}

function getSessionId(payload: PostHistoryPayload | undefined): unknown {
  const sent = payload?.data.state;
  return isRecord(sent) ? sent.session_id : undefined;
}

/** Whether the cooker's cook is the one that was sent. Old cookers don't name theirs. */
function isOwnCook(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  const sessionId = getSessionId(payload);
  const reported = deviceStateSelector(getStore().getState(), { deviceId })?.session_id;
  return !sessionId || !reported || String(reported) === String(sessionId);
}

/** Whether this phone sent the cook that waits at the cooker, from here or from elsewhere in the app. */
function isSentHere(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  if (payload) return isOwnCook(deviceId, payload);
  return whoseCook(getStore().getState(), { deviceId }) === 'phone';
}

/** Whether a cook that waited for its key has come to its end while the phone slept. */
function isDoneUnheard(deviceId: string, payload: PostHistoryPayload | undefined): boolean {
  const cook = { sessionId: String(getSessionId(payload) ?? ''), process: { deviceId } };
  return wasPressedSince(getStore().getState(), cook);
}

/** Follows a cook from the phone to the cooker, where somebody has to press Start. */
export function useSentCook({ deviceId = '', onSuccess, onClosed, ...given }: SentCook) {
  const { deviceSetBulk, startCook } = useSliceActions('Device');
  const { postHistory } = useSliceActions('History');
  const { removeCommandObj } = useSliceActions('CommandCenter');
  const [command, setCommand] = useHeld(given.checkCommand || undefined);
  const [payload, setPayload] = useHeld(given.historyPayload);
  const [variant, setVariant] = useState<SetDeviceModalVariantEnum>();
  const operatingState = useAppSelector((state) => operatingStateSelector(state, { deviceId })) ?? STANDBY;
  const isWaiting = operatingState === PENDING_COOKING;
  const hasBegun = useAppSelector((state) => hasBegunSelector(state, { deviceId }));
  const { data, error } = useCommandResponse({ deviceId, requestId: command });

  // The list forgets a command at its time limit, which is when it is needed.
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
  function giveUp() {
    setCommand(undefined);
    setPayload(undefined);
    close();
  }

  const keep = useEffectEvent((cook: PostHistoryPayload) => noteCookerEntry(makeCookerEntry(deviceId, cook)));
  useEffect(() => {
    if (payload) keep(payload);
  }, [payload]);

  const wasBegun = useRef(hasBegun);
  const begin = useEffectEvent((isNew: boolean) => {
    if (!payload || !isOwnCook(deviceId, payload)) return;
    if (isNew) onSuccess?.();
    else onClosed?.();
    postHistory(makeCookerEntry(deviceId, payload));
    setCommand(undefined);
    setPayload(undefined);
  });
  useEffect(() => {
    if (hasBegun && payload) begin(!wasBegun.current);
    wasBegun.current = hasBegun;
  }, [hasBegun, payload]);

  const lastState = useRef(operatingState);
  const follow = useEffectEvent((previous: number) => {
    if (operatingState === PENDING_COOKING) {
      // A person who has sent another one is asked on their own phone.
      if (isSentHere(deviceId, payload)) setVariant(SetDeviceModalVariantEnum.SetDevice);
      return;
    }
    if (previous === PENDING_COOKING && !hasBegun && isDoneUnheard(deviceId, payload)) begin(true);
    // It runs, or somebody has called it off at the cooker.
    if (variant && (hasBegun || previous === PENDING_COOKING)) close();
  });
  useEffect(() => {
    const previous = lastState.current;
    lastState.current = operatingState;
    if (previous !== operatingState) follow(previous);
  }, [operatingState]);

  const report = useEffectEvent(() => {
    // Another cook is in its place, and the person is asked about that one.
    if (error?.code === APP_ERROR.REQUEST_CANCELED) return giveUp();
    // Only the answer got lost: the cooker has the cook.
    const isTaken = payload && (hasBegun || isWaiting) && isOwnCook(deviceId, payload);
    if (isTaken && isWaiting) setVariant(SetDeviceModalVariantEnum.SetDevice);
    if (isTaken) return;
    setVariant(SetDeviceModalVariantEnum.NoResponse);
    if (command) removeCommandObj(command);
  });
  useEffect(() => {
    if (error) report();
  }, [error]);
  const isUnanswered = !!command && !error && !data;
  useEffect(() => {
    if (!isUnanswered) return;
    const timer = setTimeout(() => report(), ORDER_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isUnanswered]);

  // It may have waited before this began to follow the cook, or with another cook.
  const ask = useEffectEvent((isTaken: boolean) => {
    if (isTaken || isOwnCook(deviceId, payload)) setVariant(SetDeviceModalVariantEnum.SetDevice);
  });
  useEffect(() => {
    if (isWaiting && command) ask(!!data);
  }, [isWaiting, command, data]);

  const isCalledOff = !!command && !!data && !variant && operatingState === STANDBY;
  const leave = useEffectEvent(giveUp);
  useEffect(() => {
    if (!isCalledOff) return;
    const timer = setTimeout(() => leave(), IDLE_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isCalledOff]);

  const cancel = (callback?: () => void) =>
    deviceSetBulk({
      deviceId,
      setters: ['set_operation'],
      values: [{ command: getRequestId('v1'), action: OPERATING_COMMAND.CANCEL }],
      callback,
    });

  /** Somebody may have pressed Start while the phone slept: what cooks by now goes on. */
  async function callOff() {
    const record = await getStore().dispatch(deviceActionCreators.readAppliancePromise({ deviceId }));
    const cook = record?.state;
    if (!isSentHere(deviceId, payload)) return;
    if (!cook || cook.operating_state === PENDING_COOKING) cancel();
    else if (payload && hasBegunSelector(getStore().getState(), { deviceId })) {
      postHistory(makeCookerEntry(deviceId, payload));
    }
  }

  return {
    variant,
    handleOnClose() {
      // The cooker may have got another cook by now.
      if (isWaiting && isSentHere(deviceId, payload)) callOff();
      giveUp();
    },
    giveUp,
    canRetry: isRecord(value),
    handleRetry() {
      const next = getRequestId('v1');
      const data = { ...(value as Record<string, unknown>), command: next };
      const callsAllPhones = !('notification_key' in data);
      const resend = () => startCook({ deviceId, requestId: next, data, callsAllPhones });
      // What somebody else has sent stays until the person has said what shall become of it.
      if (isWaiting && whoseCook(getStore().getState(), { deviceId }) === 'phone') cancel(resend);
      else resend();
      setCommand(next);
      // The owner goes on waiting.
      setVariant(undefined);
    },
  };
}
