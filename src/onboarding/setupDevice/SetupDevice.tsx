/*
 * Works out the wanted category, closes the step if there is none, and otherwise hands over to the
 * screen for ovens or the one for cookers and hubs.
 */
import { useEffect } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { goBack } from '@/navigation/navigationService';
import type { OnboardingStepProps } from '../params';
import { CookerOrHubSetupDevice } from './CookerOrHubSetupDevice';
import { getWantedCategory } from './nearbyAppliances';
import { OvenSetupDevice } from './OvenSetupDevice';

/** Step that searches for the appliance to add. */
export function SetupDevice({ route: { params = {} } }: OnboardingStepProps) {
  const deviceCategory = getWantedCategory(params);
  // Navigating is a side effect, so it waits until after the render, which shows nothing
  // meanwhile.
  useEffect(() => {
    if (!deviceCategory) goBack();
  }, [deviceCategory]);
  if (!deviceCategory) return null;
  const Screen = deviceCategory === SMART_TOAF_CATEGORY ? OvenSetupDevice : CookerOrHubSetupDevice;
  return <Screen deviceCategory={deviceCategory} params={params} />;
}
