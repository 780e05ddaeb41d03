import type { ComponentType } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import type { OnboardingStepProps } from '../params';

/** Returns a step that has a separate screen for ovens. */
export const withOvenScreen = (
  OvenScreen: ComponentType<OnboardingStepProps>,
  Screen: ComponentType<OnboardingStepProps>,
) =>
  function OnboardingStep(props: OnboardingStepProps) {
    const isOven = props.route.params?.deviceCategory === SMART_TOAF_CATEGORY;
    return isOven ? <OvenScreen {...props} /> : <Screen {...props} />;
  };

/** Like `withOvenScreen`, but for a view within a step, such as a failure. Its properties contain the category. */
export const withOvenView = <Props extends { deviceCategory?: string }>(
  OvenView: ComponentType<Props>,
  View: ComponentType<Props>,
) =>
  function OnboardingView(props: Props) {
    return props.deviceCategory === SMART_TOAF_CATEGORY ? <OvenView {...props} /> : <View {...props} />;
  };
