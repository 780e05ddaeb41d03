import { memo } from 'react';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';

interface Props {
  onMorePress?: () => void;
  /** The recipe's name. */
  subject?: string;
}

/** Leads to what else can be done with a recipe. */
export const MoreButton = memo(function MoreButton({ onMorePress, subject }: Props) {
  return (
    <DeprecatedIconButton
      iconName="more"
      size={16}
      color="bgContent"
      accessibilityLabel={['More', subject].filter(Boolean).join(': ')}
      onPress={onMorePress}
    />
  );
});
