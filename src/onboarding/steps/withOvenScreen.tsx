import type { ComponentType } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import type { StepProps } from '../params';

/** A step for which the oven has a screen of its own. */
export const withOvenScreen = (OvenScreen: ComponentType<StepProps>, Screen: ComponentType<StepProps>) =>
  function OnboardingStep(props: StepProps) {
    const isOven = props.route.params?.deviceCategory === SMART_TOAF_CATEGORY;
    return isOven ? <OvenScreen {...props} /> : <Screen {...props} />;
  };
