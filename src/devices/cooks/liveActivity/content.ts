/*
 * Builds what a live activity is given about a cook: attributes that identify the cook and its
 * devices, and a content state with temperatures, steps and progress. getActivityContentState
 * picks the oven or the thermometer builder by model number, and both combine the stored process
 * with probe data and notification categories from the store. A thermometer's progress bar leaves
 * here with zero progress, which addThermometerProgress fills in afterwards. The saga builders are
 * wrapped so that an error is logged and becomes undefined, so callers must be ready for a missing
 * result.
 */
import { type SagaGenerator, select } from 'typed-redux-saga';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { getCodeName } from '@/base/catalogue/codeNames';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { getProbeVariantForAssets } from '@/base/catalogue/probes';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { getShownTemperatureUnit } from '@/base/temperatureUnit';
import { logEvent } from '@/platform/analytics';
import { liveActivities } from '@/platform/liveActivities';
import type {
  LiveActivityAttributes,
  LiveActivityContentState,
  LiveActivityStep,
} from '@/platform/liveActivities/types';
import { notificationCategoriesSelector } from '@/state/device/baseSelectors';
import type { CookingStateNotification } from '@/state/device/cookReports';
import {
  probeDockNumberSelector,
  probeInternalTempSelector,
  probeSelector,
} from '@/state/device/probeSelectors';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { CookProcess, HubProcess, OvenProcess } from '@/state/process/types';
import { clientIdSelector } from '@/state/userClient/selectors';
import { getSegmentsForProgressBar } from './segments';
import {
  cookingMethodTranslationKeyMap,
  notificationCategoryTranslationKeyMap,
  StepTranslationKey,
} from './steps';

/** Wraps a function so that it returns undefined if it fails. The cook then continues without its live activity. */
const orNothing = <Args extends unknown[], Result>(
  message: string,
  build: (...args: Args) => SagaGenerator<Result>,
) =>
  function* (...args: Args): SagaGenerator<Result | undefined> {
    try {
      // Delegating with yield* inside the try block is what brings errors from build to the catch
      // below. Returning the generator itself would let them escape to the caller.
      return yield* build(...args);
    } catch (error) {
      workerLog.error(message, error);
      return undefined;
    }
  };

/**
 * An unknown probe gives undefined without a log entry, an error gives undefined with one. As the
 * error ends here, getActivityAttributes can still return its other attributes.
 */
export const getProbeVariant = orNothing('getProbeVariant error:', function* (probeAddress: string) {
  const probe = yield* select(probeSelector, { probeAddress });
  if (!probe) return undefined;
  return getProbeVariantForAssets({
    modelVariant: probe.model_variant,
    probeNumber: probe.number,
    decalType: probe.appearance?.attributes?.decal_type,
  });
});

/**
 * Only the first cooking session counts. A missing session, settings object or probe gives
 * undefined.
 */
const getOvenProbe = ({ cookingSessions }: OvenProcess) => cookingSessions?.[0]?.settings?.probe;

export const getActivityAttributes = orNothing(
  'getActivityAttributes error:',
  function* (process: CookProcess): SagaGenerator<LiveActivityAttributes> {
    const { deviceId = '', sessionId = '', model_number: model = '', probe_address = '' } = process;
    const clientId = yield* select(clientIdSelector);
    const attributes = { deviceId, sessionId, clientId, tempUnit: getShownTemperatureUnit() };
    const isHub = thermometerTypes.includes(model);
    // A hub's process holds the probe address itself, an oven's holds it in the settings of its
    // cooking session.
    const probeAddress = isHub ? probe_address : getOvenProbe(process)?.probe_address;
    // For an oven without a probe this is false, and spreading false into the result adds no keys.
    // The oven part below relies on the same effect.
    const probe = probeAddress !== undefined && {
      probeAddress,
      probeModelVariant: yield* getProbeVariant(probeAddress),
    };
    const oven = smartToafTypes.includes(model) && { deviceModelVariant: model };
    return { ...attributes, ...probe, ...oven };
  },
);

type Categories = readonly NotificationCategoryRecord[];

