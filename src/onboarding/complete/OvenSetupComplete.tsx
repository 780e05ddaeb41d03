/*
 * Ends the set-up of an oven. When the page mounts, it sends the time zone to the oven and looks
 * up which screen came before, which decides the subtitle. The button then reports the success,
 * with the `navigation` object in the payload, and logs the press.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { getTimezoneOffset } from '@/base/time/timestamps';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { getPreviousScreen } from '@/state/screen/previousScreen';

import { Button } from '@/ui/design/controls/Button';
import type { OnboardingStepProps } from '../params';
import { OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import { logGoHome } from './logGoHome';

/**
 * Coming from one of these screens means that the firmware was dealt with just before, so the
 * subtitle can say that it is up to date. The update check of an oven passes this screen as its
 * target, which is why CHECKING_FOR_UPDATE is in the list.
 */
const firmwareSteps: readonly string[] = [
  SCREENS.CHECKING_FOR_UPDATE,
  SCREENS.FIRMWARE_UPDATE,
  SCREENS.FIRMWARE_SUCCESS,
  SCREENS.FIRMWARE_UP_TO_DATE,
];

/** Last step of setting up an oven. Sends the phone's time zone to the oven for its clock. */
export function OvenSetupComplete({ route }: OnboardingStepProps) {
  const { deviceId = '', analytics } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'setupComplete' });
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');
  const { updateSystem } = useSliceActions('Device');
  // The initial function of `useState` runs only on the first render. The subtitle therefore can't
  // change if the user navigates later while this page is still mounted.
  const [isFirmwareChecked] = useState(() =>
    firmwareSteps.includes(getPreviousScreen(SCREENS.SETUP_COMPLETE)),
  );

  const sendTimeZone = useEffectEvent(() => {
    const timezone = getTimezoneOffset();
    if (timezone) updateSystem({ deviceId, payload: { timezone }, command: 'system' });
  });
  // The empty list makes this run on mount and not on later renders. `sendTimeZone` is an effect
  // event, so it can read `deviceId` without being a dependency.
  useEffect(() => sendTimeZone(), []);

  function finish() {
    onboardingSuccess({ navigation, deviceId });
    logGoHome({ deviceId, modelNumber: analytics?.model_number });
  }

  return (
    <OvenSetupStepPage
      step={3}
      state="completed"
      header={t('title', { context: 'SO' })}
      subheader={
        isFirmwareChecked ? t('subTitleUpToDate', { shortCode: 'SO' }) : t('subTitle', { context: 'SO' })
      }
      animation="setupComplete"
    >
      <Button variant="primary" onPress={finish}>
        {t('button', { context: 'SO' })}
      </Button>
    </OvenSetupStepPage>
  );
}
