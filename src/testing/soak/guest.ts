import { randomUuid } from '@/base/randomIds';
import { operations } from '../../../simulator/appliances/cooker/programs';
import type { Dice } from './dice';
import type { Home } from './home';
import { roast } from './person';

/** Nobody here waits for the answer. */
const ignore = () => undefined;

/** Somebody else's phone, which reaches the same appliances through the cloud, and of which the app only sees the effects. */
export function inviteGuest({ hubs, ovens, cookers }: Home, dice: Dice) {
  function cook() {
    const hub = dice.pick(hubs);
    const probe = dice.pick(hub.probes);
    const session = hub.sessions.find((running) => running.probe === probe);
    if (!hub.isOnline) return;
    if (!session) {
      hub.handle({ probe: probe.address, food: '' });
      hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
      hub.take(
        'start-session',
        { ...roast(probe, dice), session_id: randomUuid(), auto_cancel: true },
        ignore,
      );
    } else if (dice.happens(0.5)) {
      hub.take('update-session', { session_id: session.id, target_temp: dice.between(90, 140) }, ignore);
    } else hub.take('cancel-session', { session_id: session.id }, ignore);
  }

  function end() {
    const appliance = dice.pick([...ovens, ...cookers]);
    if (!appliance.isOnline) return;
    if (appliance.kind === 'cooker') appliance.take('set_operation', { action: operations.cancel }, ignore);
    else if (appliance.cook) {
      appliance.take('cooking-session/cancel', { session_id: appliance.cook.id }, ignore);
    }
  }

  return { act: () => (dice.happens(0.7) ? cook() : end()) };
}
