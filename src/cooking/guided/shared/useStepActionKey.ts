import { CTAVariantEnum as CTA, type CTAVariant } from '@/state/guidedCooking/model';
import { hasOnlyTimersSelector, hasStepEffectSelector } from '../engine/steps/stepEffects';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

/** Variants that only turn the page or ask a question. */
const navigatingVariants: readonly CTAVariant[] = [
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
 * Returns the `actionKey` of the recipe's button, which names what a press starts or ends. A button with an `actionKey`
 * ignores presses right after it appears. Undefined if the press only turns the page, or only starts a timer. If the
 * button ignored the press that starts a timer, the user might turn to the food without noticing.
 */
export function useStepActionKey(variant: CTAVariant): string | undefined {
  const { index } = useForegroundStep();
  const hasStepEffect = useStepSelector(hasStepEffectSelector);
  const hasOnlyTimers = useStepSelector(hasOnlyTimersSelector);
  const onlyNavigates =
    navigatingVariants.includes(variant) ||
    (variant === CTA.NEXT && !hasStepEffect) ||
    (variant === CTA.START_TIMER && hasOnlyTimers);
  return onlyNavigates ? undefined : `${variant} ${index}`;
}
