import { getValidReading } from '@/base/catalogue/probeReadings';
import { fieldSelectorsOf, withDefault } from '@/state/access/fieldSelectors';
import { probeAddressFromPropsSelector } from '@/state/access/propsSelectors';
import type { DeviceRootState } from './baseSelectors';
import type { ProbeAttributes, ProbeMap, ProbeRecord } from './types';

const NO_PROBES: ProbeMap = {};
const NO_ATTRIBUTES: ProbeAttributes = {};

/** All known probes of all appliances, by address. */
export const accessoriesProbesSelector = (state: DeviceRootState) =>
  state.Device.accessories.probes ?? NO_PROBES;

export const hasProbesSelector = (state: DeviceRootState): boolean =>
  Object.keys(accessoriesProbesSelector(state)).length > 0;

export function probeSelector(
  state: DeviceRootState,
  props: { probeAddress: string | undefined },
): ProbeRecord | undefined {
  const address = probeAddressFromPropsSelector(state, props);
  return address ? accessoriesProbesSelector(state)[address] : undefined;
}

const probe = fieldSelectorsOf(probeSelector);
/**
 * Creates a selector for one of a probe's temperatures. Undefined while a sensor is broken, because the last reading
 * isn't current.
 */
const temperature =
  (name: 'internal_temp' | 'ambient_temp') =>
  (state: DeviceRootState, props: { probeAddress: string | undefined }): number | undefined => {
    const record = probeSelector(state, props);
    return record?.is_sensor_fail ? undefined : getValidReading(record?.[name]);
  };
export const probeInternalTempSelector = temperature('internal_temp');
export const probeAmbientTempSelector = temperature('ambient_temp');
export const probeIsActiveSelector = probe('is_active');
export const probeDockNumberSelector = probe('dock_number');
export const probeBatteryLevelSelector = withDefault(probe('battery_level'), 0);
export const probeAttributesSelector = withDefault(
  fieldSelectorsOf(probe('appearance'))('attributes'),
  NO_ATTRIBUTES,
);
export const probeDecalTypeSelector = fieldSelectorsOf(probeAttributesSelector)('decal_type');
export const probeNameSelector = probe('name');
export const probeNumberSelector = probe('number');
export const probeShowAmbientSelector = probe('showAmbient');
export const probeModelVariantSelector = probe('model_variant');
