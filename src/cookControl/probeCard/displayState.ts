import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { type ProbeDisplay, ProbeDisplayEnum as State } from '@/base/catalogue/probeDisplay';
import type { CookJudgement } from '@/cooking/thermometer/state/cookState';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import type { CookProcess } from '@/state/process/types';
import type { ProbeCardAppearance } from './ProbeDisplayCard';

/** All that decides what a probe's card shows. */
export interface ProbeCardFacts
  extends Pick<
    CookJudgement,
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
  /** The probe's cook. */
  session: CookProcess | undefined;
  /** An oven other than the card's hub cooks by the probe. */
  isUsedByOven: boolean;
  /** The probe is out of the hub and sends. */
  isActive: boolean;
  /** The phone can hear it. */
  isBluetoothAvailable: boolean;
}

function getSigns(facts: ProbeCardFacts) {
  const { session } = facts;
  // What a hub cooks on for a recipe document that is over is a cook like any other.
  const isLeft = isDocumentRecord(session) && !session.guidedId;
  const isGuided = session?.type === COOKING_CATEGORY.GUIDED_COOKING && !isLeft;
  return {
    ...facts,
    hasCook: !!session,
    isGuided,
    // Somebody else's recipe comes without its name.
    isOwnRecipe: isGuided && !!session.recipeName,
    isLive: facts.isBluetoothAvailable && facts.isActive && !facts.isCharging,
  };
}

type Signs = ReturnType<typeof getSigns>;
type Sign = { [Name in keyof Signs]: Signs[Name] extends boolean ? Name : never }[keyof Signs];

/** The first whose signs all hold counts. Behind the cook itself nothing asks for one any more. */
const stateOrder: readonly (readonly [state: ProbeDisplay, ...signs: Sign[]])[] = [
  [State.GCLinked, 'isOwnRecipe'],
  [State.GCUnavailable, 'isGuided'],
  [State.CookingWithOtherDevice, 'isUsedByOven'],
  [State.ErrorDisconnected, 'hasCook', 'isDisconnected'],
  [State.ErrorOverheat, 'hasCook', 'isOverheat'],
  [State.ErrorSensorFail, 'hasCook', 'isSensorFail'],
  [State.ErrorInsertionWarning, 'hasCook', 'isInsertionWarning'],
  // Food that is off the heat needs no probe any more. A cook that is over may be gone while its summary still waits.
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

export function getDisplayState(facts: ProbeCardFacts): ProbeDisplay {
  const signs = getSigns(facts);
  const found = stateOrder.find(([, ...wanted]) => wanted.every((sign) => signs[sign]));
  return found?.[0] ?? State.Standby;
}

/** The probe's cook is somewhere else, and the card leads there. */
const linkedStates: readonly ProbeDisplay[] = [
  State.CookingWithOtherDevice,
  State.GCLinked,
  State.GCUnavailable,
];

type Flags = Pick<ProbeCardFacts, 'isDisconnected' | 'isOverheat' | 'isFinished' | 'isResting'>;

export function getAppearance(state: ProbeDisplay, flags: Flags): ProbeCardAppearance {
  if (linkedStates.includes(state) || flags.isDisconnected) return 'default';
  if (flags.isOverheat) return 'error';
  if (flags.isFinished) return 'complete';
  return flags.isResting ? 'resting' : 'default';
}
