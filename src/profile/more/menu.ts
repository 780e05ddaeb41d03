/*
 * Defines what the entries of the More tab do and which of them are offered. `targets` assigns
 * each key a screen, a web page or an action, and `navInfoMap` adds the key itself, so that an
 * entry can be passed around on its own. `buildNavInfo` picks entries from that map for the
 * settings list, depending on the registered probe, the build stage and the registered routes.
 * `getPreferenceApplianceIcon` stands apart: it derives an icon from the user's devices, in place
 * of the fixed one in `targets`.
 */
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { config } from '@/base/config';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { hasRoute } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { openLink } from '@/platform/links/openLink';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/** Entries of the More tab. Each value is also the translation key of the entry's title. */
export const NavigationEnum = {
  AccountInformation: 'accountInformation',
  AccountInfo: 'accountInfo',
  Basket: 'basket',
  Favorites: 'favorites',
  Appliances: 'appliances',
  CookingHistory: 'cookingHistory',
  AboutApp: 'aboutApp',
  Shop: 'shop',
  AppAppearance: 'appAppearance',
  Notifications: 'notifications',
  TemperatureUnits: 'temperatureUnits',
  NotificationSettings: 'notificationSettings',
  Help: 'help',
  PrivacyPolicy: 'privacyPolicy',
  Terms: 'terms',
  ProbeRegulatoryCertification: 'probeRegulatoryCertification',
  Region: 'region',
  GuidedCookingV2: 'guidedCookingV2',
  FeatureToggle: 'featureToggle',
  SentryTesting: 'sentryTesting',
  AppRatingTesting: 'appRatingTesting',
  ComponentLibrary: 'componentLibrary',
  ClearCachedImages: 'clearCachedImages',
  LiveActivityPlayground: 'liveActivityPlayground',
  HapticsPlayground: 'hapticsPlayground',
} as const;
/**
 * Union of the values, such as 'aboutApp', and not of the property names, such as 'AboutApp'.
 */
export type MenuKey = (typeof NavigationEnum)[keyof typeof NavigationEnum];

/** Entries that the More tab offers, as defined in `tabTable.ts`. */
export interface MoreMenuEntries {
  labelCardData: readonly MenuKey[];
  navSelection: readonly MenuKey[];
  bottomNavSelections: readonly MenuKey[];
}

interface Target {
  /** Only used for cards. */
  icon?: AnyIconName;
  screen?: ScreenName;
  /** Address of the page that the web view shows. */
  webUrl?: string;
  /** Called instead of opening a screen. */
  customAction?: () => void;
}

export interface NavInfo extends Target {
  key: MenuKey;
}

/**
 * Records the click under the Preference screen and then opens the shop through a link, so the
 * app's own navigation isn't involved.
 */
function openShop(): void {
  logClick(SCREENS.PREFERENCE, { component_name: 'shop_torvel_button', feature_code: 'cross_promote' });
  openLink(TORVEL_URL_CONSTANTS.TORVEL_SHOP);
}

/**
 * The `Record` type demands a target for every `MenuKey`, so a new value in `NavigationEnum`
 * doesn't compile until it is added here. Several keys may share a screen: `notifications` and
 * `notificationSettings` both open the notification settings.
 */
const targets: Record<MenuKey, Target> = {
  favorites: { icon: 'favoriteOff', screen: SCREENS.FAVORITES },
  basket: { icon: 'basket', screen: SCREENS.BASKET },
  appliances: { icon: 'cooker', screen: SCREENS.APPLIANCE_VIEW },
  help: { icon: 'livechat', screen: SCREENS.HELP },
  privacyPolicy: { screen: SCREENS.WEB_VIEW, webUrl: TORVEL_URL_CONSTANTS.PRIVACY },
  terms: { screen: SCREENS.WEB_VIEW, webUrl: TORVEL_URL_CONSTANTS.TOS },
  guidedCookingV2: { screen: SCREENS.GUIDED_COOKING_V2_RECIPE_LIST },
  featureToggle: { screen: SCREENS.FEATURE_TOGGLE },
  sentryTesting: { screen: SCREENS.SENTRY_TESTING },
  appRatingTesting: { screen: SCREENS.APP_RATING_TESTING },
  componentLibrary: { screen: SCREENS.COMPONENT_LIBRARY },
  clearCachedImages: { screen: SCREENS.CLEAR_CACHED_IMAGES },
  liveActivityPlayground: { screen: SCREENS.LIVE_ACTIVITY_PLAYGROUND },
  hapticsPlayground: { screen: SCREENS.HAPTICS_PLAYGROUND },
  cookingHistory: { icon: 'allRecipes', screen: SCREENS.COOKING_HISTORY },
  accountInfo: { icon: 'infoSquare', screen: SCREENS.ACCOUNT_INFORMATION },
  accountInformation: { screen: SCREENS.ACCOUNT_INFORMATION },
  notifications: { screen: SCREENS.NOTIFICATION_SETTINGS },
  notificationSettings: { screen: SCREENS.NOTIFICATION_SETTINGS },
  temperatureUnits: { screen: SCREENS.TEMPERATURE_UNIT_SETTING },
  appAppearance: { screen: SCREENS.APP_APPEARANCE },
  aboutApp: { screen: SCREENS.ABOUT_APP },
  shop: { customAction: openShop },
  probeRegulatoryCertification: { screen: SCREENS.PROBE_REGULATORY_CERTIFICATION },
  region: { screen: SCREENS.REGION_SETTING },
};

