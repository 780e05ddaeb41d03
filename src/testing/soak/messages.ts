import { onTestFinished } from 'vitest';
import { isMissed, LOSS_PATIENCE_MS, readCookTrouble } from '@/devices/alerts/cookErrors/cookTrouble';
import { ErrorTypeEnum } from '@/devices/alerts/cookErrors/errorTypes';
import { errorDrawerProcessesSelector } from '@/state/process/selectors';
import { toasts } from '@/ui/design/toast/toasts';
import type { Home } from './home';

/** What the phone tells a person who looks at it. */
export interface Message {
  at: number;
  /** Of an alert, or what a toast says. */
  what: string;
  deviceId?: string;
}

/** Keeps what people read by themselves: alerts, the drawers of troubled cooks, and toasts. */
export function keepMessages(home: Home) {
  const messages: Message[] = [];
  /** What is there now, and since when. A drawer waits for a moment, as its trouble may be over by then. */
  let shown = new Map<string, { since: number; isTold: boolean }>();

  const tell = (what: string, deviceId?: string) => void messages.push({ at: home.now(), what, deviceId });
  onTestFinished(
    toasts.subscribe(() => {
      const toast = toasts.getShown();
      if (toast) tell(`${toast.text1 ?? ''} ${toast.text2 ?? ''}`);
    }),
  );

  function* look(): Generator<[id: string, patienceMs: number, what: string, deviceId?: string]> {
    const state = home.getState();
    for (const [id, { code, deviceId }] of Object.entries(state.GlobalError.errors))
      yield [id, 0, code, deviceId];
    for (const { sessionId, deviceId } of errorDrawerProcessesSelector(state)) {
      const { errorType } = readCookTrouble(state, String(sessionId));
      const isLink = errorType === ErrorTypeEnum.LostConnection;
      if (!errorType || (isLink && !isMissed(state, String(sessionId), Date.now()))) continue;
      yield [`${errorType} ${sessionId}`, isLink ? LOSS_PATIENCE_MS : 0, errorType, deviceId];
    }
  }

  return {
    messages,
    watch() {
      if (home.isAsleep()) return;
      const before = shown;
      shown = new Map();
      for (const [id, patienceMs, what, deviceId] of look()) {
        const { since, isTold } = before.get(id) ?? { since: home.now(), isTold: false };
        const isDue = home.now() - since >= patienceMs;
        if (isDue && !isTold) tell(what, deviceId);
        shown.set(id, { since, isTold: isTold || isDue });
      }
    },
  };
}
