/*
 * Maps a card's display state and its cook to the page that a press opens. It only returns a
 * description of the destination and leaves navigating to the caller. The checks run from the most
 * specific to the general, and undefined means that the press has no effect.
 */
import {
  isCookingDisplayState,
  type ProbeDisplay,
  ProbeDisplayEnum as State,
} from '@/base/catalogue/probeDisplay';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import type { CookProcess } from '@/state/process/types';

/** What pressing a probe's card opens. */
type CardTap =
  | { to: 'recipe'; recipeId: string }
  | { to: 'document'; recipeKey: string | undefined }
  | { to: 'oven'; deviceId: string }
  | { to: 'cook' }
  | { to: 'probe' };

/** States in which pressing the card does nothing. */
const statesWithoutAction: readonly ProbeDisplay[] = [
  State.ErrorOverheatNoSession,
  State.ErrorSensorFailNoSession,
  State.GCUnavailable,
];

export function getCardTap(state: ProbeDisplay, session: CookProcess | undefined): CardTap | undefined {
  if (statesWithoutAction.includes(state)) return undefined;
  // Comes before the check of `recipeId`, so a document cook opens its document even if it has
  // both.
  if (state === State.GCLinked && isDocumentCook(session)) {
    return { to: 'document', recipeKey: session.recipeKey };
  }
  const recipeId = session?.recipeId;
  if (state === State.GCLinked && recipeId) return { to: 'recipe', recipeId };
  const deviceId = session?.deviceId;
  if (state === State.CookingWithOtherDevice && deviceId) return { to: 'oven', deviceId };
  // Linked states whose id is missing also end here.
  return isCookingDisplayState(state) ? { to: 'cook' } : { to: 'probe' };
}
