/*
 * Runs a firmware update and shows its progress, success or failure without leaving the route.
 * Both variants draw their state from one shared hook, which starts the update, follows its status
 * and provides the retry. The end value selects the page: undefined or another value means
 * progress, and success arms a timer that opens the following step. After a failure the user has
 * to choose, so no timer runs.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { FirmwareProgress, OvenFirmwareProgress } from '@/devices/management/FirmwareProgress';
import { useFirmwareUpdate, useFirmwareUpdateStatus } from '@/devices/management/useFirmwareUpdate';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useBackHandler } from '@/navigation/useBackHandler';
import type { FirmwareManifest } from '@/state/device/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams, OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { OvenSetupFailedStep, OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import { useAutoAdvance } from '../steps/useAutoAdvance';
import { withOvenScreen } from '../steps/withOvenScreen';
import { openStepAfterUpdate } from './openStepAfterUpdate';

interface FirmwareUpdateProps extends OnboardingStepProps {
  /**
   * The manifest is optional: ReadyToUpdate opens this step without one, and the first start then
   * receives undefined.
   */
  route: { params?: OnboardingRouteParams & { manifest?: FirmwareManifest } };
}

/** Starts the update when the screen opens. Returns the update's state. */
function useUpdate({ route: { params = {} } }: FirmwareUpdateProps) {
  const { deviceId = '', manifest } = params;
  const isFocused = useIsFocused();
  const translateError = useErrorTranslation();
  const { start, error, ...update } = useFirmwareUpdate(deviceId);
  useFirmwareUpdateStatus(deviceId);
  // The flag is true during the update and after its success, and turns false only on failure,
  // when the page has buttons for the user to decide with.
  useBackHandler(update.end !== 'failure');

  // As an effect event, this reads the current focus and manifest without being a dependency. The
  // effect below therefore runs once per mount, and a later change of focus or parameters can't
  // start a second update.
  const begin = useEffectEvent(() => {
    if (isFocused) start(manifest);
  });
  useEffect(() => begin(), []);

  // The wrapper drops its arguments. Passed directly as a press handler, start would receive the
  // press event in place of a manifest.
  return { ...update, error: error ? translateError(error) : undefined, tryAgain: () => start() };
}

function CookerOrHubFirmwareUpdate(props: FirmwareUpdateProps) {
  const { params = {} } = props.route;
  const { deviceCategory = '' } = params;
  const shortCode = DeviceCategoryShortCodeMap[deviceCategory];
  const { t } = useTranslation('screens');
  const { end, error, progress, tryAgain } = useUpdate(props);
  useAutoAdvance(end === 'success', 2000, () => () => openStepAfterUpdate(params));

  // The route remains FirmwareUpdate in all three states; only the location given to the page
  // changes. Navigating instead would unmount the hook that holds the update's state.
  if (end === 'success') {
    return (
      <CookerOrHubSetupStepPage
        location={SCREENS.FIRMWARE_SUCCESS}
        deviceCategory={deviceCategory}
        title={t('firmwareSuccess.title')}
        text={t('firmwareSuccess.subTitle', { shortCode })}
      />
    );
  }
  return end === 'failure' ? (
    <CookerOrHubSetupStepPage
      location={SCREENS.FIRMWARE_FAILED}
      deviceCategory={deviceCategory}
      title={t('firmwareFailed.title')}
      isFailure={true}
      text={error}
      footer={[
        { children: t('firmwareFailed.button'), onPress: tryAgain },
        {
          children: t('firmwareFailed.notNow'),
          variant: 'text',
          color: 'neutral',
          // Skipping leads to the same step as a success. Category 3 continues with its
          // accessories, category 2 with the completed set-up.
          onPress: () => openStepAfterUpdate(params),
        },
      ]}
    />
  ) : (
    <CookerOrHubSetupStepPage
      location={SCREENS.FIRMWARE_UPDATE}
      deviceCategory={deviceCategory}
      title={t('firmwareUpdate.title')}
      text={t('firmwareUpdate.subTitle', { context: shortCode })}
    >
      <FirmwareProgress percent={progress} />
    </CookerOrHubSetupStepPage>
  );
}

/**
 * Unlike the other variant, success keeps the progress page and only swaps the animation, which
 * then plays without looping.
 */
function OvenFirmwareUpdate(props: FirmwareUpdateProps) {
  const { params = {} } = props.route;
  const { t } = useTranslation('screens');
  const { end, error, progress, isUpdating, isRebooting, tryAgain } = useUpdate(props);
  const isDone = end === 'success';
  // The timer is 500 ms longer than that of cookers and hubs.
  useAutoAdvance(isDone, 2500, () => () => openStepAfterUpdate(params));

  return end === 'failure' ? (
    <OvenSetupFailedStep
      deviceId={params.deviceId ?? ''}
      step={3}
      header={t('firmwareFailed.title', { context: 'SO' })}
      subheader={t('firmwareFailed.subTitle')}
      animation="fwUpdateFail"
      error={error}
      labels={{ tryAgain: t('firmwareFailed.button'), setUpLater: t('firmwareFailed.secondaryButton') }}
      onTryAgain={tryAgain}
    />
  ) : (
    <OvenSetupStepPage
      step={3}
      header={t('firmwareUpdate.title', { context: 'SO' })}
      subheader={t('firmwareUpdate.subTitle', { context: 'SO' })}
      animation={isDone ? 'fwUpdateSuccess' : 'fwUpdatingLoop'}
      isLooping={!isDone}
    >
      <OvenFirmwareProgress
        percent={progress}
        isUpdating={isUpdating}
        isRebooting={isRebooting}
        isDone={isDone}
      />
    </OvenSetupStepPage>
  );
}

/**
 * The order of the arguments matters: the oven's variant comes first, the one for all other
 * categories second.
 */
export const FirmwareUpdate = withOvenScreen(OvenFirmwareUpdate, CookerOrHubFirmwareUpdate);
