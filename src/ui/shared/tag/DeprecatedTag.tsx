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
  children?: string;
  variant?: TagLook['variant'];
  color?: ColorName | '';
  capitalize?: boolean;
  /** Icon after the text. */
  icon?: AnyIconName;
  /** Adds a point to the right end of a filled tag. */
  pointer?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  /** Whether the tag is selected. Needed only for tags that are options of a choice. */
  isChosen?: boolean;
  /** Whether only one tag of the choice can be selected. */
  isSingleChoice?: boolean;
  /** Accessibility name. Needed if a press does more than the tag's text says. Must start with that text. */
  accessibilityLabel?: string;
  testID?: string;
}

/** Older chip. Use `Tag` in new views. */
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
  isSingleChoice = false,
  accessibilityLabel,
  testID,
}: DeprecatedTagProps) {
  const look = { variant, color: color || 'lowEmphasis' };
  return (
    <StyledTag
      {...look}
      {...(isChosen !== undefined && {
        role: isSingleChoice ? 'radio' : 'checkbox',
        'aria-checked': isChosen,
      })}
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
