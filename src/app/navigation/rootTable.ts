/*
 * Builds the table of the root stack, in which groups of screens share a condition and options.
 * `lazy` turns a loader and optional details into a row, and `afterWorkers` can wrap the loader so
 * that the workers come first. The small helpers above the table supply ids, animations and
 * gesture settings to the rows. The order of groups and rows matters, as the app starts with the
 * first screen. Conditions in `isShown` are passed as functions, while `initialParams` are
 * computed once, when this module loads. The same object also yields the type of all root route
 * names.
 */
import type { ParamListBase, RouteProp } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { Platform } from 'react-native';
import { Intro } from '@/account/intro/Intro';
import { SCREENS } from '@/navigation/screens';
import { getUserId } from '@/state/auth/getUserId';
import { ensureWorkersLoaded } from '../store/loadWorkers';
import { hasRecipes, isBritish } from './availability';
import { lazyScreen } from './lazyScreen';
import { likelyScreens } from './likelyScreens';
import { loadSetupCook } from './setupCook/loadSetupCook';
import { MainTabs } from './tabs/MainTabs';

// biome-ignore lint/suspicious/noExplicitAny: each screen has its own params
type Screen = ComponentType<any>;

/** Details of a single screen, in addition to the options of its group. */
interface ScreenDetails {
  /**
   * A plain object suits screens that look the same at each opening. The function form is for
   * options that depend on the params of the opened route, as with the fade of `RECIPE_OVERVIEW`.
   */
  options?:
    | NativeStackNavigationOptions
    | ((screen: { route: RouteProp<ParamListBase> }) => NativeStackNavigationOptions);
  /** These stay the same until the app restarts. */
  initialParams?: Record<string, unknown>;
  /**
   * Returns the id of what the screen shows, for example of a recipe. Each id gets its own screen. Otherwise, opening a
   * second recipe would replace the screen of the first one, in which the user may be typing.
   */
  getId?: (screen: { params: Readonly<object | undefined> }) => string | undefined;
}

/**
 * `component` is the one required field, as everything in `ScreenDetails` is optional. `{
 * component: Intro }` is therefore a complete row, and `lazy` can spread missing details without
 * adding anything.
 */
interface RootScreen extends ScreenDetails {
  /**
   * Either a directly imported component or the wrapper from `lazyScreen`. It must stay the same
   * object between renders, otherwise React would mount the screen again and drop its state.
   */
  component: Screen;
}

/**
 * What the screens of a group have in common. `start` and `main` have no `isShown`, so screens
 * that don't depend on the availability of recipes belong there. Moving a screen to another group
 * can change both its condition and its animation.
 */
interface RootGroup {
  /**
   * Whether the group's screens are available, for example in the user's region. Called at each render of the
   * navigator.
   */
  isShown?: () => boolean;
  /**
   * Shared by the screens of the group, which add their own options to it. `start` has none, since
   * its modals bring their own way of opening.
   */
  options?: NativeStackNavigationOptions;
  /**
   * The keys are the route names. JavaScript keeps string keys such as these in the order in which
   * they are written, and the order of the screens relies on that. A navigator needs unique names,
   * but the type doesn't notice a name that appears in two groups.
   */
  screens: Readonly<Record<string, RootScreen>>;
}

/** Returns the row of a screen whose code is loaded when it first opens. */
const lazy = (load: () => Promise<Screen>, details?: ScreenDetails): RootScreen => ({
  component: lazyScreen(load),
  ...details,
});

/**
 * Returns a function that loads the workers and then a screen. For screens that new users in a browser may open before
 * the workers have loaded. Fails if the workers can't be loaded.
 */
const afterWorkers = (load: () => Promise<Screen>) => async () => {
  // Has to finish before `load` is called, so that a screen such as `SIGN_IN` doesn't appear while
  // the workers that handle its actions are missing. If this rejects, `load` isn't called and the
  // error goes to the caller of the loader.
  await ensureWorkersLoaded();
  // The promise is passed on, so a failed import rejects the loader just as failed workers do.
  return load();
};

/**
 * Makes a `getId` that reads one param. For example, `byParam('recipeId')` gives '12' for the
 * params `{ recipeId: '12' }`, so the comments of recipe '13' open in another screen. Without
 * params, or without that param, it returns undefined, and the navigator then goes by the route
 * name alone. The cast isn't checked at runtime, so callers have to pass the id as a string. The
 * declared type includes undefined because `getId` is optional, which is why `byUser` calls the
 * result with `?.`.
 */
