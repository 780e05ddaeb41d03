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
import { openStep } from '../steps/openStep';

/** Asks the owner of an appliance to share it. */
export function useAccessRequest(deviceId: string, deviceCategory: string) {
  const navigation = useAppNavigation();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const isUnderWay = useRef(false);
  const [send, { loading, error }] = useMutation(SendDeviceSharingRequestDocument, {
    refetchQueries: ['GetSharedDevices'],
    onCompleted() {
      // A person who has gone on meanwhile isn't called back.
      if (!navigation.isFocused()) return;
      const analytics = { screen_content_id: deviceId };
      openStep(SCREENS.REQUEST_DEVICE_ACCESS, { deviceId, deviceCategory, analytics });
    },
    // It is shown on the screen.
    onError: () => undefined,
  });

  function requestAccess() {
    // The second half of a double press comes before the button shows that it is busy.
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    logClick(SCREENS.REGISTERED_TO_ANOTHER_ACCOUNT, {
      feature_code: 'device_sharing',
      component_name: ComponentNames.device_sharing.request_access,
      model_number: modelNumber,
    });
    send({ variables: { device_id: deviceId } }).finally(() => {
      isUnderWay.current = false;
    });
  }
  return { requestAccess, isRequesting: loading, failure: getServiceErrorText(error) };
}
