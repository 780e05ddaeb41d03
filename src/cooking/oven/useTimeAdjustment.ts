import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { IsDone } from '@/devices/cooks/commands/awaitCommandOutcome';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { OvenSession } from '@/state/device/cookReports';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { readTime, type TimerReading } from './cards/smoothClock';

interface Cook {
  deviceId: string;
  processId: string;
  /** Remaining seconds on the timer, as reported at `processTimestamp` (ms). */
  reading: TimerReading;
  /**
   * Id of the cooking function or timer that the time belongs to, if a cook has several. When the next one begins,
   * earlier changes no longer apply.
   */
  timerId?: string;
  isTimerPaused?: boolean;
  /** Whether the food is done. Added time then continues the cook. */
  isDone?: boolean;
  /** Whether the appliance is a cooker. It receives the new remaining time instead of the difference. */
  isCooker?: boolean;
  /** Time in ms within which several presses are sent as one change. */
  collectMs: number;
  /** Returns the oven's own remaining seconds. */
  readOven?: (session: OvenSession | undefined) => number | undefined;
  onSent?: (seconds: number) => void;
  /** Called when the appliance has accepted or refused a change, with the resulting seconds on the timer. */
  onOutcome?: (left: number) => void;
}

/**
 * If fewer seconds than this are left, send a change at once. Otherwise the cook would end before the appliance
 * receives it.
 */
const LAST_SEC = 5;

/** The timer's value when the user began to change it, and the seconds that the appliance has accepted since. */
interface Change {
  timerId: string | undefined;
  from: TimerReading;
  /** The oven's own remaining time when the user began to change the timer. */
  fromOven: TimerReading;
  agreed: number;
}

const readState = (session: OvenSession | undefined) => session?.state_remaining_time;

/**
 * Returns the remaining time of a cook, and a function that changes this time with each press of a button. Sent seconds
 * and newly pressed ones are kept separately, because an answer applies only to the sent ones. The answer and the
 * report with the new time may arrive in either order. Until both have arrived, the timer counts down from its earlier
 * value plus the changes.
 */
export function useTimeAdjustment({ deviceId, processId, reading, collectMs, ...cook }: Cook) {
  const { readOven = readState, isTimerPaused = false } = cook;
  const { adjustTime, addTime, updateCook } = useSliceActions('Device');
  const hasFailed = useRef(false);
  const { follow, isBusy } = useTrackedCommands(deviceId, {
    onFailed() {
      hasFailed.current = true;
    },
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** Seconds that were pressed but not sent, and seconds that were sent but not answered. */
  const [pressed, setPressed] = useState<number>();
  const [sentSeconds, setSentSeconds] = useState<number>();
  const [isReadyToSend, setReadyToSend] = useState(false);
  const [change, setChange] = useState<Change>();
  /** Time of the latest report when the answer arrived. */
  const [reportTimeAtAnswer, setReportTimeAtAnswer] = useState<number>();
  const isOpen =
    pressed !== undefined || sentSeconds !== undefined || reportTimeAtAnswer === reading.processTimestamp;
  const running = isOpen && change?.timerId === cook.timerId ? change : undefined;

  const count = (from: TimerReading, now: number) =>
    isTimerPaused ? from.remainingTime : readTime(from, now);
  function begin(): Change {
    const process = uniqueProcessSelector(getStore().getState(), { processId });
    const remainingTime = readOven(process?.cookingSessions?.[0]) ?? 0;
    return { timerId: cook.timerId, from: reading, fromOven: { ...reading, remainingTime }, agreed: 0 };
  }

  /** Whether the oven's remaining time shows that it has applied the change. Other causes change the time much less. */
  function createChangeCheck({ fromOven, agreed }: Change, seconds: number): IsDone {
    return ({ cooking_sessions }) => {
      const before = count(fromOven, Date.now()) + agreed;
      const difference = (readOven(cooking_sessions?.[0]) ?? 0) - before;
      return Math.abs(difference - seconds) < Math.abs(seconds) / 2;
    };
  }

  function sendChange(seconds: number) {
    const last = running ?? begin();
    if (cook.isCooker) {
      const cooking_time = Math.max(0, count(last.from, Date.now()) + last.agreed + seconds);
      const requestId = follow(({ state }) => state?.cooking_time === cooking_time, { needsAnswer: true });
      updateCook({ deviceId, requestId, data: { cooking_time } });
      return;
    }
    const target = {
      deviceId,
      sessionId: processId,
      requestId: follow(createChangeCheck(last, seconds), { needsAnswer: true }),
    };
    if (cook.isDone) addTime({ ...target, duration: seconds });
    else adjustTime({ ...target, adjust: seconds });
    cook.onSent?.(seconds);
  }

  const sendPressedChange = useEffectEvent(() => {
    setPressed(undefined);
    setReadyToSend(false);
    // Skip presses that cancel each other out.
    if (!pressed) return;
    sendChange(pressed);
    setSentSeconds(pressed);
  });
  // Send one change at a time, so that an answer always belongs to `sentSeconds`.
  const canSend = isReadyToSend && sentSeconds === undefined;
  useEffect(() => {
    if (canSend) sendPressedChange();
  }, [canSend]);

  const hasAnswer = sentSeconds !== undefined && !isBusy;
  const handleAnswer = useEffectEvent(() => {
    const seconds = sentSeconds ?? 0;
    setSentSeconds(undefined);
    setReportTimeAtAnswer(reading.processTimestamp);
    const agreed = (running?.agreed ?? 0) + (hasFailed.current ? 0 : seconds);
    hasFailed.current = false;
    if (!running) return;
    setChange({ ...running, agreed });
    cook.onOutcome?.(Math.max(0, count(running.from, Date.now()) + agreed));
  });
  useEffect(() => {
    if (hasAnswer) handleAnswer();
  }, [hasAnswer]);

  // Send a pending change when the user leaves the page, unless the cook has ended.
  const sendLastChange = useEffectEvent(() => {
    clearTimeout(timer.current);
    if (pressed && uniqueProcessSelector(getStore().getState(), { processId })) sendChange(pressed);
  });
  useEffect(() => () => sendLastChange(), []);

  return {
    adjust(seconds: number) {
      const last = running ?? begin();
      if (!running) setChange(last);
      setPressed((sum = 0) => sum + seconds);
      setReadyToSend(false);
      clearTimeout(timer.current);
      const isEnding =
        !cook.isDone && !isTimerPaused && count(last.from, Date.now()) + last.agreed < LAST_SEC;
      timer.current = setTimeout(setReadyToSend, isEnding ? 0 : collectMs, true);
    },
    /** Sends the change without waiting for further presses. */
    send() {
      clearTimeout(timer.current);
      setReadyToSend(true);
    },
    /** Remaining seconds as of the latest report, including all changes. */
    remainingTime: running
      ? count(running.from, reading.processTimestamp) + running.agreed + (sentSeconds ?? 0) + (pressed ?? 0)
      : reading.remainingTime,
  };
}
