import { navigate } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { type HelpIndex, Indices } from '@/state/help/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/** Topics of the help. Each value is also the translation key of the topic's title. */
export const TopicEnum = {
  VIDEO_GUIDES: 'videoGuides',
  USER_GUIDE: 'userGuide',
  TROUBLESHOOTING: 'troubleshooting',
  FAQ: 'faq',
} as const;
export type TopicKey = (typeof TopicEnum)[keyof typeof TopicEnum];

/**
 * What the user must choose before the page of a topic opens: an appliance category, a category or "General", or a
 * model with a guide.
 */
export const CategorySource = {
  deviceCategory: 0,
  deviceCategoryWithGeneral: 1,
  userGuideDeviceModel: 2,
} as const;

export interface CategorySelectionParams {
  /** Screen that opens after the choice. */
  forwardRoute?: ScreenName;
  selectCategorySource?: (typeof CategorySource)[keyof typeof CategorySource];
  /** Kinds of help texts that the search on the selection page covers. */
  searchIndices?: readonly HelpIndex[];
}

interface Topic {
  icon: AnyIconName;
  key: TopicKey;
  navigateTo: ScreenName;
  params?: CategorySelectionParams;
}

export const troubleshootNavData: Topic = {
  icon: 'caution',
  key: TopicEnum.TROUBLESHOOTING,
  navigateTo: SCREENS.HELP_SELECT_CATEGORY,
  params: {
    forwardRoute: SCREENS.TROUBLESHOOTING,
    selectCategorySource: CategorySource.deviceCategory,
    searchIndices: [Indices.Troubleshooting],
  },
};

export const faqNavData: Topic = {
  icon: 'livechat',
  key: TopicEnum.FAQ,
  navigateTo: SCREENS.HELP_SELECT_CATEGORY,
  params: {
    forwardRoute: SCREENS.FAQ,
    selectCategorySource: CategorySource.deviceCategoryWithGeneral,
    searchIndices: [Indices.Faq],
  },
};

export const topicData: readonly Topic[] = [
  { icon: 'playCircle', key: TopicEnum.VIDEO_GUIDES, navigateTo: SCREENS.ABOUT_VIDEOS },
  {
    icon: 'userGuide',
    key: TopicEnum.USER_GUIDE,
    navigateTo: SCREENS.HELP_SELECT_CATEGORY,
    params: {
      forwardRoute: SCREENS.USER_GUIDE,
      selectCategorySource: CategorySource.userGuideDeviceModel,
    },
  },
  troubleshootNavData,
  faqNavData,
];

export function navigateToHelpTopic({ navigationData }: { navigationData: Topic }): void {
  const { navigateTo, key, params } = navigationData;
  if (navigateTo === SCREENS.ABOUT_VIDEOS) navigate(navigateTo);
  else navigate(navigateTo, { ...params, key, analytics: {} });
}

export const navigateToTroubleshooting = () => navigateToHelpTopic({ navigationData: troubleshootNavData });
export const navigateToFaq = () => navigateToHelpTopic({ navigationData: faqNavData });
