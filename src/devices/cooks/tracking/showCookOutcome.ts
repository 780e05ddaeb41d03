import { put, type SagaGenerator } from 'typed-redux-saga';
import { findOtherCookStarterName } from '@/devices/cooks/ownership';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorParams } from '@/state/globalError/types';
import { CookOutcome } from '@/state/process/cookOutcome';

/**
 * Codes of the alerts about one outcome. They depend on how the cook was started. There is no alert if the appliance or
 * the recipe's page informs the user.
 */
interface AlertCodes {
  manual?: 'access_ended' | 'cook_interrupted' | 'cook_unclear';
  /** For cooks of recipe documents (`guidedCookingV2`). */
  document?: AlertCodes['manual'] | 'cook_replaced' | 'cook_stopped';
  recipe?: 'power_lost' | 'step_replaced' | 'step_stopped' | 'step_unclear';
}

const noAlert: AlertCodes = {};

/** Alerts about cooks that are over, by their outcome. */
export const outcomeAlerts: Readonly<Record<CookOutcome, AlertCodes>> = {
  [CookOutcome.NotBegun]: noAlert,
  [CookOutcome.Done]: noAlert,
  [CookOutcome.StoppedByAppliance]: noAlert,
  [CookOutcome.EndedHere]: noAlert,
  // No alert for a manual cook, because whoever has stopped it is standing in front of the food. A recipe needs one,
  // because its further steps depend on the cook.
  [CookOutcome.Ended]: { document: 'cook_stopped', recipe: 'step_stopped' },
  [CookOutcome.Replaced]: { document: 'cook_replaced', recipe: 'step_replaced' },
  // No alert for guided recipes, because their own page shows this.
  [CookOutcome.AccessOver]: { manual: 'access_ended', document: 'access_ended' },
  [CookOutcome.Lost]: { manual: 'cook_interrupted', document: 'cook_interrupted', recipe: 'power_lost' },
  [CookOutcome.Unknown]: { manual: 'cook_unclear', document: 'cook_unclear', recipe: 'step_unclear' },
};

interface OutcomeAlert {
  outcome: CookOutcome;
  startedFrom: keyof AlertCodes;
  deviceId: string;
  /** Id of the cook that has taken this one's place. */
  successor?: string;
  /** Until when the outcome matters to the user, in ms. After that, they have eaten something else. */
  newsUntil: number;
  params?: GlobalErrorParams;
}

/**
 * Informs the user of what happened to a cook. If someone else has taken the appliance, the alert names that person, if
 * known.
 */
export function* showCookOutcome({
  outcome,
  startedFrom,
  deviceId,
  successor,
  newsUntil,
  params,
}: OutcomeAlert): SagaGenerator<void> {
  const code = outcomeAlerts[outcome][startedFrom];
  if (!code || Date.now() >= newsUntil) return;
  const starterName = successor && (yield* findOtherCookStarterName(successor));
  const about: GlobalErrorParams = {
    ...params,
    ...(starterName && { person: starterName, context: 'person' }),
  };
  const { recipeId } = about;
  const values = { ...(recipeId && { recipeId }), ...(Object.keys(about).length > 0 && { params: about }) };
  yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, newsUntil, ...values }));
}
