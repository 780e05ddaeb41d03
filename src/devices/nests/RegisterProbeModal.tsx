/*
 * Leads the user through the registration of new probes, from the offer to a success or failure
 * view. The docked probes come from the store, and useProbeRegistration sends the commands and
 * collects an outcome for each address. Those outcomes first mark the nests in the offer, then
 * decide the result, which replaces the offer after a short delay. Problems that can be seen
 * beforehand are handled in register without sending a command.
 */
import { useEffect, useState } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { HubInfo } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceRegisteredListSelector, modelNumberSelector } from '@/state/device/selectors';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { GlobalPopupCounterEnum } from '@/state/globalPopupModal/actions';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { Gif } from '@/ui/shared/gif/Gif';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ProbesIllustration } from './ProbesIllustration';
import { useDockedProbes } from './useDockedProbes';
import { useProbeRegistration } from './useProbeRegistration';

/** Delay before the dialog shows the result, so that the user first sees the marks on the nests. */
const RESULT_DELAY_MS = 500;

/** Offers to register the new probes in a hub's nests. */
export function RegisterProbeModal({ deviceId }: DialogProps['RegisterProbeModal']) {
  const hub = { deviceId };
  const { t } = useTranslation('portal', { keyPrefix: 'registerProbeModal' });
  const hide = useDialogHide();
  const { incrementCounter } = useSliceActions('GlobalPopupModal');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, hub));
  const registeredCount = useAppSelector((state) => deviceRegisteredListSelector(state, hub).length);
  const { registeredProbeLimit } = useSmartThermometer(hub);
  const { docked, unregistered } = useDockedProbes(deviceId);
  const { start, outcomes, isRegistering, isSuccess } = useProbeRegistration(deviceId, { isAtOnce: true });
  // One error is enough, even while other probes are still waiting. The commands go out together,
  // so the failure view can appear before the last response.
  const hasFailed = Object.values(outcomes).some((outcome) => outcome?.error);

  const [result, setResult] = useState<'success' | 'failure'>();
  const nextResult = isSuccess ? 'success' : hasFailed ? 'failure' : undefined;
  // The cleanup restarts the delay if the result changes meanwhile, for example when a late
  // response turns a failure into a success. Such a change also replaces a view that is already
  // showing.
  useEffect(() => {
    if (!nextResult) return;
    const timer = setTimeout(() => setResult(nextResult), RESULT_DELAY_MS);
    return () => clearTimeout(timer);
  }, [nextResult]);

  function register() {
    // Reaching the limit exactly is allowed: with a limit of 3 and 1 registered probe, 2 new ones
    // pass and 3 don't. The registered count comes from the hub's list, so it includes probes that
    // aren't docked.
    if (registeredCount + unregistered.length > registeredProbeLimit) {
      modalPortal.show('ProbeLimitReachedDrawer', { deviceId, onLeave: hide });
    } else if (unregistered.some(({ address, is_incompatible }) => is_incompatible || !address)) {
      // One unsuitable probe stops the whole batch. An address is required because requests and
      // outcomes are keyed by it.
      setResult('failure');
    } else start(docked, unregistered);
  }
  // Counts as a refusal of the offer. Closing the success view counts too, whereas both buttons of
  // the failure view leave the counter alone.
  function dismiss() {
    incrementCounter(GlobalPopupCounterEnum.IgnoreRegisterProbeModal);
    hide();
  }
  function tryAgain() {
    hide();
    const analytics = { screen_content_id: deviceId, model_number: modelNumber };
    onboardingNavigateTo({
      route: SCREENS.ACCESSORY_SETUP,
      params: { deviceId, popToTop: true, analytics },
    });
  }

  if (result === 'success') {
    return (
      <ModalComponent
        size="large"
        picture={<Gif name="thermoFinished" size="medium" isStaticSize={true} />}
        title={t('successTitle')}
        description={t('successContent')}
        buttons={[{ text: t('close'), onPress: dismiss }]}
      />
    );
  }
  // Trying again has to wait until no probe is pending, because a first error may bring up this
  // view early.
  if (result === 'failure') {
    return (
      <ModalComponent
        size="large"
        picture={<ThemeImage source={imageAssets.probeError} width={120} height={120} resizeMode="contain" />}
        title={t('failedTitle')}
        description={t('failedContent')}
        buttons={[
          { text: t('notNow'), onPress: hide },
          { text: t('tryAgain'), color: 'primary', disabled: isRegistering, onPress: tryAgain },
        ]}
      />
    );
  }
  // Choose between the singular and plural text by the number of nests, not of probes. With 0 probes, French would use
  // the singular.
  const count = HubInfo[modelNumber]?.nestLimit === 1 ? 1 : 2;
  // The register button also stays disabled once a result is known. Otherwise it could be pressed
  // again during the delay, when nothing is pending any more, and start a new run.
  return (
    <ModalComponent
      size="large"
      picture={
        <ProbesIllustration modelNumber={modelNumber} probes={docked} outcomes={outcomes} type="condensed" />
      }
      title={t('title', { count })}
      description={t('content', { count })}
      warning={t('subContent')}
      warningColor="text"
      buttons={[
        { text: t('notNow'), onPress: dismiss },
        {
          text: t('register'),
          color: 'primary',
          disabled: isRegistering || nextResult !== undefined,
          onPress: register,
        },
      ]}
    />
  );
}
