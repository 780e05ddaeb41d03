import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { deviceActionCreators } from '@/state/device/actions';
import type { Home } from './home';

interface Return {
  deviceId: string;
  requestId: unknown;
  target: number;
  isExcused?: boolean;
}

/** Remembers food that has been called and got a higher target: on the heat again, it must be called again. */
export function createCallVerdict({ hubs, onStart, onWish }: Home) {
  const returns = new Map<string, Return>();
  const sessions = () => hubs.flatMap((hub) => hub.sessions);

  onWish((action) => {
    if (!deviceActionCreators.changeHubCook.match(action)) return;
    const { sessionId, deviceId, requestId, change } = action.payload;
    const { rules, settings } = sessions().find(({ id }) => id === sessionId) ?? {};
    if (!rules || !('targetTemp' in change)) return;
    returns.delete(sessionId);
    if (!rules.hasReachedRemoval || change.targetTemp <= Number(settings?.target_temp)) return;
    returns.set(sessionId, { deviceId, requestId, target: change.targetTemp });
  });
  for (const hub of hubs) {
    hub.listen((voice) => {
      if (voice.type !== 'event') return;
      const { session_id, triggered_notification } = voice.data;
      const { notification_id, is_reminder } = (triggered_notification ?? {}) as Record<string, unknown>;
      const { rules } = sessions().find(({ id }) => id === session_id) ?? {};
      const rule = rules?.rules.find((candidate) => candidate.notification_id === notification_id);
      if (!is_reminder && rule?.notification_category === Category.REMOVE_FROM_HEAT) {
        returns.delete(String(session_id));
      }
    });
  }
  // Nobody has heard whether the hub has taken the target.
  onStart(() => {
    for (const back of returns.values()) back.isExcused = true;
  });

  const listForgotten = () =>
    sessions().filter(
      ({ id, rules, settings }) =>
        rules.hasReachedRemoval && settings.target_temp === returns.get(id)?.target,
    );
  const complain = ({ id, settings }: (typeof hubs)[number]['sessions'][number]) =>
    `Food that went back to the heat for ${settings.target_temp} is never called: ${id}`;

  return {
    /** What the phone may still put right by itself, also where it doesn't have to. */
    judgeNow: () => listForgotten().map(complain),
    /** A person who hears that the change has failed sets it once more. */
    judge(hasFailed: (order: Return) => boolean): string[] {
      for (const [id, back] of returns) if (back.isExcused || hasFailed(back)) returns.delete(id);
      return listForgotten().map(complain);
    },
  };
}
