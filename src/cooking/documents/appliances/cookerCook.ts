import {
  COOKING_METHOD,
  FOUR_LEVEL,
  ON_OFF_LEVEL,
  PRESSURE_RELEASE,
  TWO_LEVEL,
} from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { getNotificationData } from '@/devices/cooks/notificationData';
import type { ApplianceInstruction, ApplianceParameters } from '@/state/guidedCookingV2/document';
import { getInstructionTemp } from './instructionTemp';
import { checkLimits } from './limits';

const { PRESSURE, SEAR_SAUTE, SLOW_COOK, STEAM, SOUS_VIDE } = COOKING_METHOD;
type Method = typeof PRESSURE | typeof SEAR_SAUTE | typeof SLOW_COOK | typeof STEAM | typeof SOUS_VIDE;

/**
 * The cooker's methods, keyed by their names in recipe documents. Yogurt and delayed start are missing: the cooker has
 * no such programs and would pressure cook instead.
 */
const methods = new Map<string, Method>([
  ['METHOD_PRESSURE_COOK', PRESSURE],
  ['METHOD_SAUTE', SEAR_SAUTE],
  ['METHOD_SEAR_SAUTE', SEAR_SAUTE],
  ['METHOD_SLOW_COOK', SLOW_COOK],
  ['METHOD_STEAM', STEAM],
  ['METHOD_SOUS_VIDE', SOUS_VIDE],
  ['METHOD_RICE', PRESSURE],
]);
const unsupported: readonly string[] = ['METHOD_YOGURT', 'METHOD_DELAY'];

/** Name and icon that the cooker shows for each method. */
const methodLabels: Record<Method, [name: string, icon: string]> = {
  [PRESSURE]: ['Pressure', 'ico_Pressure_01.png'],
  [SEAR_SAUTE]: ['Sear Saute', 'ico_SearSaute_01.png'],
  [SLOW_COOK]: ['Slow Cook', 'ico_SlowCook_01.png'],
  [STEAM]: ['Steam', 'ico_Steam_01.png'],
  [SOUS_VIDE]: ['Sous Vide', 'ico_SousVide_01.png'],
};

const searLevels = new Map<string | number | undefined, number>([
  [undefined, FOUR_LEVEL.MEDIUM_LOW],
  [1, FOUR_LEVEL.LOW],
  [2, FOUR_LEVEL.MEDIUM_LOW],
  [3, FOUR_LEVEL.MEDIUM_HIGH],
  [4, FOUR_LEVEL.HIGH],
  ['low', FOUR_LEVEL.LOW],
  ['medium_low', FOUR_LEVEL.MEDIUM_LOW],
  ['medium', FOUR_LEVEL.MEDIUM_HIGH],
  ['medium_high', FOUR_LEVEL.MEDIUM_HIGH],
  ['high', FOUR_LEVEL.HIGH],
]);

const simplify = (level: string | number | undefined) =>
  typeof level === 'string' ? level.toLowerCase().replaceAll('-', '_') : level;

function getSearLevel(written: string | number | undefined): number {
  const level = simplify(written);
  return searLevels.get(level) ?? (typeof level === 'string' ? FOUR_LEVEL.HIGH : FOUR_LEVEL.MEDIUM_LOW);
}

function getSlowLevel(written: string | number | undefined): number {
  const level = simplify(written);
  const isHigh = level === undefined || level === 'high' || (typeof level === 'number' && level >= 2);
  return isHigh ? TWO_LEVEL.HIGH : TWO_LEVEL.LOW;
}

const isText = (value: string | undefined, text: string) => value?.toLowerCase() === text;

/** Returns the settings for each method, from a step's parameters. */
const settings: Record<Method, (parameters: ApplianceParameters) => Record<string, number>> = {
  [PRESSURE]: ({ pressure_level, release_type }) => ({
    pres_level: isText(pressure_level, 'low') ? TWO_LEVEL.LOW : TWO_LEVEL.HIGH,
    pres_release: isText(release_type, 'natural') ? PRESSURE_RELEASE.NATURAL : PRESSURE_RELEASE.QUICK,
    keep_warm: ON_OFF_LEVEL.OFF,
    delay_time: 0,
  }),
  [SEAR_SAUTE]: ({ temp_level, preheat }) => ({
    temp_level: getSearLevel(temp_level),
    preheat_enabled: preheat ? ON_OFF_LEVEL.ON : ON_OFF_LEVEL.OFF,
    preheat_time: 0,
    keep_warm: ON_OFF_LEVEL.OFF,
  }),
  [SLOW_COOK]: ({ temp_level }) => ({
    temp_level: getSlowLevel(temp_level),
    keep_warm: ON_OFF_LEVEL.OFF,
    delay_time: 0,
  }),
  [STEAM]: () => ({ keep_warm: ON_OFF_LEVEL.OFF, delay_time: 0 }),
  [SOUS_VIDE]: (parameters) => ({ target_temp: getInstructionTemp(parameters) ?? 140, delay_time: 0 }),
};

/** Returns the cook to send to a cooker for a step's instruction. Throws if the instruction is invalid. */
export function buildCookerCook({ parameters = {} }: ApplianceInstruction, sessionId: string) {
  const { cooking_method: written = '' } = parameters;
  const method = methods.get(written);
  if (method === undefined) {
    const reason = unsupported.includes(written)
      ? 'The cooker has no such program'
      : 'Unknown cooking method';
    throw new Error(`${reason}: ${written}`);
  }
  const { cookingTime, cookingTemp } = getCookerRange(method);
  // Searing without a cooking time is sent with the cooker's maximum, since a later step of the recipe ends the
  // searing. For other methods, the user is asked for the time before the start.
  const cooking_time = parameters.cooking_time || (method === SEAR_SAUTE ? cookingTime?.max : undefined);
  checkLimits('time', cooking_time, cookingTime);
  if (cookingTemp) checkLimits('temperature', getInstructionTemp(parameters), cookingTemp);
  const [name, icon] = methodLabels[method];
  return {
    category: COOKING_CATEGORY.GUIDED_COOKING,
    session_id: sessionId,
    cooking_method: method,
    cooking_time,
    name,
    icon,
    ...settings[method](parameters),
    notification: getNotificationData({ userId: '', title: name }),
  };
}
