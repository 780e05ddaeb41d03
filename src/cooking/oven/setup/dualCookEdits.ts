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

interface CandidatesQuestion {
  /** Of the function that makes way for another one. */
  replaced?: CookingMethod;
  hasProbe: boolean;
}

/** The functions that can be one of two in a cook. */
export const getCandidates = ({ replaced, hasProbe }: CandidatesQuestion): CookingFunction[] =>
  Object.values(cookingFunctions).filter(
    ({ cooking_method, settings }) =>
      settings.multi_cook_option &&
      cooking_method !== replaced &&
      (!hasProbe || settings.probe_settings !== undefined),
  );

/**
 * The first function ends a little before the food is done. `chosenProbe` is what the probe was told before the removal
 * of a function lowered it: the food is to get as hot as it was meant to.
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

/** The new function starts from its own settings, and ends where the old one would have. */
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
 * What belongs to a place stays there: whether the second function starts by itself, and with a probe where the first
 * one ends.
 */
export function swapFunctions({ cooking_methods, probe }: OvenCookSettings, hasProbe: boolean): Updates {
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

/** Without the second function the cook ends where the first one would have. */
export function removeFunction(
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
