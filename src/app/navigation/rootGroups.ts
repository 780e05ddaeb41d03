import type { ParamListBase, RouteProp } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { Platform } from 'react-native';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { getUserId } from '@/state/auth/getUserId';
import { hasRecipes, isBritish } from './availability';

interface RouteGroup<Name extends ScreenName = ScreenName> {
  /**
   * Whether the group's screens are available, for example in the user's region. Called at each render of the
   * navigator.
   */
  isShown?: () => boolean;
  options?: NativeStackNavigationOptions;
  routes: readonly Name[];
}

interface RouteDetails {
  options?:
    | NativeStackNavigationOptions
    | ((screen: { route: RouteProp<ParamListBase> }) => NativeStackNavigationOptions);
  initialParams?: Record<string, unknown>;
  /**
   * Returns the id of what the screen shows, for example of a recipe. Each id gets its own screen. Otherwise, opening a
   * second recipe would replace the screen of the first one, in which the user may be typing.
   */
  getId?: (screen: { params: Readonly<object | undefined> }) => string | undefined;
}

const byParam =
  (name: string): RouteDetails['getId'] =>
  ({ params }) =>
    (params as Record<string, string> | undefined)?.[name];

/** Gives each user's profile its own screen. Without a `userId`, the screen shows the signed-in user's profile. */
const byUser: RouteDetails['getId'] = (screen) => byParam('userId')?.(screen) ?? getUserId();

/** Whether a navigator can open as a sheet above the screen. Only iPhones support this. */
const HAS_PRESENTATION_MODAL = Platform.OS === 'ios';

const slide = { animation: 'slide_from_right' } as const;
const noGesture = { gestureEnabled: false } as const;
const slideUp: NativeStackNavigationOptions = HAS_PRESENTATION_MODAL
  ? { presentation: 'containedModal', ...noGesture }
  : { gestureDirection: 'vertical', animation: 'slide_from_bottom', ...noGesture };

const isFading = (params?: { fade?: boolean }) => params?.fade === true;

const groups = {
  start: {
    routes: [
      SCREENS.INTRO,
      SCREENS.MAIN,
      SCREENS.ONBOARDING_MODAL,
      SCREENS.SETUP_COOK_MODAL,
      SCREENS.CAMERA_MODAL,
    ],
  },
  guidedCooking: {
    isShown: hasRecipes,
    options: slide,
    routes: [
      SCREENS.GUIDED_COOKING,
      SCREENS.GUIDED_COOKING_V2,
      SCREENS.GUIDED_COOKING_V2_RECIPE_LIST,
      SCREENS.PREP_INGREDIENT,
    ],
  },
  recipes: {
    isShown: hasRecipes,
    options: slide,
    routes: [SCREENS.RECIPE_OVERVIEW, SCREENS.SEE_ALL_HOME, SCREENS.STORIES],
  },
  profile: {
    isShown: hasRecipes,
    options: slide,
    routes: [
      SCREENS.SEE_ALL_PROFILE_RECIPES,
      SCREENS.PROFILE_PAGE,
      SCREENS.SETUP_PROFILE,
      SCREENS.UPDATE_PROFILE_PICTURE,
      SCREENS.EDIT_PROFILE,
      SCREENS.VIEW_ALL_ACTIVITIES,
      SCREENS.COMMENTS,
      SCREENS.REPLIES,
    ],
  },
  shopping: {
    isShown: hasRecipes,
    options: slide,
    routes: [
      SCREENS.SELECT_SHOPPING_PLATFORM,
      SCREENS.BASKET,
      SCREENS.BASKET_HISTORY,
      SCREENS.BASKET_HISTORY_DETAIL,
    ],
  },
  main: {
    options: slide,
    routes: [
      SCREENS.SIGN_IN,
      SCREENS.SIGN_UP,
      SCREENS.FORGOT_PASSWORD,
      SCREENS.SEE_RECENTLY_MADE,
      SCREENS.SNAP,
      SCREENS.FAVORITES,
      SCREENS.SEE_ALL_FAVORITE_RECIPES,
      SCREENS.SEE_ALL_FAVORITE_CALCULATIONS,
      SCREENS.SAVE_FAVORITE,
      SCREENS.ACCOUNT_INFORMATION,
      SCREENS.UPDATE_NAME,
      SCREENS.UPDATE_EMAIL,
      SCREENS.UPDATE_PASSWORD,
      SCREENS.VERIFICATION,
      SCREENS.WIFI_NETWORK,
      SCREENS.ABOUT_APP,
      SCREENS.APP_APPEARANCE,
      SCREENS.APPLIANCE_VIEW,
      SCREENS.APPLIANCE_DETAILS,
      SCREENS.APPLIANCE_INVITE,
      SCREENS.UPDATE_APPLIANCE,
      SCREENS.COOKING_HISTORY,
      SCREENS.COOKING_HISTORY_DETAIL,
      SCREENS.RECIPE_AGENT,
      SCREENS.FEATURE_TOGGLE,
      SCREENS.SENTRY_TESTING,
      SCREENS.APP_RATING_TESTING,
      SCREENS.COMPONENT_LIBRARY,
      SCREENS.CLEAR_CACHED_IMAGES,
      SCREENS.LIVE_ACTIVITY_PLAYGROUND,
      SCREENS.HAPTICS_PLAYGROUND,
      SCREENS.FILE_TRANSFER,
      SCREENS.ENV_SPECIFIC_MIGRATION,
      SCREENS.PROBE_MANAGEMENT,
      SCREENS.PROBE_REGULATORY_CERTIFICATION,
      SCREENS.REMOVE_PROBES,
      SCREENS.WEB_VIEW,
      SCREENS.FIRMWARE_UPDATE_FROM_MORE,
      SCREENS.SOUND_SETTINGS,
      SCREENS.CLOCK_TEMP_SETTINGS,
      SCREENS.TIME_ZONE_SETTINGS,
      SCREENS.LANGUAGE_SETTINGS,
      SCREENS.BRIGHTNESS_SETTINGS,
      SCREENS.WEIGHT_UNIT,
      SCREENS.HELP,
      SCREENS.HELP_SELECT_CATEGORY,
      SCREENS.ABOUT_VIDEOS,
      SCREENS.USER_GUIDE,
      SCREENS.TROUBLESHOOTING,
      SCREENS.TROUBLESHOOTING_DETAILS,
      SCREENS.FAQ,
      SCREENS.FAQ_DETAILS,
      SCREENS.WRITE_US,
      SCREENS.PROBE_CONNECTIVITY,
      SCREENS.NOTIFICATION_SETTINGS,
      SCREENS.REGION_SETTING,
      SCREENS.TEMPERATURE_UNIT_SETTING,
      SCREENS.APPLIANCE_SHARE_INVITATION,
      SCREENS.CUSTOM_PRESETS,
      SCREENS.THERMOMETER_ACTIVE_COOK,
      // These screens are also part of a tab. Notifications open them here if another screen covers the tab.
      SCREENS.COOKER_CONTROL,
      SCREENS.OVEN_CONTROL,
      SCREENS.FOUR_OH_FOUR,
      SCREENS.FEEDBACK,
    ],
  },
} as const satisfies Record<string, RouteGroup>;