const byParam =
  (name: string): ScreenDetails['getId'] =>
  ({ params }) =>
    (params as Record<string, string> | undefined)?.[name];

/** Gives each user's profile its own screen. Without a `userId`, the screen shows the signed-in user's profile. */
const byUser: ScreenDetails['getId'] = (screen) => byParam('userId')?.(screen) ?? getUserId();

/** Whether a navigator can open as a sheet above the screen. Only iPhones support this. */
const HAS_PRESENTATION_MODAL = Platform.OS === 'ios';

/**
 * The options of every group except `start`. `as const` keeps the literal type of the animation.
 * As a plain string it wouldn't fit the navigator's list of animation names.
 */
const slide = { animation: 'slide_from_right' } as const;
/**
 * Turns off the swipe that closes a screen, for example so that a stray swipe doesn't end guided
 * cooking. Going back from code still works. It is spread into other options or used alone, and
 * used alone it leaves the animation of the group as it is.
 */
const noGesture = { gestureEnabled: false } as const;
/**
 * For screens that come up from the bottom: the onboarding, the cook set-up and the active
 * thermometer cook. On iOS the presentation as a modal brings the upward movement with it. Other
 * platforms, including browsers, name the animation and direction themselves. Both branches turn
 * the closing gesture off, so a change to that rule has to be made in both. The choice is made
 * once, as the platform can't change while the app runs.
 */
const slideUp: NativeStackNavigationOptions = HAS_PRESENTATION_MODAL
  ? { presentation: 'containedModal', ...noGesture }
  : { gestureDirection: 'vertical', animation: 'slide_from_bottom', ...noGesture };

/**
 * Compares with `true` itself, so the text 'true', as a param from a URL may be, doesn't count.
 * Missing params give false.
 */
const isFading = (params?: { fade?: boolean }) => params?.fade === true;

