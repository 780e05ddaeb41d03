import type { Oven } from '../oven/oven.ts';
import { button, newerServices, type Parts } from './commonServices.ts';
import { fileService } from './fileReceiver.ts';
import type { Services } from './gatt.ts';

/** Ovens cook through the cloud. The radio only sets them up. */
export function serveOven(parts: Parts<Oven>): Services {
  const { appliance: oven, notify } = parts;
  const groups = {
    mute: 'audio',
    volume: 'audio',
    temp_unit: 'system',
    has_new_update: 'system',
    dt_update_interval: 'developer',
  };
  const groupOf = (name: keyof typeof groups) => {
    const group = oven.groups[groups[name]] ?? {};
    oven.groups[groups[name]] = group;
    return group;
  };
  return {
    ...newerServices(parts, groupOf, {
      FFF0: button(() => oven.reset()),
      FFF1: { ...button(() => oven.restart()), notifies: true },
    }),
    ...fileService(oven, notify),
  };
}
