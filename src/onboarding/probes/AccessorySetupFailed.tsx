/*
 * Turns the outcomes of a registration into a page about the probes that failed. The failures are
 * worked out from the docked probes and decide how errors appear: a single one is shown on the
 * page itself, while several are summed up in a line that opens a modal with the details. Trying
 * again hands control back to the parent; the other button opens the step for skipping the probes.
 */
import { ProbesIllustration } from '@/devices/nests/ProbesIllustration';
import type { ProbeRegistrationOutcomes } from '@/devices/nests/useProbeRegistration';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import type { ProbeRecord } from '@/state/device/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { openOnboardingStep } from '../steps/openOnboardingStep';

interface Props {
  deviceId: string;
  deviceCategory: string;
  modelNumber: string;
  /** All probes that were docked when the registration started. */
  probes: readonly ProbeRecord[];
  /**
   * Keyed by the address of the probe, not by its number or dock.
   */
  outcomes: ProbeRegistrationOutcomes;
  isOnboarding: boolean;
  popToTop?: boolean;
  handleTryAgain: () => void;
}

/** Shows which probes the hub didn't accept, and why. */
export function AccessorySetupFailed(props: Props) {
  const { deviceCategory, modelNumber, probes, outcomes, isOnboarding, popToTop, handleTryAgain } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'accessorySetupFailed' });
  const { t: tErrors } = useTranslation('portal', { keyPrefix: 'registerProbeFailedModal' });
  const getErrorText = useErrorTranslation();
  // Returning an empty array drops a probe from the result, so this filters and maps in one pass.
  // If probe 1 has an error and probe 3 has none, one entry with number 1 remains.
  const failures = probes.flatMap(({ address = '', number }) => {
    const error = outcomes[address]?.error;
    return error ? { number, error: getErrorText(error) ?? '' } : [];
  });
  const isSingleFailure = failures.length === 1;

  function showErrors() {
    // The first line break within an error becomes a space, because line breaks separate the
    // probes in the joined text.
    const lines = failures.map(({ number, error }) =>
      tErrors('description', { probeNumber: number, error: error.replace('\n', ' ') }),
    );
    modalPortal.show('InfoModal', { title: tErrors('title'), description: lines.join('\n') });
  }

  return (
    <CookerOrHubSetupStepPage
      location={SCREENS.ACCESSORY_SETUP_FAILED}
      deviceCategory={deviceCategory}
      hasSteps={isOnboarding}
      title={t('title')}
      isFailure={true}
      text={t('description', { probeNumber: failures.map(({ number }) => number).join(', ') })}
      error={isSingleFailure ? failures[0]?.error : t('errorButton')}
      onErrorPress={isSingleFailure ? undefined : showErrors}
      footer={[
        { children: t('button1'), onPress: handleTryAgain },
        {
          children: t('button2'),
          variant: 'text',
          color: 'neutral',
          onPress: () => openOnboardingStep(SCREENS.SKIP_DEVICE, { isProbeSetup: true, popToTop }),
        },
      ]}
    >
      <ProbesIllustration modelNumber={modelNumber} probes={probes} outcomes={outcomes} />
    </CookerOrHubSetupStepPage>
  );
}
