import { plugInAppliances } from '@/testing/soak/appliances';
import type { Hub } from '../../simulator/appliances/hub/hub';
import type { Simulation } from '../../simulator/simulation';

export function startRoast(hub: Hub, address: string): void {
  hub.handle({ probe: address, food: 'roast', place: 'grill' });
  const off = {
    notification_id: address,
    notification_category: 0,
    condition: { internal_temp: { gte: 140 } },
  };
  // This second rule keeps the cook running. With only one rule, the cook would count as complete from its start.
  const close = { notification_id: `${address}-close`, timer: 300 };
  const cook = { probe_address: address, target_temp: 140, cooking_state_notifications: [off, close] };
  hub.take('start-session', cook, () => {});
}

/** Gives the user a large kitchen in which all appliances cook. */
export function startAllCooks(cloud: Simulation, userId: string) {
  const { hubs, ovens, cookers } = plugInAppliances(cloud, userId);
  for (const hub of hubs) {
    for (const { address } of hub.probes) startRoast(hub, address);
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
