import { smartToafTypes } from '@/base/catalogue/appliances';
import { firstRecipeDeviceTypeSelector, isLastStepSelector } from '@/state/guidedCooking/selectors';
import { ClientStatusText } from '../shared/ClientStatusText';
import { DoneButton } from '../shared/DoneButton';
import { ErrorMessage } from '../shared/ErrorMessage';
import { FooterFrame } from '../shared/FooterFrame';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { CTAButton } from './CTAButton';
import { KeepWarmAndFinishButtons } from './KeepWarmAndFinishButtons';
import { WarningMessage } from './WarningMessage';

/** Footer over the lower end of the page: warnings, connection status, errors, and the button for the next step. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const { isJumpStart, currentStepIndex } = useGuidedCookingPage();
  const { index } = useForegroundStep();
  const isEnd = useStepSelector(
    (state, step) =>
      isLastStepSelector(state, step) &&
      smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, step) ?? ''),
  );
  return (
    <FooterFrame onHeight={onHeight}>
      <WarningMessage />
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {isEnd && !isJumpStart ? <KeepWarmAndFinishButtons /> : <CTAButton />}
      {currentStepIndex === index && <DoneButton />}
    </FooterFrame>
  );
}
