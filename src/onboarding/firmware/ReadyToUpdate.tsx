/*
 * Offers new firmware and decides, when the button is pressed, whether the installed app can
 * handle it. If it can, the update step opens; if not, a modal appears over this step, and
 * declining it skips the update. The variants for the oven and for the other appliances differ
 * only in layout and texts, as both get their press handler from the same hook.
 */
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { Button } from '@/ui/design/controls/Button';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingRouteParams, OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { withOvenScreen } from '../steps/withOvenScreen';
import { openStepAfterUpdate } from './openStepAfterUpdate';

/**
 * Returns a function that starts the update. If the firmware needs a newer app, the user can continue the set-up
 * without the update.
 */
function useStart(params: OnboardingRouteParams) {
  const { deviceId = '', deviceCategory, analytics } = params;
  const { isAppUpdateNeeded } = useFeatureCompatibility();
  // The check runs on the press and not while rendering, so it uses the compatibility data of the
  // latest render. For example, an app 1.0.0 facing a required 9.0.0 gets the modal.
  return () => {
    if (isAppUpdateNeeded(deviceId)) {
      // The step stays open beneath the modal. Its full parameters are kept for the way on,
      // because the next step depends on the category.
      modalPortal.show('AppUpdateModal', { deviceId, onNotNow: () => openStepAfterUpdate(params) });
    } else {
      // Only these three values are handed over, so the update starts without a manifest.
      openOnboardingStep(SCREENS.FIRMWARE_UPDATE, { deviceId, deviceCategory, analytics });
    }
  };
}

function CookerOrHubReadyToUpdate({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceCategory = '' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'readyToUpdate' });
  const start = useStart(params);
  return (
    <CookerOrHubSetupStepPage
      location={SCREENS.READY_TO_UPDATE}
      deviceCategory={deviceCategory}
      title={t('title')}
      text={t('subTitle', { context: DeviceCategoryShortCodeMap[deviceCategory] })}
      footer={[{ children: t('button'), onPress: start }]}
    />
  );
}

function OvenReadyToUpdate({ route: { params = {} } }: OnboardingStepProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'readyToUpdate' });
  const start = useStart(params);
  // Both texts need the same context, which selects the oven's wording. The other variant passes a
  // context only for its subtitle.
  const oven = { context: 'SO' };
  return (
    <OvenSetupStepPage
      step={3}
      header={t('title', oven)}
      subheader={t('subTitle', oven)}
      animation="fwUpdateAvailable"
      isLooping={true}
    >
      <OnboardingLayout.Footer>
        <Button variant="primary" onPress={start}>
          {t('button')}
        </Button>
      </OnboardingLayout.Footer>
    </OvenSetupStepPage>
  );
}

/** Step that offers to install newer firmware. */
export const ReadyToUpdate = withOvenScreen(OvenReadyToUpdate, CookerOrHubReadyToUpdate);
