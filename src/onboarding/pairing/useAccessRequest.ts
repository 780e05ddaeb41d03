import { useRef } from 'react';
import { SendDeviceSharingRequestDocument } from '@/cloud/graphql/documents/sharing';
import { useMutation } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { openOnboardingStep } from '../steps/openOnboardingStep';

/** Returns a function that asks the owner of an appliance to share it. */
export function useAccessRequest(deviceId: string, deviceCategory: string) {
  const navigation = useAppNavigation();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const isRequestRunning = useRef(false);
  const [send, { loading, error }] = useMutation(SendDeviceSharingRequestDocument, {
    refetchQueries: ['GetSharedDevices'],
    onCompleted() {
      // Don't open the next step if the user has left the screen.
      if (!navigation.isFocused()) return;
      const analytics = { screen_content_id: deviceId };
      openOnboardingStep(SCREENS.REQUEST_DEVICE_ACCESS, { deviceId, deviceCategory, analytics });
    },
    // Do nothing here, because the screen shows the error.
    onError: () => undefined,
  });

  function requestAccess() {
    // Ignore the second press of a double press. It comes before the button is disabled.
    if (isRequestRunning.current) return;
    isRequestRunning.current = true;
    logClick(SCREENS.REGISTERED_TO_ANOTHER_ACCOUNT, {
      feature_code: 'device_sharing',
      component_name: ComponentNames.device_sharing.request_access,
      model_number: modelNumber,
    });
    send({ variables: { device_id: deviceId } }).finally(() => {
      isRequestRunning.current = false;
    });
  }
  return { requestAccess, isRequesting: loading, failure: getServiceErrorText(error) };
}