// Screens of the first start are imported directly, all others are loaded when they first open.
const groups = {
  start: {
    screens: {
      [SCREENS.INTRO]: { component: Intro },
      [SCREENS.MAIN]: { component: MainTabs, options: { animation: 'none' } },
      [SCREENS.ONBOARDING_MODAL]: lazy(
        async () => (await import('./onboarding/OnboardingModalStack')).OnboardingModalStack,
        { options: slideUp },
      ),
      [SCREENS.SETUP_COOK_MODAL]: lazy(loadSetupCook, { options: slideUp }),
      [SCREENS.CAMERA_MODAL]: lazy(async () => (await import('./camera/CameraModalStack')).CameraModalStack, {
        options: { presentation: 'fullScreenModal' },
      }),
    },
  },
  guidedCooking: {
    isShown: hasRecipes,
    options: slide,
    screens: {
      [SCREENS.GUIDED_COOKING]: lazy(
        async () => (await import('@/cooking/guided/GuidedCooking')).GuidedCooking,
        { options: noGesture },
      ),
      [SCREENS.GUIDED_COOKING_V2]: lazy(
        async () => (await import('@/cooking/documents/page/GuidedCookingV2Screen')).GuidedCookingV2Screen,
        { options: noGesture },
      ),
      [SCREENS.GUIDED_COOKING_V2_RECIPE_LIST]: lazy(
        async () =>
          (await import('@/cooking/documents/list/GuidedCookingV2RecipeListScreen'))
            .GuidedCookingV2RecipeListScreen,
      ),
      [SCREENS.PREP_INGREDIENT]: lazy(
        async () => (await import('@/recipes/page/PrepIngredient')).PrepIngredient,
      ),
    },
  },
  recipes: {
    isShown: hasRecipes,
    options: slide,
    screens: {
      [SCREENS.RECIPE_OVERVIEW]: lazy(likelyScreens.recipe, {
        // Called with the route, so two openings of the same screen can differ. The params `{
        // fade: true }` give a fade. For others the empty object adds nothing, and the
        // `slide_from_right` of the group remains.
        options: ({ route }) => (isFading(route.params) ? { animation: 'fade' } : {}),
      }),
      [SCREENS.SEE_ALL_HOME]: lazy(likelyScreens.recipeSection),
      [SCREENS.STORIES]: lazy(likelyScreens.stories, {
        options: {
          presentation: 'containedTransparentModal',
          animation: 'none',
          contentStyle: { backgroundColor: 'transparent' },
        },
      }),
    },
  },
  profile: {
    isShown: hasRecipes,
    options: slide,
    screens: {
      [SCREENS.SEE_ALL_PROFILE_RECIPES]: lazy(
        async () => (await import('@/profile/page/SeeAllProfileRecipes')).SeeAllProfileRecipes,
        { getId: byUser },
      ),
      [SCREENS.PROFILE_PAGE]: lazy(async () => (await import('@/profile/page/ProfilePage')).ProfilePage, {
        getId: byUser,
      }),
      [SCREENS.SETUP_PROFILE]: lazy(async () => (await import('@/profile/social/SetupProfile')).SetupProfile),
      [SCREENS.UPDATE_PROFILE_PICTURE]: lazy(
        async () => (await import('@/profile/social/picture/UpdateProfilePicture')).UpdateProfilePicture,
        { options: noGesture },
      ),
      [SCREENS.EDIT_PROFILE]: lazy(async () => (await import('@/profile/social/EditProfile')).EditProfile),
      [SCREENS.VIEW_ALL_ACTIVITIES]: lazy(
        async () => (await import('@/profile/activities/ViewAllActivities')).ViewAllActivities,
        { getId: byUser },
      ),
      [SCREENS.COMMENTS]: lazy(likelyScreens.comments, { getId: byParam('recipeId') }),
      [SCREENS.REPLIES]: lazy(async () => (await import('@/comments/thread/Replies')).Replies, {
        getId: byParam('parentCommentId'),
      }),
    },
  },
  shopping: {
    isShown: hasRecipes,
    options: slide,
    screens: {
      [SCREENS.SELECT_SHOPPING_PLATFORM]: lazy(
        async () => (await import('@/shopping/platform/SelectShoppingPlatform')).SelectShoppingPlatform,
      ),
      [SCREENS.BASKET]: lazy(async () => (await import('@/shopping/basket/Basket')).Basket),
      [SCREENS.BASKET_HISTORY]: lazy(
        async () => (await import('@/shopping/history/BasketHistory')).BasketHistory,
      ),
      [SCREENS.BASKET_HISTORY_DETAIL]: lazy(
        async () => (await import('@/shopping/history/BasketHistoryDetail')).BasketHistoryDetail,
      ),
    },
  },
  main: {
    options: slide,
    screens: {
      [SCREENS.SIGN_IN]: lazy(
        afterWorkers(async () => (await import('@/account/signIn/SignIn')).SignIn),
        { options: { animation: 'none' } },
      ),
      [SCREENS.SIGN_UP]: lazy(afterWorkers(async () => (await import('@/account/signUp/SignUp')).SignUp)),
      [SCREENS.FORGOT_PASSWORD]: lazy(
        afterWorkers(async () => (await import('@/account/forgotPassword/ForgotPassword')).ForgotPassword),
      ),
      [SCREENS.SEE_RECENTLY_MADE]: lazy(
        async () => (await import('@/recipes/home/SeeAllRecentlyMade')).SeeAllRecentlyMade,
      ),
      [SCREENS.SNAP]: lazy(async () => (await import('@/social/photos/camera/Snap')).Snap),
      [SCREENS.FAVORITES]: lazy(likelyScreens.favorites),
      [SCREENS.SEE_ALL_FAVORITE_RECIPES]: lazy(
        async () => (await import('@/favorites/likedRecipes/SeeAllFavoriteRecipes')).SeeAllFavoriteRecipes,
      ),
      [SCREENS.SEE_ALL_FAVORITE_CALCULATIONS]: lazy(
        async () => (await import('@/favorites/lists/SeeAllFavoriteCalculations')).SeeAllFavoriteCalculations,
      ),
      [SCREENS.SAVE_FAVORITE]: lazy(
        async () => (await import('@/favorites/editor/SaveFavorite')).SaveFavorite,
      ),
      [SCREENS.ACCOUNT_INFORMATION]: lazy(
        async () => (await import('@/account/information/AccountInformation')).AccountInformation,
      ),
      [SCREENS.UPDATE_NAME]: lazy(async () => (await import('@/account/information/UpdateName')).UpdateName),
      [SCREENS.UPDATE_EMAIL]: lazy(
        async () => (await import('@/account/information/UpdateEmail')).UpdateEmail,
      ),
      [SCREENS.UPDATE_PASSWORD]: lazy(
        async () => (await import('@/account/information/UpdatePassword')).UpdatePassword,
      ),
      [SCREENS.VERIFICATION]: lazy(
        async () => (await import('@/account/information/Verification')).Verification,
      ),
      [SCREENS.WIFI_NETWORK]: lazy(
        async () => (await import('@/appliances/settings/WifiNetwork')).WifiNetwork,
      ),
      [SCREENS.ABOUT_APP]: lazy(async () => (await import('@/profile/settings/AboutApp')).AboutApp),
      [SCREENS.APP_APPEARANCE]: lazy(async () => (await import('@/profile/settings/Appearance')).Appearance),
      [SCREENS.APPLIANCE_VIEW]: lazy(async () => (await import('@/appliances/ApplianceView')).ApplianceView, {
        initialParams: hasRecipes() ? undefined : { singleDevice: false },
      }),
      [SCREENS.APPLIANCE_DETAILS]: lazy(
        async () => (await import('@/appliances/details/ApplianceDetails')).ApplianceDetails,
      ),
      [SCREENS.APPLIANCE_INVITE]: lazy(
        async () => (await import('@/appliances/ApplianceInvite')).ApplianceInvite,
        { getId: byParam('deviceId') },
      ),
      [SCREENS.UPDATE_APPLIANCE]: lazy(
        async () => (await import('@/appliances/settings/UpdateAppliance')).UpdateAppliance,
        { getId: byParam('deviceId') },
      ),
      [SCREENS.COOKING_HISTORY]: lazy(likelyScreens.cookingHistory),
      [SCREENS.COOKING_HISTORY_DETAIL]: lazy(
        async () => (await import('@/history/detail/CookingHistoryDetail')).CookingHistoryDetail,
      ),
      [SCREENS.RECIPE_AGENT]: lazy(
        async () => (await import('@/devtools/assistant/RecipeAgentScreen')).RecipeAgentScreen,
      ),
      [SCREENS.FEATURE_TOGGLE]: lazy(async () => (await import('@/devtools/pages/FeatureToggle')).default),
      [SCREENS.SENTRY_TESTING]: lazy(async () => (await import('@/devtools/pages/SentryTesting')).default),
      [SCREENS.APP_RATING_TESTING]: lazy(
        async () => (await import('@/devtools/pages/AppRatingTesting')).default,
      ),
      [SCREENS.COMPONENT_LIBRARY]: lazy(
        async () => (await import('@/devtools/componentLibrary/ComponentLibrary')).default,
      ),
      [SCREENS.CLEAR_CACHED_IMAGES]: lazy(
        async () => (await import('@/devtools/pages/ClearCachedImages')).default,
      ),
      [SCREENS.LIVE_ACTIVITY_PLAYGROUND]: lazy(
        async () => (await import('@/devtools/pages/LiveActivityPlayground')).default,
      ),
      [SCREENS.HAPTICS_PLAYGROUND]: lazy(
        async () => (await import('@/devtools/pages/HapticsPlayground')).default,
      ),
      [SCREENS.FILE_TRANSFER]: lazy(async () => (await import('@/devtools/transfer/FileTransfer')).default),
      [SCREENS.ENV_SPECIFIC_MIGRATION]: lazy(
        async () => (await import('@/devtools/transfer/EnvSpecificMigration')).default,
      ),
      [SCREENS.PROBE_MANAGEMENT]: lazy(
        async () => (await import('@/appliances/probes/ProbeManagement')).ProbeManagement,
      ),
      [SCREENS.PROBE_REGULATORY_CERTIFICATION]: lazy(
        async () =>
          (await import('@/appliances/probes/ProbeRegulatoryCertification')).ProbeRegulatoryCertification,
      ),
      [SCREENS.REMOVE_PROBES]: lazy(
        async () => (await import('@/appliances/probes/RemoveProbes')).RemoveProbes,
      ),
      [SCREENS.WEB_VIEW]: lazy(async () => (await import('@/profile/webView/WebViewScreen')).WebViewScreen),
      [SCREENS.FIRMWARE_UPDATE_FROM_MORE]: lazy(
        async () => (await import('@/appliances/firmware/FirmwareUpdateFromMore')).FirmwareUpdateFromMore,
      ),
      [SCREENS.SOUND_SETTINGS]: lazy(
        async () => (await import('@/appliances/settings/SoundSettings')).SoundSettings,
      ),
      [SCREENS.CLOCK_TEMP_SETTINGS]: lazy(
        async () => (await import('@/appliances/settings/ClockTempSettings')).ClockTempSettings,
      ),
      [SCREENS.TIME_ZONE_SETTINGS]: lazy(
        async () => (await import('@/appliances/settings/TimeZoneSettings')).TimeZoneSettings,
      ),
      [SCREENS.LANGUAGE_SETTINGS]: lazy(
        async () => (await import('@/appliances/settings/LanguageSettings')).LanguageSettings,
      ),
      [SCREENS.BRIGHTNESS_SETTINGS]: lazy(
        async () => (await import('@/appliances/settings/BrightnessSettings')).BrightnessSettings,
      ),
      [SCREENS.WEIGHT_UNIT]: lazy(async () => (await import('@/appliances/settings/WeightUnit')).WeightUnit),
      [SCREENS.HELP]: lazy(likelyScreens.help, {
        initialParams: isBritish() ? { hasPhoneSupport: false } : undefined,
      }),
      [SCREENS.HELP_SELECT_CATEGORY]: lazy(
        async () => (await import('@/help/home/HelpSelectCategory')).HelpSelectCategory,
      ),
      [SCREENS.ABOUT_VIDEOS]: lazy(async () => (await import('@/help/videos/AboutVideos')).AboutVideos),
      [SCREENS.USER_GUIDE]: lazy(async () => (await import('@/help/guide/UserGuide')).UserGuide),
      [SCREENS.TROUBLESHOOTING]: lazy(
        async () => (await import('@/help/troubleshooting/Troubleshooting')).Troubleshooting,
      ),
      [SCREENS.TROUBLESHOOTING_DETAILS]: lazy(
        async () => (await import('@/help/troubleshooting/TroubleshootingDetails')).TroubleshootingDetails,
      ),
      [SCREENS.FAQ]: lazy(async () => (await import('@/help/faq/Faq')).Faq),
      [SCREENS.FAQ_DETAILS]: lazy(async () => (await import('@/help/faq/FaqDetails')).FaqDetails),
      [SCREENS.WRITE_US]: lazy(async () => (await import('@/help/support/WriteUs')).WriteUs),
      [SCREENS.PROBE_CONNECTIVITY]: lazy(
        async () => (await import('@/appliances/probes/ProbeConnectivity')).ProbeConnectivity,
      ),
      [SCREENS.NOTIFICATION_SETTINGS]: lazy(
        async () => (await import('@/profile/notifications/NotificationSettings')).NotificationSettings,
        { initialParams: hasRecipes() ? undefined : { withCategories: false } },
      ),
      [SCREENS.REGION_SETTING]: lazy(
        async () => (await import('@/profile/settings/RegionSettings')).RegionSettings,
      ),
      [SCREENS.TEMPERATURE_UNIT_SETTING]: lazy(
        async () => (await import('@/profile/settings/TemperatureUnitSettings')).TemperatureUnitSettings,
      ),
      [SCREENS.APPLIANCE_SHARE_INVITATION]: lazy(
        async () => (await import('@/account/invitation/ApplianceShareInvitation')).ApplianceShareInvitation,
        { options: { animation: 'none', ...noGesture } },
      ),
      [SCREENS.CUSTOM_PRESETS]: lazy(
        async () => (await import('@/cooking/presets/custom/CustomPresets')).CustomPresets,
      ),
      [SCREENS.THERMOMETER_ACTIVE_COOK]: lazy(likelyScreens.thermometerCook, { options: slideUp }),
      // These screens are also part of a tab. Notifications open them here if another screen covers the tab.
      [SCREENS.COOKER_CONTROL]: lazy(likelyScreens.cooker),
      [SCREENS.OVEN_CONTROL]: lazy(likelyScreens.oven),
      [SCREENS.FOUR_OH_FOUR]: lazy(async () => (await import('./FourOhFourScreen')).FourOhFourScreen),
      [SCREENS.FEEDBACK]: lazy(async () => (await import('@/help/feedback/Feedback')).Feedback, {
        options: { presentation: 'containedModal' },
      }),
    },
  },
} satisfies Record<string, RootGroup>;

/**
 * Keeps the exact group and screen names because `groups` is checked with `satisfies`. With an
 * annotation such as `Record<string, RootGroup>`, the names would widen to `string` and
 * `RootRoute` would accept any text.
 */
type Groups = typeof groups;

/**
 * First maps each group to the union of its screen names, then joins these unions by indexing with
 * the group names. For example, `start` contributes the names of `INTRO`, `MAIN` and its three
 * modals. Taking `keyof` of all `screens` objects at once would leave just the names that they
 * share, which is none. A new row in `groups` becomes part of this type without a change here.
 * This relies on the values of `SCREENS` having literal types.
 */
export type RootRoute = { [Group in keyof Groups]: keyof Groups[Group]['screens'] }[keyof Groups];

/** Screens of the root stack in their order. The app starts with the first one. */
export const rootGroups: Readonly<Record<string, RootGroup>> = groups;