/**
 * Returns the step that an alert rule announces. An oven's rule contains the name of the alert's category, a hub's rule
 * its number.
 */
export function getLiveActivityStep(
  rule: CookingStateNotification | undefined,
  remainingTime: number | undefined,
  categories: Categories = [],
): LiveActivityStep | undefined {
  const { notification_category: category, timer: initialTime } = rule ?? {};
  const number =
    typeof category === 'string'
      ? categories.find((entry) => entry.notification_category_text === category)?.notification_category
      : category;
  // Category 0 is a real category, the removal from the heat, so the check is for undefined and
  // not for a falsy number.
  const translationKey = number === undefined ? undefined : notificationCategoryTranslationKeyMap[number];
  // A missing rule, or a category that has no step, gives undefined. A flip rule with a timer of
  // 90 and a remaining time of 20 gives stepFlip with initialTime 90 and remainingTime 20.
  return translationKey ? { translationKey, remainingTime, initialTime } : undefined;
}

const nowInSeconds = () => Math.floor(Date.now() / 1000);

/**
 * A cook that isn't joined begins with the step to place the food, which addThermometerProgress
 * clears once a rule is running. A joined cook gets the step of its current rule here, because
 * addThermometerProgress returns the content of joined processes unchanged.
 */
export const getThermometerContentState = orNothing(
  'getThermometerContentState error:',
  function* (process: HubProcess, isJoinedCook: boolean): SagaGenerator<LiveActivityContentState> {
    const { cooking_state_notifications: rules = [], state_notification: current, probe_address } = process;
    // A joined cook has a single segment over the full width. Otherwise widths such as 75 and 25
    // become the pairs [75, 0] and [25, 0], where the second number is the progress.
    const segments = isJoinedCook ? [100] : getSegmentsForProgressBar(process);
    const rule = rules.find(({ notification_id }) => notification_id === current?.notification_id);
    const categories = yield* select(notificationCategoriesSelector);
    // Holds a dock number, not a boolean. A truthy number is enough to set the error type.
    const isDocked = yield* select(probeDockNumberSelector, { probeAddress: probe_address });
    return omitUnset({
      cookingState: 'cooking',
      targetTemp: process.target_temp ?? 0,
      internalTemp: process.internal_temp ?? 0,
      ambientTemp: process.ambient_temp ?? 0,
      remainingCookingTime: process.remaining_cooking_time ?? 0,
      progressBar: segments.map((width): [number, number] => [width, 0]),
      updatedAt: nowInSeconds(),
      currentStep: isJoinedCook ? undefined : { translationKey: StepTranslationKey.STEP_PLACE_FOOD },
      nextStep: isJoinedCook ? getLiveActivityStep(rule, current?.remaining_time, categories) : undefined,
      errorType: isDocked ? 'probe_docked' : undefined,
    }) as LiveActivityContentState;
  },
);

/**
 * The order of the cases matters: a current alert wins over the next cooking method, and that wins
 * over the end of the cook.
 */
function getNextStep(process: OvenProcess, categories: Categories): LiveActivityStep | undefined {
  const {
    settings,
    state_notification: alert,
    state_remaining_time: remainingTime,
    method_id,
  } = process.cookingSessions?.[0] ?? {};
  const { cooking_methods: methods = [], rest_time } = settings ?? {};
  if (alert?.notification_id) {
    // Rules belong to a cooking method, so the alert is looked up only among those of the method
    // in use. If it isn't found there, the result is undefined and the later cases aren't tried.
    const rules = methods.find((method) => method.method_id === method_id)?.cooking_state_notifications;
    const rule = rules?.find(({ notification_id }) => notification_id === alert.notification_id);
    return getLiveActivityStep(rule, alert.remaining_time, categories);
  }
  const [first, second] = methods;
  // With the methods bake and broil, a cook that is still at bake announces stepBroil. Once it is
  // at broil, this case no longer applies and the end of the cook comes next.
  if (!alert && second && method_id === first?.method_id) {
    const translationKey = cookingMethodTranslationKeyMap[second.cooking_method ?? ''];
    return translationKey ? { translationKey, remainingTime } : undefined;
  }
  const { STEP_REMOVE, STEP_COOK_COMPLETE } = StepTranslationKey;
  // A rest time means that the food has to come out before the cook is complete. Without one, or
  // with 0, completion is announced directly.
  return { translationKey: rest_time ? STEP_REMOVE : STEP_COOK_COMPLETE, remainingTime };
}

