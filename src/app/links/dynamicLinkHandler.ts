/*
 * Turns an opened short link into the address to open, or undefined if there is nothing to open. A
 * signed-out user gets undefined before anything is stored. After that, campaign tags go to the
 * store first, and a `url` parameter takes precedence over the device-sharing type. Errors are
 * logged and reported here, so callers receive undefined instead of a rejection.
 */
import { navigationLog } from '@/base/log';
import type { DecodedLink } from '@/links/DynamicLinks';
import { sentryCaptureException } from '@/platform/crashReporting';
import { getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { isAuthenticated } from '@/state/auth/user';
import { deviceSharingLinkHandler, type OpenedShortLink } from './deviceSharingLinkHandler';

/** Types of short links that contain more than an address. */
export const DYNAMIC_LINK_TYPE = { DEVICE_SHARING: 'device_sharing' } as const;

export const isUrlLink = ({ params }: DecodedLink): boolean => params.url !== undefined;

export const isSharedDeviceLink = ({ params }: DecodedLink): boolean =>
  params.type === DYNAMIC_LINK_TYPE.DEVICE_SHARING;

/** Returns the address that a short link opens. Undefined if there is none. */
export async function handleDynamicLink({ link, isInitial }: OpenedShortLink): Promise<string | undefined> {
  try {
    navigationLog.info('handleDynamicLink', { link, isInitial });
    if (!isAuthenticated()) return undefined;

    const { source, medium, campaign } = link.utmTags;
    // A partial set, such as a source without a campaign, is skipped.
    if (source && medium && campaign) {
      getStore().dispatch(appActionCreators.setUtmTags({ source, medium, campaign }));
    }
    if (isUrlLink(link)) return link.params.url;
    // Without `await`, a rejection of `deviceSharingLinkHandler` would bypass the `catch` below.
    return isSharedDeviceLink(link) ? await deviceSharingLinkHandler({ link, isInitial }) : undefined;
  } catch (error) {
    navigationLog.error('handleDynamicLink error', error);
    sentryCaptureException({ error, tags: { functionName: 'handleDynamicLink' } });
    return undefined;
  }
}
