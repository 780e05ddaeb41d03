import { CTAVariantEnum as CTA, type CTAVariant } from '@/state/guidedCooking/model';
import { isStepDeedSelector, isTimerAloneSelector } from '../engine/steps/endedCooks';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

/** These turn the page, or open a question. */
const leading: readonly CTAVariant[] = [
  CTA.JUMP_START,
  CTA.CONNECTING,
  CTA.CONNECTED,
  CTA.NOT_LINKED,
  CTA.LOOK_AHEAD_LINK,
  CTA.READ_ON,
  CTA.BACK_TO_CURRENT,
  CTA.SET_DONENESS,
];

/**
 * What a press on the recipe's button begins or ends. Who only reads ahead isn't held up, nor who starts a timer and turns to the
 * food: had the press not counted, nobody would be called.
 */
export function useStepDeed(variant: CTAVariant): string | undefined {
  const { index } = useForegroundStep();
  const isStepDeed = useStepSelector(isStepDeedSelector);
  const isTimerAlone = useStepSelector(isTimerAloneSelector);
  const leadsOn =
    leading.includes(variant) ||
    (variant === CTA.NEXT && !isStepDeed) ||
    (variant === CTA.START_TIMER && isTimerAlone);
  return leadsOn ? undefined : `${variant} ${index}`;
}
