import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { ClientStatusText } from '../shared/ClientStatusText';
import { ErrorMessage } from '../shared/ErrorMessage';
import { FooterFrame } from '../shared/FooterFrame';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { CTAButton } from './CTAButton';
import { KeyRequest } from './KeyRequest';
import { useIsDueShown } from './useCTA';

/** Over the page's end: how the links stand, what went wrong, and the button that moves the recipe on. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const { recipeId } = useForegroundStep();
  const isFinished = useStepSelector(isRecipeFinishedSelector);
  const isDueShown = useIsDueShown();
  return (
    <FooterFrame onHeight={onHeight}>
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {!isFinished && isDueShown && <KeyRequest recipeId={recipeId} />}
      <CTAButton />
    </FooterFrame>
  );
}
