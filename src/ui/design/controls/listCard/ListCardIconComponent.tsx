import { memo } from 'react';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';

export const LIST_CARD_ICON_SIZE = 32;

export interface ListCardIconProps {
  icon?: IconProps;
  /** Picture that is shown if there is no icon. */
  image?: PictureSource;
  imageShouldAnimate?: boolean;
}

export const ListCardIconComponent = memo(function ListCardIconComponent({
  icon,
  image,
  imageShouldAnimate = true,
}: ListCardIconProps) {
  if (icon) return <Icon size={LIST_CARD_ICON_SIZE} {...icon} />;
  if (!image) return null;
  return (
    <AnimatedImage
      source={image}
      resizeMode="contain"
      hasBrightness={true}
      shouldShowAnimation={imageShouldAnimate}
      style={{ width: LIST_CARD_ICON_SIZE, height: LIST_CARD_ICON_SIZE }}
    />
  );
});
