import { memo } from 'react';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import type { ColorName } from '@/ui/design/tokens/colors';
import {
  StyledIcon,
  StyledIconWrapper,
  StyledPointer,
  StyledTag,
  StyledTypography,
  type TagLook,
} from './tagParts';

export interface DeprecatedTagProps {
  /** The text. */
  children?: string;
  variant?: TagLook['variant'];
  color?: ColorName | '';
  capitalize?: boolean;
  /** Stands after the text. */
  icon?: AnyIconName;
  /** Makes a filled tag point to the right. */
  pointer?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  /** Of a tag that is one of several to choose from. */
  isChosen?: boolean;
  /** Choosing it takes the choice from the others. */
  isOnlyOne?: boolean;
  /** For a press that does more than the text says. It begins with the text. */
  accessibilityLabel?: string;
  testID?: string;
}

/** The older chip. New views take `Tag`. */
export const DeprecatedTag = memo(function DeprecatedTag({
  children,
  variant = 'contained',
  color = 'primary',
  capitalize = true,
  icon,
  pointer = false,
  onPress,
  disabled = false,
  isChosen,
  isOnlyOne = false,
  accessibilityLabel,
  testID,
}: DeprecatedTagProps) {
  const look = { variant, color: color || 'lowEmphasis' };
  return (
    <StyledTag
      {...look}
      {...(isChosen !== undefined && { role: isOnlyOne ? 'radio' : 'checkbox', 'aria-checked': isChosen })}
      pointer={pointer}
      disabled={disabled}
      onPress={onPress}
      accessibilityLabel={accessibilityLabel}
      testID={testID}
    >
      <StyledTypography {...look} capitalize={capitalize}>
        {children}
      </StyledTypography>
      {icon ? (
        <StyledIconWrapper>
          <StyledIcon {...look} name={icon} size={16} />
        </StyledIconWrapper>
      ) : null}
      {pointer && variant === 'contained' ? <StyledPointer {...look} /> : null}
    </StyledTag>
  );
});
