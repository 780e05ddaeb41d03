import { ON_HEAT_MIN_AIR_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import type { Appliance } from './places';

/** Stages of ovens and cookers that start with an alert. */
const alertingStages: readonly (string | undefined)[] = [
  ...['insertion', 'alert', 'secondMethod', 'removal', 'keepWarm', 'complete', 'keepWarmDone'],
  ...['preheatDone', 'done'],
];

interface Trigger {
  session_id?: string;
  triggered_notification?: { is_reminder?: number };
}

/**
 * Calls `notifyUser` with the cook's id when an appliance needs the user or its food is done. A hub's reminders count,
 * too, until the food is off the heat.
 */
export function onUserNeeded(appliance: Appliance, notifyUser: (sessionId: string) => void): void {
  if (appliance.kind === 'hub') {
    appliance.listen((message) => {
      if (message.type !== 'event') return;
      const { session_id = '', triggered_notification } = message.data as Trigger;
      const { probe } = appliance.sessions.find(({ id }) => id === session_id) ?? {};
      const isOff = !!probe && probe.ambient < ON_HEAT_MIN_AIR_TEMPERATURE;
      if (triggered_notification && !(triggered_notification.is_reminder && isOff)) notifyUser(session_id);
    });
    return;
  }
  let stage: string | undefined;
  appliance.listen(() => {
    const before = stage;
    stage = appliance.kind === 'oven' ? appliance.cook?.stage : appliance.state;
    // Ignore the end of keeping food warm. Users who take that food out know that it is done.
    const isKnown = stage === before || (stage === 'complete' && before === 'keepWarm');
    if (isKnown || !alertingStages.includes(stage)) return;
    notifyUser(String(appliance.kind === 'oven' ? appliance.cook?.id : appliance.cook.session_id));
  });
}