export type RootRoute = (typeof groups)[keyof typeof groups]['routes'][number];

/** Routes of the root stack in their order. The app starts with the first one. */
export const rootGroups: Readonly<Record<string, RouteGroup<RootRoute>>> = groups;

/**
 * Details of single routes, in addition to the options of their group. `initialParams` stay the same until the app
 * restarts.
 */
export const routeDetails: Partial<Record<ScreenName, RouteDetails>> = {
  [SCREENS.MAIN]: { options: { animation: 'none' } },
  [SCREENS.ONBOARDING_MODAL]: { options: slideUp },
  [SCREENS.SETUP_COOK_MODAL]: { options: slideUp },
  [SCREENS.CAMERA_MODAL]: { options: { presentation: 'fullScreenModal' } },
  [SCREENS.GUIDED_COOKING]: { options: noGesture },
  [SCREENS.GUIDED_COOKING_V2]: { options: noGesture },
  [SCREENS.RECIPE_OVERVIEW]: {
    options: ({ route }) => (isFading(route.params) ? { animation: 'fade' } : {}),
  },
  [SCREENS.STORIES]: {
    options: {
      presentation: 'containedTransparentModal',
      animation: 'none',
      contentStyle: { backgroundColor: 'transparent' },
    },
  },
  [SCREENS.UPDATE_PROFILE_PICTURE]: { options: noGesture },
  [SCREENS.PROFILE_PAGE]: { getId: byUser },
  [SCREENS.SEE_ALL_PROFILE_RECIPES]: { getId: byUser },
  [SCREENS.VIEW_ALL_ACTIVITIES]: { getId: byUser },
  [SCREENS.COMMENTS]: { getId: byParam('recipeId') },
  [SCREENS.REPLIES]: { getId: byParam('parentCommentId') },
  [SCREENS.SIGN_IN]: { options: { animation: 'none' } },
  [SCREENS.APPLIANCE_VIEW]: { initialParams: hasRecipes() ? undefined : { singleDevice: false } },
  [SCREENS.HELP]: { initialParams: isBritish() ? { hasPhoneSupport: false } : undefined },
  [SCREENS.NOTIFICATION_SETTINGS]: { initialParams: hasRecipes() ? undefined : { withCategories: false } },
  [SCREENS.UPDATE_APPLIANCE]: { getId: byParam('deviceId') },
  [SCREENS.APPLIANCE_INVITE]: { getId: byParam('deviceId') },
  [SCREENS.APPLIANCE_SHARE_INVITATION]: { options: { animation: 'none', ...noGesture } },
  [SCREENS.THERMOMETER_ACTIVE_COOK]: { options: slideUp },
  [SCREENS.FEEDBACK]: { options: { presentation: 'containedModal' } },
};
