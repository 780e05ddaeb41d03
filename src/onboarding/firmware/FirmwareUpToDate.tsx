/*
 * Offers exactly one way forward, chosen by whether the catalogue lists accessories for the
 * category. With accessories, a timer is armed and the page gets no button; without them, the
 * timer stays off and the button ends the set-up through an action. Both ways use the appliance's
 * id and the analytics values derived from the route parameters.
 */
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { logGoHome } from '../complete/logGoHome';
import type { OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { useAutoAdvance } from '../steps/useAutoAdvance';

/** Reports that a cooker or a hub has the latest firmware. For a hub, the step for its probes opens automatically. */
export function FirmwareUpToDate({ route: { params = {} } }: OnboardingStepProps) {
  // Missing parameters become empty strings. A category without a catalogue entry counts as having
  // no accessories, so the button appears.
  const { deviceId = '', deviceCategory = '' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'firmwareUpToDate' });
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');
  const hasAccessories = Boolean(DeviceCategoryInfo[deviceCategory]?.hasAccessories);
  const { analytics } = getApplianceParams(params);
  // The condition is the exact opposite of the footer's: a button next to the running timer would
  // offer a second exit.
  useAutoAdvance(hasAccessories, 2000, () => () => {
    openOnboardingStep(SCREENS.ACCESSORY_SETUP, { deviceId, isOnboarding: true, analytics });
  });

  function finish() {
    // Nothing navigates here directly. The navigation object travels with the action.
    onboardingSuccess({ navigation, deviceId });
    logGoHome({
      screen: SCREENS.FIRMWARE_UP_TO_DATE,
      deviceId,
      label: 'Go To Home',
      modelNumber: analytics.model_number,
    });
  }

  return (
    <CookerOrHubSetupStepPage
      location={SCREENS.FIRMWARE_UP_TO_DATE}
      deviceCategory={deviceCategory}
      title={t('title')}
      text={t('subTitle', { shortCode: DeviceCategoryShortCodeMap[deviceCategory] })}
      footer={hasAccessories ? undefined : [{ children: t('button'), onPress: finish }]}
    />
  );
}
