/*
 * Turns a recipe step's instruction into the cook that an oven receives. The written function code
 * is looked up as a cooking method, the step's parameters are converted to the oven's fields, and
 * the result is checked against limits from the catalogue before the cook is assembled. A probe
 * changes the outcome: the cook then ends by food temperature instead of by time. Invalid input
 * throws, which `canSendStep` also relies on to find out whether a step can be cooked.
 */
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { CookingMethod, RackPosition, ShadeLevel } from '@/base/catalogue/ovenCodes';
import { isDefined } from '@/base/isDefined';
import { omitUnset } from '@/base/omitUnset';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { ApplianceInstruction, ApplianceParameters } from '@/state/guidedCookingV2/document';
import { getInstructionTemp } from './instructionTemp';
import { checkLimits } from './limits';

/** Names of the oven's cooking methods in recipe documents. */
const functionCodes: Readonly<Record<CookingMethod, string>> = {
  [CookingMethod.AirFry]: 'air_fry',
  [CookingMethod.Bake]: 'bake',
  [CookingMethod.Roast]: 'roast',
  [CookingMethod.Broil]: 'broil',
  [CookingMethod.AirBroil]: 'air_broil',
  [CookingMethod.Toast]: 'toast',
  [CookingMethod.Dehydrate]: 'dehydrate',
  [CookingMethod.Proof]: 'proof',
  [CookingMethod.Reheat]: 'reheat',
  [CookingMethod.KeepWarm]: 'keep_warm',
  [CookingMethod.SlowCook]: 'slow_cook',
};

/**
 * Inverts `functionCodes`, so a new cooking method needs its name only there.
 */
const cookingMethods = new Map(
  Object.values(CookingMethod).map((method) => [functionCodes[method], method] as const),
);

const rackPositions = new Map<string, RackPosition>([
  ['bottom', RackPosition.Bottom],
  ['middle', RackPosition.Middle],
  ['top', RackPosition.Top],
  ['norack', RackPosition.NoRack],
  ['no_rack', RackPosition.NoRack],
]);

/**
 * Case and hyphens don't matter: 'Air-Fry' is looked up as 'air_fry'. Unknown names give
 * undefined.
 */
export const getCookingMethod = (functionCode: string): CookingMethod | undefined =>
  cookingMethods.get(functionCode.toLowerCase().replaceAll('-', '_'));

/** The probe that ends an oven's cook. Temperatures are in °F. */
export interface ProbeCookOptions {
  probeAddress: string;
  targetTempF: number;
  /**
   * 0 if the recipe has no removal temperature.
   */
  removeTempF: number;
  notifications?: CookingStateNotification[];
}

/**
 * Keeps a missing time undefined, since multiplying it would give NaN, which fails every range
 * check.
 */
const toSeconds = (minutes: number | undefined) => (minutes === undefined ? undefined : minutes * 60);

/**
 * `duration_minutes` takes precedence over `time_minutes`. `withCookingTime` depends on this: a
 * chosen time of 1500 seconds is stored as 25 minutes and becomes 1500 seconds again here.
 */
function readMethod(cooking_method: CookingMethod, parameters: ApplianceParameters) {
  const { duration_minutes, time_minutes } = parameters;
  const { shade_level, is_bagel, is_frozen, rack_position = '', convection } = parameters;
  // An unknown rack position becomes undefined instead of throwing. Convection true gives fan
  // speed 1 and false gives 0, while a missing value stays undefined.
  return omitUnset({
    cooking_method,
    auto_start: true,
    target_cavity_temp: getInstructionTemp(parameters),
    cooking_time: toSeconds(duration_minutes ?? time_minutes),
    shade_level,
    is_bagel,
    is_frozen,
    rack_position: rackPositions.get(rack_position.toLowerCase()),
    fan_speed: convection === undefined ? undefined : Number(convection),
  });
}

const allSettings = Object.values(cookingFunctions).map(({ settings }) => settings);

/**
 * Returns the widest range that covers all the given ones: 80 to 400 and 100 to 450 give 80 to
 * 450. Missing ranges are skipped.
 */
const span = (all: readonly ({ min: number; max: number } | undefined)[]) => ({
  min: Math.min(...all.filter(isDefined).map(({ min }) => min)),
  max: Math.max(...all.filter(isDefined).map(({ max }) => max)),
});
const anyHeat = span(allSettings.map((settings) => settings.target_cavity_temp?.[TEMP_UNIT.FAHRENHEIT]));
const anyTime = span(allSettings.map((settings) => settings.cooking_time));
const shades: readonly unknown[] = Object.values(ShadeLevel);

/**
 * Throws if a setting is outside its limits. Cooking functions without their own range of temperatures or times are
 * checked against the range of all cooking functions.
 */
function checkMethod(cookingMethod: CookingMethod, method: ReturnType<typeof readMethod>): void {
  const { target_cavity_temp, cooking_time, shade_level } = method;
  const { settings } = cookingFunctions[cookingMethod];
  const heat = settings.target_cavity_temp?.[TEMP_UNIT.FAHRENHEIT] ?? anyHeat;
  checkLimits('temperature', target_cavity_temp, heat);
  checkLimits('time', cooking_time, settings.cooking_time ?? anyTime);
  if (shade_level !== undefined && !shades.includes(shade_level))
    throw new Error(`Unknown shade: ${shade_level}`);
}

/** Returns the cook to send to an oven for a step's instruction. Throws if the instruction is invalid. */
export function buildOvenCook(
  { function_code, appliance_code, parameters }: ApplianceInstruction,
  sessionId: string,
  probe?: ProbeCookOptions,
) {
  if (!function_code || !appliance_code) {
    throw new Error('Missing function_code or appliance_code for TV11');
  }
  const cookingMethod = getCookingMethod(function_code);
  if (!cookingMethod) throw new Error(`Unknown function code: ${function_code}`);
  if (!parameters) throw new Error('Missing parameters for TV11');
  const method = readMethod(cookingMethod, parameters);
  // Runs before the probe is considered, so a cooking time outside its limits is refused even if
  // the probe would make it unnecessary.
  checkMethod(cookingMethod, method);
  const cook = { sessionId, type: 'GUIDED_COOKING', keep_warm: parameters.keep_warm ?? false };
  if (!probe) return { ...cook, cooking_methods: [method] };
  // Leave out the cooking time: the food's temperature ends a cook with a probe.
  const { cooking_time: _, ...untilDone } = method;
  const alerts = probe.notifications?.length ? { cooking_state_notifications: probe.notifications } : {};
  // The removal temperature is capped at the target: with a target of 145, a result of 150 from
  // `getRemovalTemp` is sent as 145.
  return {
    ...cook,
    cooking_methods: [{ ...untilDone, ...alerts }],
    probe: {
      probe_address: probe.probeAddress,
      target_temp: probe.targetTempF,
      remove_temp: Math.min(
        getRemovalTemp({ removal: probe.removeTempF, target: probe.targetTempF }),
        probe.targetTempF,
      ),
    },
  };
}
