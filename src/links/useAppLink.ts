import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import type { RouteParams } from '@/navigation/navigateAction';
import { getCurrentRoute, isCurrentRouteIntroScreen, setParams } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { AppLinkData } from '@/platform/push/types';
import { getStore } from '@/state/access/store';
import { appActionCreators, type CampaignTags } from '@/state/app/actions';
import { isAt, lead } from '@/ui/shared/lead';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { getSharedDeviceStatus } from './sharedDeviceStatus';

export const APP_LINK_TYPE = {
  RECIPE: 'recipe',
  NAVIGATION: 'navigation',
  DEVICE_SHARING: 'device_sharing',
} as const;

interface AppLink {
  data: AppLinkData;
  delayInSecond?: number;
  /** It started the app. */
  isInitial?: boolean;
  userId?: string;
}

interface NavigationTarget {
  routeName: ScreenName;
  params?: RouteParams;
}

export function parseNavigation(text: string | undefined): NavigationTarget {
  const target = JSON.parse(text ?? '') as Partial<NavigationTarget> | null;
  if (typeof target?.routeName !== 'string') throw new Error('The notification names no route');
  return { routeName: target.routeName, params: target.params };
}

/** Whether the screen shows it already. */
export const isOnScreen = ({ routeName, params }: NavigationTarget): boolean =>
  isAt(getCurrentRoute(), { name: routeName, params });

const waitSeconds = (seconds = 0) => (seconds > 0 ? wait(seconds * 1000) : undefined);

/** A campaign counts only when it is complete. */
function setUtmTags({ source, medium, campaign }: CampaignTags): void {
  if (!source || !medium || !campaign) return;
  getStore().dispatch(appActionCreators.setUtmTags({ source, medium, campaign }));
}

/** The recipe whose guided page is open. */
function getForegroundRecipeId(): string | undefined {
  const state = getStore().getState() as { GuidedCooking?: { foregroundRecipeId?: string } };
  return state.GuidedCooking?.foregroundRecipeId;
}

async function handleRecipe({ data, delayInSecond }: AppLink): Promise<void> {
  const category = Number.parseInt(data.category || data.cooking_category || '', 10);
  if (category !== COOKING_CATEGORY.GUIDED_COOKING) return;
  await waitSeconds(delayInSecond);
  const recipeId = data.recipe_id;
  if (!recipeId || getForegroundRecipeId() === recipeId) return;
  lead({ name: SCREENS.RECIPE_OVERVIEW, params: { recipeId, analytics: { screen_content_id: recipeId } } });
}

async function handleNavigation({ data, delayInSecond }: AppLink): Promise<void> {
  const target = parseNavigation(data.navigation);
  const { routeName, params = {} } = target;
  const { source, medium, campaign } = params as CampaignTags;
  setUtmTags({
    source: source || data.utm_source,
    medium: medium || data.utm_medium,
    campaign: campaign || data.utm_campaign,
  });
  await waitSeconds(delayInSecond);
  // A page about something else gives way: what somebody writes there would end up here.
  if (!isOnScreen(target)) return lead({ name: routeName, params });
  dialogs.clearWay();
  setParams(params);
}

async function handleSharedDevice({ data, delayInSecond, isInitial, userId }: AppLink): Promise<void> {
  if (!userId) return;
  const details: { shared_device_id?: string } | null = data.data ? JSON.parse(data.data) : null;
  setUtmTags({ source: data.utm_source, medium: data.utm_medium, campaign: data.utm_campaign });
  const sharedDeviceId = details?.shared_device_id || data.shared_device_id;
  const { currentStatus, isValid, isRequested, deviceId } =
    (await getSharedDeviceStatus({ sharedDeviceId, userId })) ?? {};
  await waitSeconds(delayInSecond);

  if (isCurrentRouteIntroScreen() || currentStatus !== 'PENDING' || !isValid) return;
  if (isRequested && deviceId) {
    lead({
      name: SCREENS.APPLIANCE_DETAILS,
      params: { deviceId, analytics: { screen_content_id: deviceId } },
    });
  } else if (!isInitial) {
    // At a start the first screen offers pending invitations by itself.
    lead({ name: SCREENS.APPLIANCE_SHARE_INVITATION });
  }
}

const handlers = {
  [APP_LINK_TYPE.RECIPE]: { name: 'handleRecipe', handle: handleRecipe },
  [APP_LINK_TYPE.NAVIGATION]: { name: 'handleNavigation', handle: handleNavigation },
  [APP_LINK_TYPE.DEVICE_SHARING]: { name: 'handleSharedDevice', handle: handleSharedDevice },
};

/** Goes where a notification leads. */
export async function openAppLink(link: AppLink): Promise<void> {
  const type = link.data.type || APP_LINK_TYPE.RECIPE;
  if (!Object.hasOwn(handlers, type)) return;
  const { name, handle } = handlers[type];
  try {
    await handle(link);
  } catch (error) {
    systemLog.error(`${name} error`, error);
    sentryCaptureException({ error, tags: { functionName: `useAppLink.${name}` } });
  }
}

/** @public For views that would rather have a hook. */
export const useAppLink = () => openAppLink;
