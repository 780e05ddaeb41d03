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

const shownMethods: readonly (number | undefined)[] = [FERMENT, PRESSURE, SLOW_COOK, STEAM];

/** Whether the page shows the cooker's stage in place of the step. */
export function shouldSetMagicStackGuidedId({ operatingState, cookingMethod }: Stage): boolean {
  if (operatingState === BUILD_PRESSURE || operatingState === RELEASE_PRESSURE) return true;
  return (operatingState === COOKING || operatingState === STOP) && shownMethods.includes(cookingMethod);
}

type Setting = number | string | undefined;
const toNumber = (setting: Setting) =>
  setting === undefined || setting === '' ? undefined : Number(setting);

function describePressure(step: RecipeStep | undefined, operatingState: number | undefined) {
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
  /** As the cooker reports it. */
  presLevel: Setting;
}

/** What the cooker is doing for a step, in words. */
export function getMagicStackContent({ step, cookingMethod, presLevel, operatingState }: StageOfStep) {
  switch (cookingMethod) {
    case PRESSURE:
      return describePressure(step, operatingState);
    case STEAM:
      return { title: 'STEAMING', description: 'Make sure the regulator knob is set to "Venting."' };
    case SLOW_COOK:
      return { title: 'SLOW COOKING', description: `Level: ${getTwoSettingString(toNumber(presLevel))}` };
    case FERMENT:
      return { title: 'FERMENTING', description: 'Do not stir while fermenting.' };
    default:
      return { title: '', description: '' };
  }
}

interface StageVideos {
  /** The model's for this stage. */
  videoArray: readonly { id: string | number; video: string }[];
  presRelease: Setting;
  operatingState: number | undefined;
}

/** The address of the film that shows the stage; the empty text without one. */
export function getMagicStackVideo({ videoArray, presRelease, operatingState }: StageVideos): string {
  const found =
    operatingState === RELEASE_PRESSURE
      ? videoArray.find(({ id }) => String(id) === String(presRelease))
      : videoArray[0];
  return found?.video ?? '';
}

/** How the toolbar's card shows what the cooker does. */
export function getStatusIcon({
  cookingMethod,
  presRelease,
  operatingState,
}: Stage & { presRelease: Setting }) {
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
      const icon = COOKING_METHOD_ICON_MAP[cookingMethod ?? -1];
      return { ...plain, icon, color: isHot ? 'danger' : 'text', variant: 'outlined' } as const;
    }
    case STOP:
      return cookingMethod === SEAR_SAUTE
        ? ({ ...plain, icon: 'cookSauteOff', color: 'danger' } as const)
        : plain;
    case RELEASE_PRESSURE: {
      const icon = PRESSURE_RELEASE_ICON_MAP[toNumber(presRelease) ?? -1];
      return { ...plain, icon, backgroundColor: 'danger' } as const;
    }
    default:
      return plain;
  }
}

type Running = Parameters<typeof deviceIsRunning>[0];

/** Whether the pan's heat can be switched off and on. */
export const shouldDisplaySwitch = ({
  cookingMethod,
  ...state
}: Running & { cookingMethod: number | undefined }): boolean =>
  deviceIsRunning(state) && cookingMethod === SEAR_SAUTE;

/** How long pressure takes to come and go isn't known, only how far it is. */
export const shouldDisplayPercentage = ({ operatingState }: { operatingState: Setting }): boolean =>
  [BUILD_PRESSURE, RELEASE_PRESSURE].some((state) => state === toNumber(operatingState));
