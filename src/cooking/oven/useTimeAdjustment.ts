import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { IsDone } from '@/devices/cooks/commands/judgeCommand';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { CookingSession } from '@/state/device/cookReports';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { readTime, type TimerReading } from './cards/smoothClock';

interface Cook {
  deviceId: string;
  processId: string;
  /** Seconds that are left on the clock that is shown, as it was at the report of `processTimestamp` (ms). */
  reading: TimerReading;
  /** What the clock counts down to, where that changes. What was pressed for one end says nothing of the next. */
  aim?: string;
  /** The clock stands. */
  isStanding?: boolean;
  /** The food is done, and cooks on for what is added. */
  isDone?: boolean;
  /** It takes the time that it shall still cook, not the change. */
  isCooker?: boolean;
  /** Presses that follow each other so quickly go out as one. */
  collectMs: number;
  /** What an oven's cook counts down, in seconds. */
  readOven?: (session: CookingSession | undefined) => number | undefined;
  onTold?: (seconds: number) => void;
  /** The appliance has taken what it was told, or not. Gives the seconds that are left on the clock by that. */
  onSettled?: (left: number) => void;
}

/**
 * A person who wants more time in the last seconds can't wait for another press: the appliance would be done before it hears of
 * it.
 */
const LAST_SEC = 5;

/** What the clock stood on when somebody began to change it, and the seconds that the appliance has agreed to since. */
interface Change {
  aim: string | undefined;
  from: TimerReading;
  /** The same by the oven's own count. */
  fromOven: TimerReading;
  agreed: number;
}

const readState = (session: CookingSession | undefined) => session?.state_remaining_time;

/**
 * Changes the time of a cook by some seconds at each press, and says how long it then takes. What the appliance was told and
 * what was pressed since are two numbers: its answer settles only the first. Its answer and its report with the new time
 * come one after the other, in either order: until both are there the clock goes on from where it stood.
 */
export function useTimeAdjustment({ deviceId, processId, reading, collectMs, ...cook }: Cook) {
  const { readOven = readState, isStanding = false } = cook;
  const { adjustTime, addTime, updateCook } = useSliceActions('Device');
  const hasFailed = useRef(false);
  const { follow, isBusy } = useJudgedCommands(deviceId, {
    onFailed() {
      hasFailed.current = true;
    },
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** Seconds that were pressed, and those that the appliance was told but has not settled yet. */
  const [pressed, setPressed] = useState<number>();
  const [told, setTold] = useState<number>();
  const [isDue, setDue] = useState(false);
  const [change, setChange] = useState<Change>();
  /** Which report was the latest one when that was settled. */
  const [answeredAfter, setAnsweredAfter] = useState<number>();
  const isOpen = pressed !== undefined || told !== undefined || answeredAfter === reading.processTimestamp;
  const running = isOpen && change?.aim === cook.aim ? change : undefined;

  const count = (from: TimerReading, now: number) => (isStanding ? from.remainingTime : readTime(from, now));
  function begin(): Change {
    const process = uniqueProcessSelector(getStore().getState(), { processId });
    const remainingTime = readOven(process?.cookingSessions?.[0]) ?? 0;
    return { aim: cook.aim, from: reading, fromOven: { ...reading, remainingTime }, agreed: 0 };
  }

  /** Whether an oven's count says that it took these seconds. Other things change it, too, but hardly by as much. */
  function judgeBy({ fromOven, agreed }: Change, seconds: number): IsDone {
    return ({ cooking_sessions }) => {
      const before = count(fromOven, Date.now()) + agreed;
      const by = (readOven(cooking_sessions?.[0]) ?? 0) - before;
      return Math.abs(by - seconds) < Math.abs(seconds) / 2;
    };
  }

  function tell(seconds: number) {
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
      requestId: follow(judgeBy(last, seconds), { needsAnswer: true }),
    };
    if (cook.isDone) addTime({ ...target, duration: seconds });
    else adjustTime({ ...target, adjust: seconds });
    cook.onTold?.(seconds);
  }

  const tellPressed = useEffectEvent(() => {
    setPressed(undefined);
    setDue(false);
    // More and less of the same come to nothing.
    if (!pressed) return;
    tell(pressed);
    setTold(pressed);
  });
  // What is pressed before the answer waits for it: the oven counts each command.
  const canTell = isDue && told === undefined;
  useEffect(() => {
    if (canTell) tellPressed();
  }, [canTell]);

  const isSettled = told !== undefined && !isBusy;
  const settle = useEffectEvent(() => {
    const seconds = told ?? 0;
    setTold(undefined);
    setAnsweredAfter(reading.processTimestamp);
    const agreed = (running?.agreed ?? 0) + (hasFailed.current ? 0 : seconds);
    hasFailed.current = false;
    if (!running) return;
    setChange({ ...running, agreed });
    cook.onSettled?.(Math.max(0, count(running.from, Date.now()) + agreed));
  });
  useEffect(() => {
    if (isSettled) settle();
  }, [isSettled]);

  // A person who leaves right after a press wants it all the same, unless the cook has ended.
  const leave = useEffectEvent(() => {
    clearTimeout(timer.current);
    if (pressed && uniqueProcessSelector(getStore().getState(), { processId })) tell(pressed);
  });
  useEffect(() => () => leave(), []);

  return {
    adjust(seconds: number) {
      const last = running ?? begin();
      if (!running) setChange(last);
      setPressed((sum = 0) => sum + seconds);
      setDue(false);
      clearTimeout(timer.current);
      const isEnding = !cook.isDone && !isStanding && count(last.from, Date.now()) + last.agreed < LAST_SEC;
      timer.current = setTimeout(setDue, isEnding ? 0 : collectMs, true);
    },
    /** Doesn't wait for another press. */
    send() {
      clearTimeout(timer.current);
      setDue(true);
    },
    /** Seconds as of the latest report. */
    remainingTime: running
      ? count(running.from, reading.processTimestamp) + running.agreed + (told ?? 0) + (pressed ?? 0)
      : reading.remainingTime,
  };
}
