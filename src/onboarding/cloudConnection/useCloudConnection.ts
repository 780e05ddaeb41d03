import { Errors } from '@/base/errors';
import { useBackHandler } from '@/navigation/useBackHandler';
import { getApplianceRequestState } from '@/state/access/applianceRequestState';
import { useAppSelector } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { useAutoAdvance } from '../steps/useAutoAdvance';
import { useStepAfterCloud } from '../steps/useStepAfterCloud';

/**
 * Follows an appliance that the previous screen is connecting to the cloud. Opens the next step once it is connected.
 */
export function useCloudConnection(params: OnboardingRouteParams, successMs: number) {
  const { deviceId = '' } = params;
  const translateError = useErrorTranslation();
  // Use the stored state, because the appliance may have connected before this screen opened.
  const request = getApplianceRequestState(
    useAppSelector((state) => state.Bluetooth.connectToCloudState),
    deviceId,
  );
  const isConnected = Boolean(request?.data);
  // If no request was made, there will never be a response, so report a timeout at once.
  const error = request ? request.error : Errors.RequestTimedOut().promiseError;

  useAutoAdvance(isConnected, successMs, useStepAfterCloud(params));
  useBackHandler(!error);

  return { isConnected, hasFailed: Boolean(error), error: error ? translateError(error) : undefined };
}
