import { HOT_AIR } from '@/base/catalogue/heatRemoval';
import type { Machine } from './places';

/** Stages of ovens and pots that begin with a call. */
const calling: readonly (string | undefined)[] = [
  ...['insertion', 'alert', 'secondMethod', 'removal', 'keepWarm', 'complete', 'keepWarmDone'],
  ...['preheatDone', 'done'],
];

interface Trigger {
  session_id?: string;
  triggered_notification?: { is_reminder?: number };
}

/** Says when somebody is needed at an appliance, or their food is done, and by which cook. Hubs remind of food until it is off the heat. */
export function followNeeds(machine: Machine, need: (sessionId: string) => void): void {
  if (machine.kind === 'hub') {
    machine.listen((voice) => {
      if (voice.type !== 'event') return;
      const { session_id = '', triggered_notification } = voice.data as Trigger;
      const { probe } = machine.sessions.find(({ id }) => id === session_id) ?? {};
      const isOff = !!probe && probe.ambient < HOT_AIR;
      if (triggered_notification && !(triggered_notification.is_reminder && isOff)) need(session_id);
    });
    return;
  }
  let stage: string | undefined;
  machine.listen(() => {
    const before = stage;
    stage = machine.kind === 'oven' ? machine.cook?.stage : machine.state;
    // Who takes out what is kept warm knows that it is done.
    const isKnown = stage === before || (stage === 'complete' && before === 'keepWarm');
    if (isKnown || !calling.includes(stage)) return;
    need(String(machine.kind === 'oven' ? machine.cook?.id : machine.cook.session_id));
  });
}
