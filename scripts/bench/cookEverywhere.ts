import { furnish } from '@/testing/soak/appliances';
import type { Hub } from '../../simulator/appliances/hub/hub';
import type { Simulation } from '../../simulator/simulation';

/** Puts a roast with a probe on the grill. */
export function cookRoast(hub: Hub, address: string): void {
  hub.handle({ probe: address, food: 'roast', place: 'grill' });
  const off = {
    notification_id: address,
    notification_category: 0,
    condition: { internal_temp: { gte: 140 } },
  };
  // Without a rule behind it the cook would count as complete from its beginning.
  const close = { notification_id: `${address}-close`, timer: 300 };
  const cook = { probe_address: address, target_temp: 140, cooking_state_notifications: [off, close] };
  hub.take('start-session', cook, () => {});
}

/** Gives somebody a large kitchen where everything cooks. */
export function cookEverywhere(cloud: Simulation, userId: string) {
  const { hubs, ovens, cookers } = furnish(cloud, userId);
  for (const hub of hubs) {
    for (const { address } of hub.probes) cookRoast(hub, address);
  }
  const method = {
    method_id: 'one',
    cooking_method: 'METHOD_BAKE',
    cooking_time: 7200,
    target_cavity_temp: 350,
  };
  for (const oven of ovens) {
    oven.start(oven.id, { type: 'MANUAL', cooking_methods: [method] });
    oven.handle({ press: 'start' });
  }
  for (const cooker of cookers) {
    cooker.takeCook({ session_id: cooker.id, category: 2, cooking_method: 3, cooking_time: 7200 });
    cooker.pressStart();
  }
  return hubs.flatMap(({ sessions }) => sessions).length + ovens.length + cookers.length;
}
