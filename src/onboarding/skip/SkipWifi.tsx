import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import type { OnboardingStepProps } from '../params';
import { SkipPage } from './SkipPage';

/**
 * Page for skipping the Wi-Fi. A hub works over Bluetooth alone. Other appliances can't be used until they are
 * connected.
 */
export function SkipWifi({ route }: OnboardingStepProps) {
  const {
    deviceId = '',
    deviceCategory = SMART_COOKER_CATEGORY,
    isReconnect,
    analytics,
  } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'skipWifi' });
  const navigation = useAppNavigation();
  const { onboardingSuccess, onboardingFailed } = useSliceActions('Bluetooth');

  function handleContinueWithoutWifi() {
    if (isReconnect) {
      onboardingSuccess({ navigation, deviceId });
      return;
    }
    navigation.navigate(SCREENS.ONBOARDING_MODAL, {
      screen: SCREENS.ACCESSORY_SETUP,
      params: {
        deviceId,
        isOnboarding: true,
        analytics: { screen_content_id: deviceId, model_number: analytics?.model_number },
      },
    });
  }

  function handleConnectLater(label: string) {
    onboardingFailed({ navigation, deviceId });
    logClick(SCREENS.SKIP_WIFI, {
      component_name: ComponentNames.connect_later_button,
      component_content: label,
      component_content_id: deviceId,
      feature_code: 'onboarding',
      model_number: analytics?.model_number,
    });
  }

  return (
    <SkipPage
      getTitle={(firstName) => t('title', { firstName })}
      text={t('subTitle', { context: DeviceCategoryShortCodeMap[deviceCategory] })}
      footer={
        deviceCategory === SMART_THERMOMETER_CATEGORY
          ? [
              { children: t('button'), onPress: handleContinueWithoutWifi },
              {
                children: t('button2'),
                variant: 'text',
                color: 'neutral',
                onPress: () => handleConnectLater('Go to home page'),
              },
            ]
          : [{ children: t('button3'), onPress: () => handleConnectLater('Connect later') }]
      }
    />
  );
}
