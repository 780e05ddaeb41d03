import type { ComponentType } from 'react';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { MoreMenuEntries } from '@/profile/more/menu';
import { type TooltipId, TooltipIdEnum } from '@/state/tooltip/actions';
import { hasRecipes, isBritish } from '../availability';
import { CookControlStack } from '../cookControl/CookControlStack';
import { HomeStack } from '../home/HomeStack';
import { lazyScreen } from '../lazyScreen';
import { NotificationCenter } from '../notificationCenter';
import { RecipesStack } from '../recipes/RecipesStack';
import { MoreTab } from './MoreTab';
import { createTabBarIcon, TabBarNotificationIcon, type TabIcon } from './TabBarIcon';

interface TabDetails {
  /** Translation key of the label. */
  label: string;
  icon: TabIcon;
  /** Hints that point at this tab. The list can't change until the app restarts. */
  tooltipIds?: readonly TooltipId[];
  /** Params of the tab's screen. Read at each render of the tabs. If they change, the tab opens a new page. */
  readonly initialParams?: Record<string, unknown>;
}

// biome-ignore lint/suspicious/noExplicitAny: each screen has its own params
export const tabScreens: Record<TabName, ComponentType<any>> = {
  [SCREENS.HOME]: HomeStack,
  [SCREENS.COOK_CONTROL]: CookControlStack,
  [SCREENS.RECIPES]: RecipesStack,
  [SCREENS.SEE_ALL_FAVORITE_CALCULATIONS_TAB]: lazyScreen(
    async () =>
      (await import('@/favorites/lists/SeeAllFavoriteCalculationsTab')).SeeAllFavoriteCalculationsTab,
  ),
  [SCREENS.COOK_CONTROL_FAVORITES]: lazyScreen(
    async () => (await import('@/favorites/lists/FavoriteCalculationsTab')).FavoriteCalculationsTab,
  ),
  [SCREENS.NOTIFICATION]: NotificationCenter,
  [SCREENS.MORE]: MoreTab,
};

const favoriteIcon = createTabBarIcon({ activeIcon: 'favoriteOn', inactiveIcon: 'favoriteOff' });
const bottomNavSelections = ['privacyPolicy', 'terms'] as const;

const menuWithoutRecipes: MoreMenuEntries = {
  labelCardData: ['appliances', 'cookingHistory', 'accountInfo', 'help'],
  navSelection: [
    'notificationSettings',
    'temperatureUnits',
    'appAppearance',
    'aboutApp',
    'region',
    'probeRegulatoryCertification',
  ],
  bottomNavSelections,
};

/** Variants of the app by region and language: the tabs in their order, and the items of the More tab. */
export const appEditions = {
  whole: {
    tabs: [SCREENS.HOME, SCREENS.COOK_CONTROL, SCREENS.RECIPES, SCREENS.MORE],
    menu: {
      labelCardData: ['favorites', 'basket', 'appliances', 'help'],
      navSelection: [
        'cookingHistory',
        'accountInformation',
        'notifications',
        'temperatureUnits',
        'appAppearance',
        'aboutApp',
        'region',
        'shop',
        'probeRegulatoryCertification',
      ],
      bottomNavSelections,
    },
  },
  canadianFrench: {
    tabs: [SCREENS.COOK_CONTROL, SCREENS.COOK_CONTROL_FAVORITES, SCREENS.NOTIFICATION, SCREENS.MORE],
    menu: menuWithoutRecipes,
  },
  british: {
    tabs: [
      SCREENS.COOK_CONTROL,
      SCREENS.SEE_ALL_FAVORITE_CALCULATIONS_TAB,
      SCREENS.NOTIFICATION,
      SCREENS.MORE,
    ],
    menu: menuWithoutRecipes,
  },
} as const satisfies Record<string, { tabs: readonly ScreenName[]; menu: MoreMenuEntries }>;

export type TabName = (typeof appEditions)[keyof typeof appEditions]['tabs'][number];

function getEdition(): { tabs: readonly TabName[]; menu: MoreMenuEntries } {
  if (isBritish()) return appEditions.british;
  return hasRecipes() ? appEditions.whole : appEditions.canadianFrench;
}

export const tabTable: Record<TabName, TabDetails> = {
  [SCREENS.HOME]: {
    label: 'home',
    icon: createTabBarIcon({ activeIcon: 'homeActive', inactiveIcon: 'homeInactive' }),
  },
  [SCREENS.COOK_CONTROL]: {
    label: 'cookControl',
    icon: createTabBarIcon({ activeIcon: 'cookControlActive', inactiveIcon: 'cookControlInactive' }),
    tooltipIds: hasRecipes() ? [TooltipIdEnum.AddingNewAppliance, TooltipIdEnum.SmartBar] : undefined,
  },
  [SCREENS.RECIPES]: {
    label: 'recipes',
    icon: createTabBarIcon({ activeIcon: 'recipesActive', inactiveIcon: 'recipesInactive' }),
  },
  [SCREENS.SEE_ALL_FAVORITE_CALCULATIONS_TAB]: {
    label: 'favorites',
    icon: favoriteIcon,
    initialParams: { deviceCategoryKey: SMART_THERMOMETER_CATEGORY },
  },
  [SCREENS.COOK_CONTROL_FAVORITES]: {
    label: 'favorites',
    icon: favoriteIcon,
  },
  [SCREENS.NOTIFICATION]: {
    label: 'notifications',
    icon: TabBarNotificationIcon,
    initialParams: { disableBackButton: true },
  },
  [SCREENS.MORE]: {
    label: 'more',
    icon: createTabBarIcon({ activeIcon: 'moreActive', inactiveIcon: 'moreInactive' }),
    tooltipIds: isBritish() ? undefined : [TooltipIdEnum.Favorites],
    get initialParams() {
      return { ...getEdition().menu };
    },
  },
};

/** Returns the tabs for the user's language and region. */
export const getShownTabs = () => getEdition().tabs;
