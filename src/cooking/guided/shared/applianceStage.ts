/*
 * Translates the cooker's numeric states and methods into what the guided pages display: whether a
 * stage has its own page, its texts, its video, its icon, and whether a switch or a percentage is
 * shown. The functions keep no state and depend on their arguments and constant tables alone.
 * Settings can arrive as numbers or as text, so they are converted before they are compared or
 * looked up.
 */
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import {
  deviceIsRunning,
  getPressureReleaseString,
  getTwoSettingString,
} from '@/base/catalogue/cookerStatus';
import { COOKING_METHOD_ICON_MAP, PRESSURE_RELEASE_ICON_MAP } from '@/cooking/cooker/cookerIcons';
import type { RecipeStep } from '@/state/recipe/types';

const { BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM, STOP } = OPERATING_STATE;
const { PRESSURE, SEAR_SAUTE, SLOW_COOK, STEAM, FERMENT } = COOKING_METHOD;

interface Stage {
  operatingState: number | undefined;
  cookingMethod: number | undefined;
}

/**
 * Includes undefined in the element type so that `includes` accepts a method that isn't known yet.
 * Such a method is never found.
 */
const shownMethods: readonly (number | undefined)[] = [FERMENT, PRESSURE, SLOW_COOK, STEAM];

/** Whether the cooker is in a stage that has its own page. */
export function shouldSetMagicStackGuidedId({ operatingState, cookingMethod }: Stage): boolean {
  // These two stages count whatever the method is, even if it is undefined.
  if (operatingState === BUILD_PRESSURE || operatingState === RELEASE_PRESSURE) return true;
  // While cooking or stopped, the method decides: STEAM gets a page, but SEAR_SAUTE doesn't.
  return (operatingState === COOKING || operatingState === STOP) && shownMethods.includes(cookingMethod);
}

type Setting = number | string | undefined;
/**
 * `Number('')` is 0, which would pass for a real setting, so empty text is treated as missing. The
 * text `'2'` becomes 2.
 */
const toNumber = (setting: Setting) =>
  setting === undefined || setting === '' ? undefined : Number(setting);

function describePressure(step: RecipeStep | undefined, operatingState: number | undefined) {
  // Only the step's first action is read. A missing step, action or property leaves the values
  // undefined instead of throwing.
  const { estimated_build_pressure_time, pres_level, pres_release } = step?.actions?.[0]?.properties ?? {};
  switch (operatingState) {
    case BUILD_PRESSURE: {
      const minutes = Math.floor((Number(estimated_build_pressure_time) || 0) / 60) || 'Less than 60';
      return { title: 'BUILDING PRESSURE', description: `Approximate time: ${minutes} minutes` };
    }
    case COOKING:
      return {
        title: 'PRESSURE COOKING',
        description: `Level: ${getTwoSettingString(toNumber(pres_level))}`,
      };
    case RELEASE_PRESSURE:
      return {
        title: 'PRESSURE RELEASING',
        description: `Release Method: ${getPressureReleaseString(toNumber(pres_release))}`,
      };
    default:
      return { title: '', description: '' };
  }
}

interface StageOfStep extends Stage {
  step: RecipeStep | undefined;
  /** Level that the cooker reports. */
  presLevel: Setting;
}

/** Returns texts about what the cooker is doing for a step. */
export function getMagicStackContent({ step, cookingMethod, presLevel, operatingState }: StageOfStep) {
  switch (cookingMethod) {
    case PRESSURE:
      // Pressure cooking is the one method whose texts depend on the stage. The others below keep
      // the same title in every stage.
      return describePressure(step, operatingState);
    case STEAM:
      return { title: 'STEAMING', description: 'Make sure the regulator knob is set to "Venting."' };
    case SLOW_COOK:
      // Uses the level that the cooker reports, whereas the pressure texts take theirs from the
      // recipe's step.
      return { title: 'SLOW COOKING', description: `Level: ${getTwoSettingString(toNumber(presLevel))}` };
    case FERMENT:
      return { title: 'FERMENTING', description: 'Do not stir while fermenting.' };
    default:
      return { title: '', description: '' };
  }
}

interface StageVideos {
  /** Videos of the cooker's model for its current stage. */
  videoArray: readonly { id: string | number; video: string }[];
  presRelease: Setting;
  operatingState: number | undefined;
}

/** Returns the URL of the video that shows the stage. Empty if there is none. */
export function getMagicStackVideo({ videoArray, presRelease, operatingState }: StageVideos): string {
  // While pressure is released, the video must match the release setting. Both sides become text
  // because an ID of 1 should match a setting of `'1'`. Any other stage takes the first video, and
  // an empty array finds none.
  const found =
    operatingState === RELEASE_PRESSURE
      ? videoArray.find(({ id }) => String(id) === String(presRelease))
      : videoArray[0];
  return found?.video ?? '';
}

/** Returns the icon, with its colours, for what the cooker is doing. */
export function getStatusIcon({
  cookingMethod,
  presRelease,
  operatingState,
}: Stage & { presRelease: Setting }) {
  // Base for every result: each case spreads it and overrides only what differs, so callers can
  // rely on all four fields.
  const plain = {
    icon: undefined,
    color: 'text',
    variant: 'contained',
    backgroundColor: 'bgContent',
  } as const;
  switch (operatingState) {
    case BUILD_PRESSURE:
      return { ...plain, icon: 'cookPressure', color: 'neutral' } as const;
    case KEEP_WARM:
      return { ...plain, icon: 'cookKeepWarm', color: 'danger' } as const;
    case COOKING: {
      const isHot = cookingMethod === PRESSURE || cookingMethod === SEAR_SAUTE;
      // An undefined method can't be used as an index, so -1 takes its place.
      const icon = COOKING_METHOD_ICON_MAP[cookingMethod ?? -1];
      return { ...plain, icon, color: isHot ? 'danger' : 'text', variant: 'outlined' } as const;
    }
    case STOP:
      // Only SEAR_SAUTE has an icon of its own after stopping. Other methods get the plain result,
      // without an icon.
      return cookingMethod === SEAR_SAUTE
        ? ({ ...plain, icon: 'cookSauteOff', color: 'danger' } as const)
        : plain;
    case RELEASE_PRESSURE: {
      // `??` keeps a release setting of 0 as a key of its own, and only a missing setting becomes
      // -1.
      const icon = PRESSURE_RELEASE_ICON_MAP[toNumber(presRelease) ?? -1];
      return { ...plain, icon, backgroundColor: 'danger' } as const;
    }
    default:
      return plain;
  }
}

/**
 * Derived from the function's parameter, so callers of `shouldDisplaySwitch` must supply whatever
 * `deviceIsRunning` needs.
 */
type Running = Parameters<typeof deviceIsRunning>[0];

/**
 * The method is split off, and the rest of the state goes to `deviceIsRunning`. Both conditions
 * must hold, so a cooker that isn't running gets no switch, even with SEAR_SAUTE.
 */
export const shouldDisplaySwitch = ({
  cookingMethod,
  ...state
}: Running & { cookingMethod: number | undefined }): boolean =>
  deviceIsRunning(state) && cookingMethod === SEAR_SAUTE;

/**
 * Whether to show a percentage instead of a time. It is unknown how long pressure takes to build up and to be released.
 */
export const shouldDisplayPercentage = ({ operatingState }: { operatingState: Setting }): boolean =>
  [BUILD_PRESSURE, RELEASE_PRESSURE].some((state) => state === toNumber(operatingState));