/**
 * `Object.fromEntries` loses the exact keys, hence the cast. It holds because `targets` has an
 * entry for each `MenuKey`. For example, `help` becomes `{ key: 'help', icon: 'livechat', screen:
 * SCREENS.HELP }`.
 */
export const navInfoMap = Object.fromEntries(
  Object.entries(targets).map(([key, target]) => [key, { key, ...target }]),
) as Record<MenuKey, NavInfo>;

/** Entries that are only shown in builds for developers. */
const developerSelection: readonly MenuKey[] = [
  NavigationEnum.GuidedCookingV2,
  NavigationEnum.FeatureToggle,
  NavigationEnum.SentryTesting,
  NavigationEnum.AppRatingTesting,
  NavigationEnum.ComponentLibrary,
  NavigationEnum.ClearCachedImages,
  NavigationEnum.LiveActivityPlayground,
  NavigationEnum.HapticsPlayground,
];

interface NavInfoOptions extends Pick<MoreMenuEntries, 'navSelection'> {
  hasRegisteredProbe: boolean;
}

/** Returns the rows of the settings list. */
export function buildNavInfo({ hasRegisteredProbe, navSelection }: NavInfoOptions): NavInfo[] {
  // Lets every key pass except that of the probe's certification, which needs a registered probe.
  const probeCheck = (key: MenuKey) =>
    hasRegisteredProbe || key !== NavigationEnum.ProbeRegulatoryCertification;
  // Filtering and mapping keep the order of `navSelection`, so that list decides the order of the
  // rows.
  const entries = navSelection.filter(probeCheck).map((key) => navInfoMap[key]);
  // Read on each call and not when the module loads, so a changed `config.ENV` takes effect with
  // the next call.
  if (config.ENV !== 'DEV') return entries;
  const developerEntries = developerSelection.map((key) => navInfoMap[key]);
  // Developer entries follow the regular ones and are dropped if their screen isn't registered as
  // a route. The entries of `navSelection` aren't checked in this way, so their screens have to
  // exist.
  return [...entries, ...developerEntries.filter(({ screen }) => screen && hasRoute(screen))];
}

type Appliances = Readonly<Record<string, { device?: { model_number?: string } }>>;

/**
 * Returns the icon for the card of the appliances. If there are several kinds, it shows the one that the user is most
 * likely to look for.
 */
export function getPreferenceApplianceIcon(appliances: Appliances): AnyIconName {
  // A device without details or a model number becomes an empty string, so that the comparison
  // below always gets a string.
  const models = Object.values(appliances).map(({ device }) => device?.model_number ?? '');
  // True as soon as one device has one of these models, however many others there are.
  const hasOneOf = (types: readonly string[]) => models.some((model) => types.includes(model));
  // The order of these checks is the priority: cooker, then mini oven, then thermometer. A user
  // with 'TV12-1B-HUB' and 'TV11' gets 'miniOven', because the ovens are checked before the
  // thermometers. With no devices or only unknown models, the last line falls back to 'cooker'.
  if (hasOneOf(smartCookerTypes)) return 'cooker';
  if (hasOneOf(smartToafTypes)) return 'miniOven';
  return hasOneOf(thermometerTypes) ? 'thermometer' : 'cooker';
}