/**
 * Preheating is checked first, so an alert that is already present doesn't replace the preheating
 * step. During preheating the bar is one full-width segment with the oven's own percentage;
 * afterwards the oven's progress pairs are used as they are, or an empty bar if there are none.
 */
export function getToafStateAndStep(
  process: OvenProcess,
  categories: Categories = [],
): LiveActivityContentState {
  const {
    cooking_progress,
    state_progress_percent = 0,
    state_remaining_time,
  } = process.cookingSessions?.[0] ?? {};
  const updatedAt = nowInSeconds();
  if (process.applianceSession?.state === ApplianceSessionState.PREHEAT) {
    return {
      cookingState: 'preheating',
      progressBar: [[100, state_progress_percent]],
      updatedAt,
      currentStep: {
        translationKey: StepTranslationKey.STEP_PREHEATING,
        remainingTime: state_remaining_time,
      },
    };
  }
  return {
    cookingState: 'cooking',
    progressBar: (cooking_progress ?? []) as [number, number][],
    updatedAt,
    nextStep: getNextStep(process, categories),
  };
}

interface OvenSettings {
  cooking_method?: string;
  target_cavity_temp?: number;
}

export const getToafContentState = orNothing(
  'getToafContentState error:',
  function* (process: OvenProcess): SagaGenerator<LiveActivityContentState> {
    const { cooking_method = '', target_cavity_temp } = (process.applianceSession?.settings ??
      {}) as OvenSettings;
    const cook = process.cookingSessions?.[0];
    const probe = getOvenProbe(process);
    const probeAddress = probe?.probe_address;
    const ackRemainingTime = cook?.local_ack_timer ?? 0;
    // Probe temperatures are added only if the oven's settings name a probe. The remote start
    // fields appear only while the acknowledgement timer is above 0, so at 0 isRemoteStart is
    // absent and not false.
    return {
      ...getToafStateAndStep(process, yield* select(notificationCategoriesSelector)),
      cookingMethod: cooking_method.toLowerCase(),
      cavityTemp: cook?.cavity_temp,
      targetCavityTemp: target_cavity_temp,
      remainingCookingTime: cook?.remaining_cooking_time,
      ...(probe && {
        targetTemp: probe.target_temp,
        internalTemp: yield* select(probeInternalTempSelector, { probeAddress }),
      }),
      ...(ackRemainingTime > 0 && { isRemoteStart: true, ackRemainingTime }),
    };
  },
);

/** Returns what a live activity shows of a cook. Undefined for appliances without live activities. */
export const getActivityContentState = orNothing(
  'getActivityContentState error:',
  function* (process: CookProcess, isJoinedCook: boolean) {
    const { model_number: model = '' } = process;
    // The inner builders catch their own errors, so a failure there is logged under their message
    // and arrives here as undefined.
    if (smartToafTypes.includes(model)) return yield* getToafContentState(process);
    if (thermometerTypes.includes(model)) return yield* getThermometerContentState(process, isJoinedCook);
    return undefined;
  },
);

interface StartAttempt {
  process: CookProcess;
  isJoinedCook: boolean;
  isBluetoothOnly?: boolean;
}

export function logLiveActivityStartAttempt({
  process,
  isJoinedCook,
  isBluetoothOnly = false,
}: StartAttempt) {
  // Both permission flags are read at the moment of the call, so the event describes the phone's
  // settings at the attempt, whether or not an activity then starts.
  logEvent('live_activity.start_attempt', {
    session_id: process.sessionId,
    model_number: process.model_number ?? '',
    cooking_category: getCodeName(COOKING_CATEGORY, process.type),
    live_activity_enabled: liveActivities.isLiveActivitiesEnabled(),
    frequent_updates_enabled: liveActivities.isFrequentUpdatesEnabled(),
    is_joined_cook: isJoinedCook,
    is_bluetooth_only: isBluetoothOnly,
  });
}
