import { onTestFinished } from 'vitest';
import {
  DISCONNECTION_GRACE_MS,
  getCookError,
  shouldShowDisconnection,
} from '@/devices/alerts/cookErrors/cookError';
import { ErrorTypeEnum } from '@/devices/alerts/cookErrors/errorTypes';
import { errorDrawerProcessesSelector } from '@/state/process/selectors';
import { toasts } from '@/ui/design/toast/toasts';
import type { Home } from './homeSimulation';

/** Something that the app shows to a user who looks at the phone. */
export interface ShownMessage {
  at: number;
  /** Code of the alert, or text of the toast. */
  content: string;
  deviceId?: string;
}

/** Records what the app shows by itself: alerts, toasts, and drawers about problems with cooks. */
export function recordMessages(home: Home) {
  const messages: ShownMessage[] = [];
  /**
   * What is shown now, and since when. A drawer only counts after a moment, because its problem may be over by then.
   */
  let shown = new Map<string, { since: number; isRecorded: boolean }>();

  const addMessage = (content: string, deviceId?: string) =>
    void messages.push({ at: home.now(), content, deviceId });
  onTestFinished(
    toasts.subscribe(() => {
      const toast = toasts.getShown();
      if (toast) addMessage(`${toast.text1 ?? ''} ${toast.text2 ?? ''}`);
    }),
  );

  function* listShownMessages(): Generator<
    [id: string, patienceMs: number, what: string, deviceId?: string]
  > {
    const state = home.getState();
    for (const [id, { code, deviceId }] of Object.entries(state.GlobalError.errors))
      yield [id, 0, code, deviceId];
    for (const { sessionId, deviceId } of errorDrawerProcessesSelector(state)) {
      const { errorType } = getCookError(state, String(sessionId));
      const isLink = errorType === ErrorTypeEnum.LostConnection;
      if (!errorType || (isLink && !shouldShowDisconnection(state, String(sessionId), Date.now()))) continue;
      yield [`${errorType} ${sessionId}`, isLink ? DISCONNECTION_GRACE_MS : 0, errorType, deviceId];
    }
  }

  return {
    messages,
    watch() {
      if (home.isAsleep()) return;
      const before = shown;
      shown = new Map();
      for (const [id, patienceMs, content, deviceId] of listShownMessages()) {
        const { since, isRecorded } = before.get(id) ?? { since: home.now(), isRecorded: false };
        const isDue = home.now() - since >= patienceMs;
        if (isDue && !isRecorded) addMessage(content, deviceId);
        shown.set(id, { since, isRecorded: isRecorded || isDue });
      }
    },
  };
}
