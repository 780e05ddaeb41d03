import { memo } from 'react';
import {
  DeprecatedIconButton,
  type DeprecatedIconButtonProps,
} from '@/ui/design/legacy/DeprecatedIconButton';
import { useBubble } from './useBubble';

interface Props extends Pick<DeprecatedIconButtonProps, 'size'> {
  onMorePress?: () => void;
  /** The recipe's name. */
  subject?: string;
  isOnPicture?: boolean;
}

/** Leads to what else can be done with a recipe. */
export const MoreButton = memo(function MoreButton({
  onMorePress,
  subject,
  size = 16,
  isOnPicture = true,
}: Props) {
  const bubble = useBubble();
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
