import { memo } from 'react';
import {
  DeprecatedIconButton,
  type DeprecatedIconButtonProps,
} from '@/ui/design/legacy/DeprecatedIconButton';
import { usePictureControlStyle } from './usePictureControlStyle';

interface Props extends Pick<DeprecatedIconButtonProps, 'size'> {
  onMorePress?: () => void;
  /** Name of the recipe, for screen readers. */
  subject?: string;
  isOnPicture?: boolean;
}

/** Opens further actions for a recipe. */
export const MoreButton = memo(function MoreButton({
  onMorePress,
  subject,
  size = 16,
  isOnPicture = true,
}: Props) {
  const bubble = usePictureControlStyle();
  return (
    <DeprecatedIconButton
      iconName="more"
      size={size}
      color="text"
      accessibilityLabel={['More', subject].filter(Boolean).join(': ')}
      onPress={onMorePress}
      style={isOnPicture && bubble}
    />
  );
});
