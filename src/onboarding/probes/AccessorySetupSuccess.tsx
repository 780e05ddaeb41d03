/*
 * Confirms a finished registration and offers the way on. The hub's limit is compared with the
 * probes known so far, and this decides whether the button for adding more appears next to the one
 * that completes the set-up.
 */
import { ProbesIllustration } from '@/devices/nests/ProbesIllustration';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { deviceRegisteredListSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { openOnboardingStep } from '../steps/openOnboardingStep';

interface Props {
  deviceId: string;
  deviceCategory: string;
  modelNumber: string;
  /** All probes that were docked when the registration started. */
  probes: readonly ProbeRecord[];
  isOnboarding: boolean;
  /**
   * Resets the registration in the parent, which then shows the docks again.
   */
  handleAddMoreProbe: () => void;
}

/** Confirms that the probes are registered. More can be added until the hub's limit is reached. */
export function AccessorySetupSuccess(props: Props) {
  const { deviceId, deviceCategory, modelNumber, probes, isOnboarding, handleAddMoreProbe } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'accessorySetupSuccess' });
  const registeredCount = useAppSelector((state) => deviceRegisteredListSelector(state, { deviceId }).length);
  const { registeredProbeLimit } = useSmartThermometer({ deviceId });
  // The higher count decides. The store may list probes that are no longer docked, and the docked
  // probes may exceed what the store lists. With a limit of 4, two listed and four docked probes
  // give 4, so no more can be added.
  const isFull = Math.max(registeredCount, probes.length) >= registeredProbeLimit;
  const analytics = { screen_content_id: deviceId, model_number: modelNumber };
  // `as const` keeps values such as 'neutral' as literal types instead of widening them to
  // `string`.
  const next = {
    children: t('button1'),
    color: 'neutral',
    onPress: () =>
      openOnboardingStep(SCREENS.SETUP_COMPLETE, { deviceId, deviceCategory, isOnboarding, analytics }),
  } as const;
  const more = {
    children: t('button2'),
    variant: 'text',
    color: 'neutral',
    onPress: handleAddMoreProbe,
  } as const;
  return (
    <CookerOrHubSetupStepPage
      location={SCREENS.ACCESSORY_SETUP_SUCCESS}
      deviceCategory={deviceCategory}
      hasSteps={isOnboarding}
      title={t('title')}
      text={t('description')}
      footer={isFull ? [next] : [next, more]}
    >
      <ProbesIllustration modelNumber={modelNumber} probes={probes} showProbes={true} />
    </CookerOrHubSetupStepPage>
  );
}
