import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import type { DecodedLink } from '@/links/DynamicLinks';
import { fetchSharedDevice, getShareStatus } from '@/links/sharedDeviceStatus';
import { buildDeepLink } from '@/navigation/linkPaths';
import { isCurrentRouteIntroScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { getUserId } from '@/state/auth/getUserId';

export interface OpenedShortLink {
  link: DecodedLink;
  /** Whether the link started the app. */
  isInitial: boolean;
}

/** Returns the deep link for an invitation to an appliance, or for a request to use one of the user's appliances. */
export async function deviceSharingLinkHandler({
  link,
  isInitial,
}: OpenedShortLink): Promise<string | undefined> {
  const userId = getUserId();
  const share = await fetchSharedDevice(link.params.shared_device_id ?? '');
  if (!share || isCurrentRouteIntroScreen()) return undefined;

  const { currentStatus, deviceId, isValid, isRequested } = getShareStatus(share, userId);
  if (currentStatus !== SharedDeviceStatus.Pending || !isValid) return undefined;
  if (isRequested && deviceId) {
    const analytics = { screen_content_id: deviceId };
    return buildDeepLink(SCREENS.APPLIANCE_DETAILS, { deviceId, analytics });
  }
  // Open nothing if the link has started the app: the first screen shows pending invitations anyway.
  return isInitial ? undefined : buildDeepLink(SCREENS.APPLIANCE_SHARE_INVITATION);
}
