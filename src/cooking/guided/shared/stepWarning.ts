/*
 * Decides which warning a recipe's page needs about its temperature probe, and holds the wording
 * for each one. The selector returns a key rather than a text, and the message function looks the
 * text up by that key. A probe that is still docked takes precedence over one that reads below
 * freezing, so at most one warning applies at a time.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import { probeAmbientTempSelector, probeInternalTempSelector } from '@/state/device/probeSelectors';
import { modelNumberSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  guidedIdSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { shouldShowProbeIsDockedWarningMessageSelector } from '@/state/guidedCooking/thermometerSelectors';
import type { RootState } from '@/state/slices';

export const WarningTextType = { NONE: 'none', BELOW_FREEZING: 'belowFreezing', DOCKED: 'docked' } as const;
type Warning = (typeof WarningTextType)[keyof typeof WarningTextType];

/**
 * Keyed by the values of `WarningTextType`, not by its upper-case names. The `Record` type makes a
 * new warning without a text fail to compile.
 */
const texts: Record<Warning, string> = {
  none: '',
  belowFreezing: 'Warning: Probe is registering below freezing temperature please check on your probe.',
  docked:
    'We detect that your probe is still in the hub. Insert the probe properly before moving to the next step.',
};
export const getWarningTextMessage = (warning: Warning): string => texts[warning];

/**
 * In °F. The comparison is strict, so a reading of exactly 32 gives no warning, while 31.9 does.
 */
const FREEZING = 32;

export function stepWarningSelector(state: RootState, props: { recipeId: string }): Warning {
  const probeAddress = subDeviceIdSelector(state, props);
  const guidedId = guidedIdSelector(state, props);
  const cook = { guidedId, processId: guidedId, probeAddress };
  if (shouldShowProbeIsDockedWarningMessageSelector(state, cook)) return WarningTextType.DOCKED;
  const deviceId = currentDeviceIdSelector(state, props);
  if (!thermometerTypes.includes(modelNumberSelector(state, { deviceId }))) return WarningTextType.NONE;
  const temperatures = [
    probeAmbientTempSelector(state, { probeAddress }),
    probeInternalTempSelector(state, { probeAddress }),
  ];
  // One cold reading of the two is enough. A reading that isn't a number is skipped, so a missing
  // value doesn't count as cold.
  const isFreezing = temperatures.some(
    (temperature) => typeof temperature === 'number' && temperature < FREEZING,
  );
  return isFreezing ? WarningTextType.BELOW_FREEZING : WarningTextType.NONE;
}
