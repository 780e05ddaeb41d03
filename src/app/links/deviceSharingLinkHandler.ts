import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import type { DecodedLink } from '@/links/DynamicLinks';
import { describeShare, readSharedDevice } from '@/links/sharedDeviceStatus';
import { buildDeepLink } from '@/navigation/linkPaths';
import { isCurrentRouteIntroScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { getUserId } from '@/state/auth/getUserId';

export interface OpenedLink {
  link: DecodedLink;
  /** It started the app. */
  isInitial: boolean;
}

/** The deep link to open for an invitation to an appliance, or for somebody's wish to use one of the user's. */
export async function deviceSharingLinkHandler({ link, isInitial }: OpenedLink): Promise<string | undefined> {
  const userId = getUserId();
  const share = await readSharedDevice(link.params.shared_device_id ?? '');
  if (!share || isCurrentRouteIntroScreen()) return undefined;

  const { currentStatus, deviceId, isValid, isRequested } = describeShare(share, userId);
  if (currentStatus !== SharedDeviceStatus.Pending || !isValid) return undefined;
  if (isRequested && deviceId) {
    const analytics = { screen_content_id: deviceId };
    return buildDeepLink(SCREENS.APPLIANCE_DETAILS, { deviceId, analytics });
  }
  // The first screen offers pending invitations by itself.
  return isInitial ? undefined : buildDeepLink(SCREENS.APPLIANCE_SHARE_INVITATION);
}
