import type { ComponentType } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import type { StepProps } from '../params';

/** A step for which the oven has a screen of its own. */
export const withOvenScreen = (OvenScreen: ComponentType<StepProps>, Screen: ComponentType<StepProps>) =>
  function OnboardingStep(props: StepProps) {
    const isOven = props.route.params?.deviceCategory === SMART_TOAF_CATEGORY;
    return isOven ? <OvenScreen {...props} /> : <Screen {...props} />;
  };

/** The same for a view that a step shows in its own place, as a failure: its properties name the category. */
export const withOvenView = <Props extends { deviceCategory?: string }>(
  OvenView: ComponentType<Props>,
  View: ComponentType<Props>,
) =>
  function OnboardingView(props: Props) {
    return props.deviceCategory === SMART_TOAF_CATEGORY ? <OvenView {...props} /> : <View {...props} />;
  };
