import { memo } from 'react';
import { type LayoutName, type LayoutProps, layouts } from './layouts';
import { SkeletonCanvas } from './SkeletonCanvas';

export const LoaderVariantEnum = {
  Header1: 'header1',
  Header2: 'header2',
  XLargeCard: 'xLargeCard',
  MediumCardRow: 'mediumCardRow',
  SmallCardRow: 'smallCardRow',
  VideoCardRow: 'videoCardRow',
  IconCardRow: 'iconCardRow',
  MenuItem: 'menuItem',
  Text: 'text',
  Content: 'content',
  TagsRow: 'tagsRow',
  FeaturedVideoCard: 'featuredVideoCard',
  CardCarousel: 'cardCarousel',
  CalculationCardRow: 'calculationCardRow',
  LargeBannerCard: 'largeBannerCard',
  ChefTipCard: 'chefTipCard',
  Greeting: 'greeting',
  IconRow: 'iconRow',
  ActionRow: 'actionRow',
  PreferenceProfile: 'preferenceProfile',
  ProfilePage: 'profilePage',
  StoryCards: 'storyCards',
  CommentCard: 'commentCard',
} as const satisfies Record<string, LayoutName>;
/** @public */
export const VariantEnum = LoaderVariantEnum;

interface LoaderProps extends Omit<LayoutProps, 'isLight'> {
  /** Layout of the placeholder. An unknown name shows a plain card. */
  variant?: LayoutName | (string & {});
}

/**
 * A placeholder with the shape of the content that is loading. Put all placeholders of a page into one
 * `SkeletonLoader`.
 */
export const Loader = memo(function Loader({ variant = '', ...props }: LoaderProps) {
  const layout = Object.hasOwn(layouts, variant) ? layouts[variant as LayoutName] : layouts.content;
  return layout(props).map((canvas, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the canvases of a layout are never reordered
    <SkeletonCanvas key={index} {...canvas} />
  ));
});
