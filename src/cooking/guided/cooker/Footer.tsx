/*
 * Stacks the messages of the foreground recipe above its main button and reports the height of the
 * whole through `onHeight`. The client status is the fallback of the time drift notice, so the two
 * share one place.
 */
import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { ClientStatusText } from '../shared/ClientStatusText';
import { ErrorMessage } from '../shared/ErrorMessage';
import { FooterFrame } from '../shared/FooterFrame';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { CTAButton } from './CTAButton';
import { PressStartPrompt } from './PressStartPrompt';
import { useIsCurrentPageShown } from './useCTA';

/** Footer over the lower end of the page: connection status, errors, and the button that advances the recipe. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const { recipeId } = useForegroundStep();
  const isFinished = useStepSelector(isRecipeFinishedSelector);
  // The Start prompt is left out once the recipe is finished, since `FinishedView` then shows its
  // own.
  const isCurrentPageShown = useIsCurrentPageShown();
  return (
    <FooterFrame onHeight={onHeight}>
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {!isFinished && isCurrentPageShown && <PressStartPrompt recipeId={recipeId} />}
      <CTAButton />
    </FooterFrame>
  );
}
