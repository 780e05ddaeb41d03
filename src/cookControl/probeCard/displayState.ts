import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { type ProbeDisplay, ProbeDisplayEnum as State } from '@/base/catalogue/probeDisplay';
import type { DerivedCookState } from '@/cooking/thermometer/state/cookState';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import type { CookProcess } from '@/state/process/types';
import type { ProbeCardAppearance } from './ProbeDisplayCard';

export interface ProbeCardData
  extends Pick<
    DerivedCookState,
    | 'isDisconnected'
    | 'isOverheat'
    | 'isSensorFail'
    | 'isInsertionWarning'
    | 'isCharging'
    | 'isStart'
    | 'isFinished'
    | 'isResting'
    | 'isTapToContinue'
    | 'isCalculating'
  > {
  session: CookProcess | undefined;
  /** Whether an oven uses the probe for its cook, and not the hub whose card this is. */
  isUsedByOven: boolean;
  /** Whether the probe is undocked and sends readings. */
  isActive: boolean;
  /** Whether the phone can receive the probe's readings. */
  isBluetoothAvailable: boolean;
}

function getConditions(data: ProbeCardData) {
  const { session } = data;
  // Treat the cook as a normal one if it belongs to a recipe document (a recipe with the commands for its appliances)
  // that has ended. The hub may continue such a cook.
  const isRecipeOver = isDocumentCook(session) && !session.guidedId;
  const isGuided = session?.type === COOKING_CATEGORY.GUIDED_COOKING && !isRecipeOver;
  return {
    ...data,
    hasCook: !!session,
    isGuided,
    // Whether this user cooks the recipe. Recipes that other users cook have no name in their record.
    isOwnRecipe: isGuided && !!session.recipeName,
    isLive: data.isBluetoothAvailable && data.isActive && !data.isCharging,
  };
}

type Signs = ReturnType<typeof getConditions>;
type Sign = { [Name in keyof Signs]: Signs[Name] extends boolean ? Name : never }[keyof Signs];

/**
 * The first state whose conditions are all true is shown. The states after `CookingActive` only occur without a cook.
 */
const stateOrder: readonly (readonly [state: ProbeDisplay, ...signs: Sign[]])[] = [
  [State.GCLinked, 'isOwnRecipe'],
  [State.GCUnavailable, 'isGuided'],
  [State.CookingWithOtherDevice, 'isUsedByOven'],
  [State.ErrorDisconnected, 'hasCook', 'isDisconnected'],
  [State.ErrorOverheat, 'hasCook', 'isOverheat'],
  [State.ErrorSensorFail, 'hasCook', 'isSensorFail'],
  [State.ErrorInsertionWarning, 'hasCook', 'isInsertionWarning'],
  // "Finished" and "resting" come before "docked", because food that is off the heat no longer needs its probe. Both
  // states also occur without a cook: the cook's record may disappear before the user has read its summary.
  [State.ActionFinished, 'isFinished'],
  [State.ActionResting, 'isResting'],
  [State.ActionUndockProbe, 'hasCook', 'isCharging'],
  [State.ActionStart, 'isStart'],
  [State.ActionTapToContinue, 'isTapToContinue'],
  [State.CookingCalculating, 'hasCook', 'isCalculating'],
  [State.CookingActive, 'hasCook'],
  [State.ErrorOverheatNoSession, 'isOverheat'],
  [State.ErrorSensorFailNoSession, 'isSensorFail'],
  [State.LiveReading, 'isLive'],
  [State.Disconnected, 'isDisconnected'],
  [State.Charging, 'isCharging'],
];

export function getDisplayState(data: ProbeCardData): ProbeDisplay {
  const conditions = getConditions(data);
  const found = stateOrder.find(([, ...wanted]) => wanted.every((sign) => conditions[sign]));
  return found?.[0] ?? State.Standby;
}

/** States in which the probe's cook belongs to a recipe or an oven, and not to the hub itself. */
const linkedStates: readonly ProbeDisplay[] = [
  State.CookingWithOtherDevice,
  State.GCLinked,
  State.GCUnavailable,
];

type Flags = Pick<ProbeCardData, 'isDisconnected' | 'isOverheat' | 'isFinished' | 'isResting'>;

export function getAppearance(state: ProbeDisplay, flags: Flags): ProbeCardAppearance {
  if (linkedStates.includes(state) || flags.isDisconnected) return 'default';
  if (flags.isOverheat) return 'error';
  if (flags.isFinished) return 'complete';
  return flags.isResting ? 'resting' : 'default';
}
