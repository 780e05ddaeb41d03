import { Errors } from '@/base/errors';
import { useBackHandler } from '@/navigation/useBackHandler';
import { ofAppliance } from '@/state/access/applianceRequest';
import { useAppSelector } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { useHandOver } from '../steps/useHandOver';
import { useStepAfterCloud } from '../steps/useStepAfterCloud';

/** Follows an appliance on its way to the cloud, which the screen before has sent it on, and leads on from there. */
export function useCloudConnection(params: OnboardingRouteParams, successMs: number) {
  const { deviceId = '' } = params;
  const translateError = useErrorTranslation();
  // The appliance may have been quicker than the screen, so what is stored counts.
  const request = ofAppliance(
    useAppSelector((state) => state.Bluetooth.connectToCloudState),
    deviceId,
  );
  const isConnected = Boolean(request?.data);
  // Without a request nothing would ever come.
  const error = request ? request.error : Errors.RequestTimedOut().promiseError;

  useHandOver(isConnected, successMs, useStepAfterCloud(params));
  useBackHandler(!error);

  return { isConnected, hasFailed: Boolean(error), error: error ? translateError(error) : undefined };
}
