import { CATEGORIES } from '@/base/catalogue/profiles';
import type { DeviceRecord } from '@/state/device/types';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import { foodWarningDelayNames } from '../../../simulator/appliances/hub/probe';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { appliancesOf, createBoxedProbes, probesOf } from '../../../simulator/services/appliances';
import type { Simulation } from '../../../simulator/simulation';

const models = [
  ['TV12-4D-HUB', '3'],
  ['TV12-4D-HUB', '3'],
  ['TV12-4D-HUB', '3'],
  ['TV12-4D-HUB', '3'],
  ['TV11', '4'],
  ['TV11', '4'],
  ['TP21-6-WIFI', '2'],
  ['TP21-6-WIFI', '2'],
  ['TV11', '4'],
  ['TP21-6-WIFI', '2'],
] as const;
const idOf = (index: number) => `5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e1${String(index).padStart(2, '0')}`;

/** Returns all appliances, or the first one of a model. */
function choose(only?: string) {
  const all = models.map(([model, category], index) => ({ model, category, id: idOf(index) }));
  return only ? all.filter(({ model }) => model === only).slice(0, 1) : all;
}

/**
 * Plugs in a user's appliances. Together they can cook 22 things at the same time. Each hub takes a different time to
 * notice that a probe isn't in food.
 */
export function plugInAppliances(cloud: Simulation, userId: string, only?: string) {
  for (const [index, [model_number]] of models.entries()) {
    const device_id = idOf(index);
    appliancesOf(cloud).put({
      device_id,
      model_number,
      serial_number: `${model_number.slice(0, 4)}-${index}`,
      hw_version: '1.0',
      manifest_version: '1.3.0',
      esp_version: '1.3.0',
      signature: device_id,
    });
    if (model_number.endsWith('HUB')) {
      // Start with the third box of probes, because the first two belong to other users.
      for (const probe of createBoxedProbes(device_id, index + 3))
        probesOf(cloud).put({ ...probe, owner: userId });
    }
  }
  const assignToOwner = <Appliance>(model: string) =>
    choose(only).flatMap(({ model: name, id }) =>
      name === model ? [cloud.kitchen.assignOwner(id, userId) as Appliance] : [],
    );
  const hubs = assignToOwner<Hub>('TV12-4D-HUB');
  for (const [index, hub] of hubs.entries()) {
    hub.handle({ warns: foodWarningDelayNames[index % foodWarningDelayNames.length] });
  }
  return { hubs, ovens: assignToOwner<Oven>('TV11'), cookers: assignToOwner<Cooker>('TP21-6-WIFI') };
}

export const createDeviceRecords = (only?: string): Record<string, DeviceRecord> =>
  Object.fromEntries(
    choose(only).map(({ model: model_number, category, id: device_id }) => {
      const device = { model_number, manifest_version: '1.3.0' };
      return [device_id, { ...CATEGORIES[category]?.types[model_number], device_id, device }];
    }),
  );
