import {
  type CookingFunction,
  cookingFunctions,
  FIRST_FUNCTION_OFFSET,
} from '@/base/catalogue/cookingFunctions';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { omitUnset } from '@/base/omitUnset';
import type {
  ChosenMethod,
  CookSettingsChange,
  OvenCookProbe,
  OvenCookSettings,
} from '@/cooking/oven/settings/types';

type Updates = CookSettingsChange['updates'];

interface CandidatesParams {
  /** Method of the cooking function that will be replaced. */
  replaced?: CookingMethod;
  hasProbe: boolean;
}

/** Returns the cooking functions that can be combined with another one in a cook. */
export const getCombinableFunctions = ({ replaced, hasProbe }: CandidatesParams): CookingFunction[] =>
  Object.values(cookingFunctions).filter(
    ({ cooking_method, settings }) =>
      settings.multi_cook_option &&
      cooking_method !== replaced &&
      (!hasProbe || settings.probe_settings !== undefined),
  );

/**
 * Adds a second cooking function. The first one then ends a little below the target temperature. `chosenProbe` contains
 * the probe's settings from before the removal of a cooking function lowered them.
 */
export function addFunction(
  { cooking_methods: methods, probe }: OvenCookSettings,
  cooking_method: CookingMethod,
  chosenProbe?: OvenCookProbe,
): Updates {
  const target = (chosenProbe ?? probe)?.target_temp;
  const transition = target ? { transition_temp: target - FIRST_FUNCTION_OFFSET } : {};
  const earlier = methods.map((method): ChosenMethod => ({ ...method, ...transition }));
  return {
    cooking_methods: [...earlier, { cooking_method }],
    ...(chosenProbe && { probe: chosenProbe }),
  };
}

/** Replaces a cooking function. The new one has default settings, but keeps the transition temperature. */
export const changeFunction = (
  { cooking_methods: methods }: OvenCookSettings,
  changed: number,
  cooking_method: CookingMethod,
): Updates => ({
  cooking_methods: methods.map((method, index): ChosenMethod => {
    if (index !== changed) return method;
    const { transition_temp } = method;
    return { cooking_method, ...(transition_temp !== undefined && { transition_temp }) };
  }),
});

/**
 * Swaps the cooking functions. The automatic start always belongs to the second one, and the transition temperature to
 * the first one.
 */
export function swapCookingFunctions(
  { cooking_methods, probe }: OvenCookSettings,
  hasProbe: boolean,
): Updates {
  const [first, second] = cooking_methods;
  if (!first || !second) return {};
  const { transition_temp, ...next } = first;
  const { auto_start, ...head } = second;
  const end = hasProbe && transition_temp && probe?.target_temp ? { transition_temp } : {};
  return {
    cooking_methods: [
      { ...head, ...end },
      { ...next, ...omitUnset({ auto_start }) },
    ],
  };
}

/**
 * Removes a cooking function. If the second one is removed, the cook ends at the temperature at which the first one
 * would have ended.
 */
export function removeCookingFunction(
  { cooking_methods: methods }: OvenCookSettings,
  removed: number,
  hasProbe: boolean,
): Updates {
  const end = methods[0]?.transition_temp;
  return {
    cooking_methods: methods.filter((_, index) => index !== removed),
    ...(removed > 0 && hasProbe && end && { probe: { target_temp: end, remove_temp: end } }),
  };
}
