import type { ComponentType } from 'react';
import { Intro } from '@/account/intro/Intro';
import { SCREENS } from '@/navigation/screens';
import { ensureWorkersLoaded } from '../store/loadWorkers';
import { lazyScreen } from './lazyScreen';
import { likelyScreens } from './likelyScreens';
import type { RootRoute } from './rootGroups';
import { loadSetupCook } from './setupCook/loadSetupCook';
import { MainTabs } from './tabs/MainTabs';

/**
 * Loads a screen that new users in a browser may open before the workers have loaded. Fails if the workers can't be
 * loaded.
 */
const withWorkers = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  lazyScreen(async () => {
    await ensureWorkersLoaded();
    return load();
  });

/**
 * Component of each route of the root stack. Screens of the first start are imported directly, all others are a
 * `lazyScreen`. Their order, options and conditions are in `rootGroups.ts`.
 */
// biome-ignore lint/suspicious/noExplicitAny: each screen has its own params
export const screenTable: Record<RootRoute, ComponentType<any>> = {
  [SCREENS.INTRO]: Intro,
  [SCREENS.MAIN]: MainTabs,
  [SCREENS.SIGN_IN]: withWorkers(async () => (await import('@/account/signIn/SignIn')).SignIn),
  [SCREENS.SIGN_UP]: withWorkers(async () => (await import('@/account/signUp/SignUp')).SignUp),
  [SCREENS.FORGOT_PASSWORD]: withWorkers(
    async () => (await import('@/account/forgotPassword/ForgotPassword')).ForgotPassword,
  ),
  [SCREENS.ONBOARDING_MODAL]: lazyScreen(
    async () => (await import('./onboarding/OnboardingModalStack')).OnboardingModalStack,
  ),
  [SCREENS.SETUP_COOK_MODAL]: lazyScreen(loadSetupCook),
  [SCREENS.CAMERA_MODAL]: lazyScreen(
    async () => (await import('./camera/CameraModalStack')).CameraModalStack,
  ),
  [SCREENS.SETUP_PROFILE]: lazyScreen(
    async () => (await import('@/profile/social/SetupProfile')).SetupProfile,
  ),
  [SCREENS.UPDATE_PROFILE_PICTURE]: lazyScreen(
    async () => (await import('@/profile/social/picture/UpdateProfilePicture')).UpdateProfilePicture,
  ),
  [SCREENS.EDIT_PROFILE]: lazyScreen(async () => (await import('@/profile/social/EditProfile')).EditProfile),
  [SCREENS.PROFILE_PAGE]: lazyScreen(async () => (await import('@/profile/page/ProfilePage')).ProfilePage),
  [SCREENS.SEE_ALL_PROFILE_RECIPES]: lazyScreen(
    async () => (await import('@/profile/page/SeeAllProfileRecipes')).SeeAllProfileRecipes,
  ),
  [SCREENS.VIEW_ALL_ACTIVITIES]: lazyScreen(
    async () => (await import('@/profile/activities/ViewAllActivities')).ViewAllActivities,
  ),
  [SCREENS.ACCOUNT_INFORMATION]: lazyScreen(
    async () => (await import('@/account/information/AccountInformation')).AccountInformation,
  ),
  [SCREENS.UPDATE_NAME]: lazyScreen(
    async () => (await import('@/account/information/UpdateName')).UpdateName,
  ),
  [SCREENS.UPDATE_EMAIL]: lazyScreen(
    async () => (await import('@/account/information/UpdateEmail')).UpdateEmail,
  ),
  [SCREENS.UPDATE_PASSWORD]: lazyScreen(
    async () => (await import('@/account/information/UpdatePassword')).UpdatePassword,
  ),
  [SCREENS.VERIFICATION]: lazyScreen(
    async () => (await import('@/account/information/Verification')).Verification,
  ),
  [SCREENS.ABOUT_APP]: lazyScreen(async () => (await import('@/profile/settings/AboutApp')).AboutApp),
  [SCREENS.APP_APPEARANCE]: lazyScreen(
    async () => (await import('@/profile/settings/Appearance')).Appearance,
  ),
  [SCREENS.REGION_SETTING]: lazyScreen(
    async () => (await import('@/profile/settings/RegionSettings')).RegionSettings,
  ),
  [SCREENS.NOTIFICATION_SETTINGS]: lazyScreen(
    async () => (await import('@/profile/notifications/NotificationSettings')).NotificationSettings,
  ),
  [SCREENS.TEMPERATURE_UNIT_SETTING]: lazyScreen(
    async () => (await import('@/profile/settings/TemperatureUnitSettings')).TemperatureUnitSettings,
  ),
  [SCREENS.WEB_VIEW]: lazyScreen(async () => (await import('@/profile/webView/WebViewScreen')).WebViewScreen),
  [SCREENS.APPLIANCE_VIEW]: lazyScreen(
    async () => (await import('@/appliances/ApplianceView')).ApplianceView,
  ),
  [SCREENS.APPLIANCE_DETAILS]: lazyScreen(
    async () => (await import('@/appliances/details/ApplianceDetails')).ApplianceDetails,
  ),
  [SCREENS.FIRMWARE_UPDATE_FROM_MORE]: lazyScreen(
    async () => (await import('@/appliances/firmware/FirmwareUpdateFromMore')).FirmwareUpdateFromMore,
  ),
  [SCREENS.BRIGHTNESS_SETTINGS]: lazyScreen(
    async () => (await import('@/appliances/settings/BrightnessSettings')).BrightnessSettings,
  ),
  [SCREENS.CLOCK_TEMP_SETTINGS]: lazyScreen(
    async () => (await import('@/appliances/settings/ClockTempSettings')).ClockTempSettings,
  ),
  [SCREENS.TIME_ZONE_SETTINGS]: lazyScreen(
    async () => (await import('@/appliances/settings/TimeZoneSettings')).TimeZoneSettings,
  ),
  [SCREENS.SOUND_SETTINGS]: lazyScreen(
    async () => (await import('@/appliances/settings/SoundSettings')).SoundSettings,
  ),
  [SCREENS.LANGUAGE_SETTINGS]: lazyScreen(
    async () => (await import('@/appliances/settings/LanguageSettings')).LanguageSettings,
  ),
  [SCREENS.UPDATE_APPLIANCE]: lazyScreen(
    async () => (await import('@/appliances/settings/UpdateAppliance')).UpdateAppliance,
  ),
  [SCREENS.WEIGHT_UNIT]: lazyScreen(
    async () => (await import('@/appliances/settings/WeightUnit')).WeightUnit,
  ),
  [SCREENS.WIFI_NETWORK]: lazyScreen(
    async () => (await import('@/appliances/settings/WifiNetwork')).WifiNetwork,
  ),
  [SCREENS.PROBE_CONNECTIVITY]: lazyScreen(
    async () => (await import('@/appliances/probes/ProbeConnectivity')).ProbeConnectivity,
  ),
  [SCREENS.PROBE_MANAGEMENT]: lazyScreen(
    async () => (await import('@/appliances/probes/ProbeManagement')).ProbeManagement,
  ),
  [SCREENS.PROBE_REGULATORY_CERTIFICATION]: lazyScreen(
    async () =>
      (await import('@/appliances/probes/ProbeRegulatoryCertification')).ProbeRegulatoryCertification,
  ),
  [SCREENS.REMOVE_PROBES]: lazyScreen(
    async () => (await import('@/appliances/probes/RemoveProbes')).RemoveProbes,
  ),
  [SCREENS.APPLIANCE_INVITE]: lazyScreen(
    async () => (await import('@/appliances/ApplianceInvite')).ApplianceInvite,
  ),
  [SCREENS.APPLIANCE_SHARE_INVITATION]: lazyScreen(
    async () => (await import('@/account/invitation/ApplianceShareInvitation')).ApplianceShareInvitation,
  ),
  [SCREENS.GUIDED_COOKING]: lazyScreen(
    async () => (await import('@/cooking/guided/GuidedCooking')).GuidedCooking,
  ),
  [SCREENS.PREP_INGREDIENT]: lazyScreen(
    async () => (await import('@/recipes/page/PrepIngredient')).PrepIngredient,
  ),
  [SCREENS.RECIPE_OVERVIEW]: lazyScreen(likelyScreens.recipe),
  [SCREENS.COMMENTS]: lazyScreen(likelyScreens.comments),
  [SCREENS.REPLIES]: lazyScreen(async () => (await import('@/comments/thread/Replies')).Replies),
  [SCREENS.STORIES]: lazyScreen(likelyScreens.stories),
  [SCREENS.SEE_ALL_HOME]: lazyScreen(likelyScreens.recipeSection),
  [SCREENS.SEE_RECENTLY_MADE]: lazyScreen(
    async () => (await import('@/recipes/home/SeeAllRecentlyMade')).SeeAllRecentlyMade,
  ),
  [SCREENS.THERMOMETER_ACTIVE_COOK]: lazyScreen(likelyScreens.thermometerCook),
  [SCREENS.COOKER_CONTROL]: lazyScreen(likelyScreens.cooker),
  [SCREENS.OVEN_CONTROL]: lazyScreen(likelyScreens.oven),
  [SCREENS.CUSTOM_PRESETS]: lazyScreen(
    async () => (await import('@/cooking/presets/custom/CustomPresets')).CustomPresets,
  ),
  [SCREENS.SELECT_SHOPPING_PLATFORM]: lazyScreen(
    async () => (await import('@/shopping/platform/SelectShoppingPlatform')).SelectShoppingPlatform,
  ),
  [SCREENS.BASKET]: lazyScreen(async () => (await import('@/shopping/basket/Basket')).Basket),
  [SCREENS.BASKET_HISTORY]: lazyScreen(
    async () => (await import('@/shopping/history/BasketHistory')).BasketHistory,
  ),
  [SCREENS.BASKET_HISTORY_DETAIL]: lazyScreen(
    async () => (await import('@/shopping/history/BasketHistoryDetail')).BasketHistoryDetail,
  ),
  [SCREENS.FAVORITES]: lazyScreen(likelyScreens.favorites),
  [SCREENS.SEE_ALL_FAVORITE_RECIPES]: lazyScreen(
    async () => (await import('@/favorites/likedRecipes/SeeAllFavoriteRecipes')).SeeAllFavoriteRecipes,
  ),
  [SCREENS.SEE_ALL_FAVORITE_CALCULATIONS]: lazyScreen(
    async () => (await import('@/favorites/lists/SeeAllFavoriteCalculations')).SeeAllFavoriteCalculations,
  ),
  [SCREENS.SAVE_FAVORITE]: lazyScreen(
    async () => (await import('@/favorites/editor/SaveFavorite')).SaveFavorite,
  ),
  [SCREENS.COOKING_HISTORY]: lazyScreen(likelyScreens.cookingHistory),
  [SCREENS.COOKING_HISTORY_DETAIL]: lazyScreen(
    async () => (await import('@/history/detail/CookingHistoryDetail')).CookingHistoryDetail,
  ),
  [SCREENS.SNAP]: lazyScreen(async () => (await import('@/social/photos/camera/Snap')).Snap),
  [SCREENS.COMPONENT_LIBRARY]: lazyScreen(
    async () => (await import('@/devtools/componentLibrary/ComponentLibrary')).default,
  ),
  [SCREENS.RECIPE_AGENT]: lazyScreen(
    async () => (await import('@/devtools/assistant/RecipeAgentScreen')).RecipeAgentScreen,
  ),
  [SCREENS.GUIDED_COOKING_V2]: lazyScreen(
    async () => (await import('@/cooking/documents/page/GuidedCookingV2Screen')).GuidedCookingV2Screen,
  ),
  [SCREENS.GUIDED_COOKING_V2_RECIPE_LIST]: lazyScreen(
    async () =>
      (await import('@/cooking/documents/list/GuidedCookingV2RecipeListScreen'))
        .GuidedCookingV2RecipeListScreen,
  ),
  [SCREENS.WRITE_US]: lazyScreen(async () => (await import('@/help/support/WriteUs')).WriteUs),
  [SCREENS.ABOUT_VIDEOS]: lazyScreen(async () => (await import('@/help/videos/AboutVideos')).AboutVideos),
  [SCREENS.USER_GUIDE]: lazyScreen(async () => (await import('@/help/guide/UserGuide')).UserGuide),
  [SCREENS.FEEDBACK]: lazyScreen(async () => (await import('@/help/feedback/Feedback')).Feedback),
  [SCREENS.FEATURE_TOGGLE]: lazyScreen(async () => (await import('@/devtools/pages/FeatureToggle')).default),
  [SCREENS.SENTRY_TESTING]: lazyScreen(async () => (await import('@/devtools/pages/SentryTesting')).default),
  [SCREENS.APP_RATING_TESTING]: lazyScreen(
    async () => (await import('@/devtools/pages/AppRatingTesting')).default,
  ),
  [SCREENS.CLEAR_CACHED_IMAGES]: lazyScreen(
    async () => (await import('@/devtools/pages/ClearCachedImages')).default,
  ),
  [SCREENS.LIVE_ACTIVITY_PLAYGROUND]: lazyScreen(
    async () => (await import('@/devtools/pages/LiveActivityPlayground')).default,
  ),
  [SCREENS.HAPTICS_PLAYGROUND]: lazyScreen(
    async () => (await import('@/devtools/pages/HapticsPlayground')).default,
  ),
  [SCREENS.FILE_TRANSFER]: lazyScreen(async () => (await import('@/devtools/transfer/FileTransfer')).default),
  [SCREENS.ENV_SPECIFIC_MIGRATION]: lazyScreen(
    async () => (await import('@/devtools/transfer/EnvSpecificMigration')).default,
  ),
  [SCREENS.FOUR_OH_FOUR]: lazyScreen(async () => (await import('./FourOhFourScreen')).FourOhFourScreen),
  [SCREENS.HELP]: lazyScreen(likelyScreens.help),
  [SCREENS.HELP_SELECT_CATEGORY]: lazyScreen(
    async () => (await import('@/help/home/HelpSelectCategory')).HelpSelectCategory,
  ),
  [SCREENS.TROUBLESHOOTING]: lazyScreen(
    async () => (await import('@/help/troubleshooting/Troubleshooting')).Troubleshooting,
  ),
  [SCREENS.TROUBLESHOOTING_DETAILS]: lazyScreen(
    async () => (await import('@/help/troubleshooting/TroubleshootingDetails')).TroubleshootingDetails,
  ),
  [SCREENS.FAQ]: lazyScreen(async () => (await import('@/help/faq/Faq')).Faq),
  [SCREENS.FAQ_DETAILS]: lazyScreen(async () => (await import('@/help/faq/FaqDetails')).FaqDetails),
};
