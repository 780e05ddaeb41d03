import { CTAVariantEnum as CTA, type CTAVariant } from '@/state/guidedCooking/model';
import { isStepDeedSelector } from '../engine/steps/endedCooks';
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

/** What a press on the recipe's button begins or ends. Who only reads ahead isn't held up. */
export function useStepDeed(variant: CTAVariant): string | undefined {
  const { index } = useForegroundStep();
  const isStepDeed = useStepSelector(isStepDeedSelector);
  const isDeed = variant === CTA.NEXT ? isStepDeed : !leading.includes(variant);
  return isDeed ? `${variant} ${index}` : undefined;
}
