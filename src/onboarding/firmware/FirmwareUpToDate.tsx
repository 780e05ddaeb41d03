import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { logGoHome } from '../complete/logGoHome';
import type { StepProps } from '../params';
import { describeAppliance } from '../steps/describeAppliance';
import { openStep } from '../steps/openStep';
import { StepPage } from '../steps/StepPage';
import { useHandOver } from '../steps/useHandOver';

/** A cooker or a hub has the newest firmware. A hub goes on to its probes by itself. */
export function FirmwareUpToDate({ route: { params = {} } }: StepProps) {
  const { deviceId = '', deviceCategory = '' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'firmwareUpToDate' });
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');
  const hasAccessories = Boolean(DeviceCategoryInfo[deviceCategory]?.hasAccessories);
  const { analytics } = describeAppliance(params);
  useHandOver(hasAccessories, 2000, () => () => {
    openStep(SCREENS.ACCESSORY_SETUP, { deviceId, isOnboarding: true, analytics });
  });

  function finish() {
    onboardingSuccess({ navigation, deviceId });
    logGoHome({
      screen: SCREENS.FIRMWARE_UP_TO_DATE,
      deviceId,
      label: 'Go To Home',
      modelNumber: analytics.model_number,
    });
  }

  return (
    <StepPage
      location={SCREENS.FIRMWARE_UP_TO_DATE}
      deviceCategory={deviceCategory}
      title={t('title')}
      text={t('subTitle', { shortCode: DeviceCategoryShortCodeMap[deviceCategory] })}
      footer={hasAccessories ? undefined : [{ children: t('button'), onPress: finish }]}
    />
  );
}
