import { put, type SagaGenerator } from 'typed-redux-saga';
import { findOtherStarter } from '@/devices/cooks/ownership';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorParams } from '@/state/globalError/types';
import { CookFate } from '@/state/process/fate';

/** The alert that tells of it, by how the cook was begun; nothing where the appliance or the page has said all. */
interface Words {
  byHand?: 'access_ended' | 'cook_interrupted' | 'cook_unclear';
  /** Of a recipe that is one document. */
  document?: Words['byHand'] | 'cook_replaced' | 'cook_stopped';
  recipe?: 'power_lost' | 'step_replaced' | 'step_stopped' | 'step_unclear';
}

const silence: Words = {};

/** What people are told of a cook that is gone. */
export const fateAlerts: Readonly<Record<CookFate, Words>> = {
  [CookFate.NotBegun]: silence,
  [CookFate.Done]: silence,
  [CookFate.GivenUp]: silence,
  [CookFate.EndedHere]: silence,
  // A person who ends what was set by hand stands before the food. A recipe has steps that wait for it.
  [CookFate.Ended]: { document: 'cook_stopped', recipe: 'step_stopped' },
  [CookFate.Replaced]: { document: 'cook_replaced', recipe: 'step_replaced' },
  // A recipe's page says it by itself.
  [CookFate.AccessOver]: { byHand: 'access_ended', document: 'access_ended' },
  [CookFate.Lost]: { byHand: 'cook_interrupted', document: 'cook_interrupted', recipe: 'power_lost' },
  [CookFate.Unknown]: { byHand: 'cook_unclear', document: 'cook_unclear', recipe: 'step_unclear' },
};

interface News {
  fate: CookFate;
  way: keyof Words;
  deviceId: string;
  /** What is cooked in its place. */
  successor?: string;
  /** In ms. A person who comes later has eaten something else. */
  newsUntil: number;
  params?: GlobalErrorParams;
}

/** Tells the person what became of a cook, and by which person, where that is known. */
export function* tellFate({ fate, way, deviceId, successor, newsUntil, params }: News): SagaGenerator<void> {
  const code = fateAlerts[fate][way];
  if (!code || Date.now() >= newsUntil) return;
  const person = successor && (yield* findOtherStarter(successor));
  const about: GlobalErrorParams = { ...params, ...(person && { person, context: 'person' }) };
  const { recipeId } = about;
  const values = { ...(recipeId && { recipeId }), ...(Object.keys(about).length > 0 && { params: about }) };
  yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, newsUntil, ...values }));
}
