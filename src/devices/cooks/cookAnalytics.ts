/*
 * Turns the data of a started cook into one analytics event. The model number decides which
 * appliance family's reader is used, because each family names and nests its settings differently.
 * The reader's result is merged with the ids of the device and session, and unset values are left
 * out before the event is logged.
 */
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { getCodeName } from '@/base/catalogue/codeNames';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { omitUnset } from '@/base/omitUnset';
import { logEvent } from '@/platform/analytics';
import { smartCookerParamKeys } from '@/platform/analytics/parameters';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { parseCookingStateNotifications, parseSessionNotifications } from '@/state/process/readAlertRules';

type Fields = Readonly<Record<string, unknown>>;

/**
 * Copies just the listed parameter names, so other fields of the payload, such as a name, don't
 * reach analytics.
 */
export const getSmartCookerAnalyticsCookingParams = (payload: Fields) =>
  omitUnset(Object.fromEntries(smartCookerParamKeys.map((name) => [name, payload[name]])));

/**
 * Thermometers keep most settings inside alert rules, so these are parsed back into plain values.
 * Flip, removal and rest come from the cooking state rules, and the limits of the surrounding air
 * from the session rules.
 */
export function getThermometerAnalyticsCookingParams({
  targetTemp,
  stateNotifications,
  sessionNotifications,
}: {
  targetTemp: number | undefined;
  stateNotifications: readonly CookingStateNotification[] | undefined;
  sessionNotifications: readonly CookingStateNotification[] | undefined;
}) {
  const { flipNotification, removeTemp, restTime } = parseCookingStateNotifications(stateNotifications);
  const { ambientRise, ambientDrop } = parseSessionNotifications(sessionNotifications);
  return omitUnset({
    target_temp: targetTemp,
    flip_notification: flipNotification,
    remove_from_heat: removeTemp,
    rest_time: restTime,
    ambient_rise: ambientRise,
    ambient_drop: ambientDrop,
  });
}

interface OvenCook {
  type?: string;
  cooking_methods?: readonly Fields[];
  keep_warm?: unknown;
  rest_time?: unknown;
  probe?: { target_temp?: unknown; remove_temp?: unknown };
}

/**
 * Returns the settings of an oven's cook for analytics. A temperature or time of 0 means "none". A fan speed of 0 is a
 * real value.
 */
export function getMiniOvenAnalyticsCookingParams(cook: OvenCook) {
  const { cooking_methods: methods = [], keep_warm, rest_time, probe } = cook;
  const [first, second] = methods;
  // Tests for truthiness, so 0, false and an empty text count as not set in every method.
  const isAnySet = (name: string) => methods.some((method) => method[name]);
  // Keeps one entry per cooking method, with null as a placeholder, so that positions match across
  // the lists. Temperatures of 350 and none give [350, null]; if no method has the setting, the
  // whole list is left out.
  const listSet = (name: string) =>
    isAnySet(name) ? methods.map((method) => method[name] || null) : undefined;
  // Unlike listSet, this replaces only null and undefined, so fan speeds of 0 and none give [0,
  // null] and not an omitted list.
  const listDefined = (name: string) => {
    const values = methods.map((method) => method[name] ?? null);
    return values.some((value) => value !== null) ? values : undefined;
  };
  return omitUnset({
    cooking_method: listSet('cooking_method'),
    target_cavity_temp: listSet('target_cavity_temp'),
    cooking_time: listSet('cooking_time'),
    keep_warm,
    transition_temp: isAnySet('transition_temp') ? first?.transition_temp : undefined,
    probe_target_temp: probe?.target_temp,
    probe_remove_temp: probe?.remove_temp,
    fan_speed: listDefined('fan_speed'),
    temp_level: listDefined('temp_level'),
    auto_start: second?.auto_start,
    shade_level: first?.shade_level,
    is_bagel: isAnySet('is_bagel') ? first?.is_bagel : undefined,
    is_frozen: isAnySet('is_frozen') ? first?.is_frozen : undefined,
    rest_time,
  });
}

/**
 * The session id and the communication method may be missing, and then the event goes out without
 * them.
 */
interface StartedCook {
  modelNumber: string;
  deviceId: string;
  sessionId?: string | number;
  /** The cook as it was sent to the appliance. */
  data: Fields;
  communicationMethod: 'wifi' | 'bluetooth' | undefined;
}

/**
 * The casts are not checked at run time, so the data must come from a cook of the same model. A
 * category or method code without a name is reported as an empty text.
 */
function describeCook(modelNumber: string, data: Fields) {
  if (smartCookerTypes.includes(modelNumber)) {
    return {
      cooking_category: getCodeName(COOKING_CATEGORY, data.category as number) ?? '',
      cooking_method: getCodeName(COOKING_METHOD, data.cooking_method as number) ?? '',
      cooking_params: getSmartCookerAnalyticsCookingParams(data),
    };
  }
  if (thermometerTypes.includes(modelNumber)) {
    return {
      cooking_category: getCodeName(COOKING_CATEGORY, data.cooking_category as number) ?? '',
      cooking_params: getThermometerAnalyticsCookingParams({
        targetTemp: data.target_temp as number | undefined,
        stateNotifications: data.cooking_state_notifications as CookingStateNotification[] | undefined,
        sessionNotifications: data.session_notifications as CookingStateNotification[] | undefined,
      }),
      probe_nickname: data.probe_nickname,
    };
  }
  if (smartToafTypes.includes(modelNumber)) {
    return {
      cooking_category: data.type || 'MANUAL',
      cooking_params: getMiniOvenAnalyticsCookingParams(data),
    };
  }
  // A model outside the three families is still reported, but without any cooking parameters.
  return { cooking_category: 'MANUAL' };
}

export function logStartSessionEvent({
  modelNumber,
  deviceId,
  sessionId,
  data,
  communicationMethod,
}: StartedCook) {
  // The nested cooking parameters have already lost their unset values in the function that built
  // them.
  const parameters = omitUnset({
    device_id: deviceId,
    model_number: modelNumber,
    communication_method: communicationMethod,
    cooking_session_id: sessionId,
    ...describeCook(modelNumber, data),
  });
  logEvent('device.cooking_session.started', parameters);
}
