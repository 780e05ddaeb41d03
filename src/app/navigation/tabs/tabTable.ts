import type { ComponentType } from 'react';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { MoreMenu } from '@/profile/more/menu';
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
  /** A key of the tab bar's texts. */
  label: string;
  icon: TabIcon;
  /** The hints that point at the tab; they hold for the whole run. */
  tooltipIds?: readonly TooltipId[];
  /** Asked each time the tabs are drawn. Others make it a new page. */
  readonly initialParams?: Record<string, unknown>;
}

// biome-ignore lint/suspicious/noExplicitAny: each screen has params of its own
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

const menuWithoutRecipes: MoreMenu = {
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

/** What the app consists of in each region: its tabs in their order, and what the More tab offers. */
export const editions = {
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
} as const satisfies Record<string, { tabs: readonly ScreenName[]; menu: MoreMenu }>;

export type TabName = (typeof editions)[keyof typeof editions]['tabs'][number];

function getEdition(): { tabs: readonly TabName[]; menu: MoreMenu } {
  if (isBritish()) return editions.british;
  return hasRecipes() ? editions.whole : editions.canadianFrench;
}

/** What the bottom tabs look like. */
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

/** The tabs of the user's language and region. */
export const getShownTabs = () => getEdition().tabs;
