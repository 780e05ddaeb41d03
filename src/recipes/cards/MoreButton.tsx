import { memo } from 'react';
import {
  DeprecatedIconButton,
  type DeprecatedIconButtonProps,
} from '@/ui/design/legacy/DeprecatedIconButton';

interface Props extends Pick<DeprecatedIconButtonProps, 'size' | 'color'> {
  onMorePress?: () => void;
  /** The recipe's name. */
  subject?: string;
}

/** Leads to what else can be done with a recipe. */
export const MoreButton = memo(function MoreButton({
  onMorePress,
  subject,
  size = 16,
  color = 'bgContent',
}: Props) {
  return (
    <DeprecatedIconButton
      iconName="more"
      size={size}
      color={color}
      accessibilityLabel={['More', subject].filter(Boolean).join(': ')}
      onPress={onMorePress}
    />
  );
});
