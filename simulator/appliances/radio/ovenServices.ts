/*
 * Assembles the Bluetooth services of an oven from the set it shares with hubs, two buttons and
 * the file service, and tells the shared code in which settings group a value belongs.
 */
import type { Oven } from '../oven/oven.ts';
import { button, createHubAndOvenServices, type ServiceOptions } from './commonServices.ts';
import { fileService } from './fileReceiver.ts';
import type { GattServices } from './gatt.ts';

/** Bluetooth is only used to set up an oven. Cooks are sent over the cloud. */
export function createOvenServices(parts: ServiceOptions<Oven>): GattServices {
  const { appliance: oven, notify } = parts;
  const groups = {
    mute: 'audio',
    volume: 'audio',
    temp_unit: 'system',
    has_new_update: 'system',
    dt_update_interval: 'developer',
  };
  const groupOf = (name: keyof typeof groups) => {
    // A missing group is stored back into the oven, so changes to the returned object aren't lost.
    const group = oven.groups[groups[name]] ?? {};
    oven.groups[groups[name]] = group;
    return group;
  };
  return {
    ...createHubAndOvenServices(parts, groupOf, {
      FFF0: button(() => oven.reset()),
      FFF1: { ...button(() => oven.restart()), notifies: true },
    }),
    ...fileService(oven, notify),
  };
}
