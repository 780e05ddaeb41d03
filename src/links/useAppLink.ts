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
import { dialogs } from '@/ui/shared/modal/dialogs';
import { isRouteAtTarget, navigateToTarget } from '@/ui/shared/navigateToTarget';
import { getSharedDeviceStatus } from './sharedDeviceStatus';

export const APP_LINK_TYPE = {
  RECIPE: 'recipe',
  NAVIGATION: 'navigation',
  DEVICE_SHARING: 'device_sharing',
} as const;

interface AppLink {
  data: AppLinkData;
  delayInSecond?: number;
  /** Whether this link started the app. */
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

export const isOnScreen = ({ routeName, params }: NavigationTarget): boolean =>
  isRouteAtTarget(getCurrentRoute(), { name: routeName, params });

const waitSeconds = (seconds = 0) => (seconds > 0 ? wait(seconds * 1000) : undefined);

/** Stores the UTM tags of a campaign. Incomplete tags are ignored. */
function setUtmTags({ source, medium, campaign }: CampaignTags): void {
  if (!source || !medium || !campaign) return;
  getStore().dispatch(appActionCreators.setUtmTags({ source, medium, campaign }));
}

/** Id of the recipe that the user is following on the current page. */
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
  navigateToTarget({
    name: SCREENS.RECIPE_OVERVIEW,
    params: { recipeId, analytics: { screen_content_id: recipeId } },
  });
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
  // If the current page is about something else, open another page. Changing the current page's parameters would attach
  // a text that the user is typing to the new subject.
  if (!isOnScreen(target)) return navigateToTarget({ name: routeName, params });
  dialogs.hideForNavigation();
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
    navigateToTarget({
      name: SCREENS.APPLIANCE_DETAILS,
      params: { deviceId, analytics: { screen_content_id: deviceId } },
    });
  } else if (!isInitial) {
    // Skip the link that started the app: the app's first screen opens pending invitations itself.
    navigateToTarget({ name: SCREENS.APPLIANCE_SHARE_INVITATION });
  }
}

const handlers = {
  [APP_LINK_TYPE.RECIPE]: { name: 'handleRecipe', handle: handleRecipe },
  [APP_LINK_TYPE.NAVIGATION]: { name: 'handleNavigation', handle: handleNavigation },
  [APP_LINK_TYPE.DEVICE_SHARING]: { name: 'handleSharedDevice', handle: handleSharedDevice },
};

/** Opens the screen that a notification refers to. */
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

/** @public `openAppLink` as a hook, for views. */
export const useAppLink = () => openAppLink;
