import { systemLog } from '@/base/log';
import { getSharedDeviceStatus } from '@/links/sharedDeviceStatus';
import { APP_LINK_TYPE, openAppLink } from '@/links/useAppLink';
import { DEEP_LINK_PREFIX, getStateFromUrl } from '@/navigation/linkPaths';
import type { RouteParams } from '@/navigation/navigateAction';
import { navigate } from '@/navigation/navigationService';
import { openLinkedState, type RouteTarget } from '@/navigation/openPath';
import { SCREENS } from '@/navigation/screens';
import type { AppLinkData } from '@/platform/push/types';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

const appliancePages: readonly unknown[] = [SCREENS.COOKER_CONTROL, SCREENS.OVEN_CONTROL];

/**
 * Returns the target of a notification. If its appliance no longer exists, returns the main page of Cook Control
 * instead.
 */
function getValidTarget(target: RouteTarget, devices: Record<string, unknown>): RouteTarget {
  const tab = target.params as { screen?: string; params?: RouteParams } | undefined;
  const isAppliance =
    target.name === SCREENS.MAIN &&
    tab?.screen === SCREENS.COOK_CONTROL &&
    appliancePages.includes(tab.params?.screen);
  if (!isAppliance) return target;
  const { deviceId } = (tab.params?.params ?? {}) as { deviceId?: string };
  if (deviceId && Object.hasOwn(devices, deviceId)) return target;
  return {
    name: SCREENS.MAIN,
    params: { screen: SCREENS.COOK_CONTROL, params: { screen: SCREENS.COOK_CONTROL_MAIN } },
  };
}

const getDevices = () => uniqueDevicesSelector(getStore().getState());

/**
 * Opens the dialog of a shared appliance if the offer waits for a response. Otherwise opens the appliance, or the list
 * of appliances.
 */
async function openShare(link: AppLinkData, shouldOpen: () => boolean): Promise<void> {
  const details: { shared_device_id?: string; status?: string } | null = link.data
    ? JSON.parse(link.data)
    : null;
  if (details?.status === 'REJECTED') return navigate(SCREENS.APPLIANCE_VIEW);
  const sharedDeviceId = details?.shared_device_id || link.shared_device_id;
  const userId = getUserId() ?? '';
  const share = await getSharedDeviceStatus({ sharedDeviceId, userId });
  if (!shouldOpen()) return;
  const { currentStatus, isValid, isRequested, deviceId } = share ?? {};
  if (currentStatus === 'PENDING' && isValid && deviceId && sharedDeviceId) {
    modalPortal.show(isRequested ? 'RequestAccessDrawer' : 'InviteAccessDrawer', {
      deviceId,
      sharedDeviceId,
    });
  } else if (currentStatus === 'ACCEPTED' && deviceId && Object.hasOwn(getDevices(), deviceId)) {
    navigate(SCREENS.APPLIANCE_DETAILS, { deviceId, analytics: { screen_content_id: deviceId } });
  } else {
    navigate(SCREENS.APPLIANCE_VIEW);
  }
}

/** Opens the page of a notification. After each wait, `shouldOpen` decides whether the page should still open. */
export async function openNotificationPage(link: AppLinkData, shouldOpen: () => boolean): Promise<void> {
  try {
    if (link.url?.startsWith(DEEP_LINK_PREFIX)) {
      openLinkedState(getStateFromUrl(link.url), (target) =>
        navigateToTarget(getValidTarget(target, getDevices())),
      );
    } else if (link.type === APP_LINK_TYPE.DEVICE_SHARING) {
      await openShare(link, shouldOpen);
    } else {
      await openAppLink({ data: link });
    }
  } catch (error) {
    systemLog.error('handleListItemPress error', error);
  }
}
