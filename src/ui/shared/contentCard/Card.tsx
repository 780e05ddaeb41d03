import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { getWordGrowth } from '@/ui/design/controls/titleGrowth';
import { useLines } from '@/ui/design/controls/useLines';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { getWrapperWidth } from '@/ui/design/skeleton/measures';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';
import { ProfileAvatar } from '@/ui/shared/people/ProfileAvatar';
import { BlogCard } from './BlogCard';
import type { CardProps } from './CardProps';
import { CoverCard } from './CoverCard';
import {
  ProfileWrapper,
  StyledContentWrapper,
  StyledFooter,
  StyledGradient,
  StyledHeader,
  StyledImage,
  StyledImageWrapper,
  StyledTitle,
  StyledWrapper,
} from './cardParts';

/** The older tile for recipes and other content. */
export const Card = memo(function Card(props: CardProps) {
  if (props.variant === 'cover') return <CoverCard {...props} />;
  if (props.variant === 'blog') return <BlogCard {...props} />;
  return <RegularCard {...props} />;
});

function RegularCard({
  size = 'medium',
  image,
  title,
  capitalizeTitle = true,
  subtitle,
  textColor,
  themeOverride,
  header,
  footer,
  children,
  profile,
  isChosen,
  activeOpacity,
  onPress,
}: CardProps) {
  const { colorsOverride } = useDeprecatedTheme();
  const lines = useLines();
  const { spacing, typography } = useTheme();
  const { fontSize } = typography.subheadline.medium;
  const titleRoom = getWrapperWidth(size) - 2 * spacing.s;
  const box = { onPress, hasControls: Boolean(profile || header || footer) };
  return (
    <StyledWrapper
      {...box}
      size={size}
      activeOpacity={activeOpacity}
      backgroundColor={colorsOverride('bgContent', themeOverride)}
    >
      <StyledImageWrapper>
        <StyledImage source={image} />
        {header ? (
          <StyledGradient width={getWrapperWidth(size)} style={top}>
            <StyledHeader variant="regular">{header}</StyledHeader>
          </StyledGradient>
        ) : null}
        {profile && (
          <ProfileWrapper>
            <ProfileAvatar profile={profile} showUsername={false} />
          </ProfileWrapper>
        )}
      </StyledImageWrapper>
      <StyledContentWrapper>
        {children || (
          <BoxCaption box={box} {...(isChosen !== undefined && { role: 'radio', 'aria-checked': isChosen })}>
            <Typography
              variant="overline"
              color={textColor ?? 'lowEmphasis'}
              themeOverride={themeOverride}
              numberOfLines={lines(1)}
            >
              {subtitle}
            </Typography>
            <StyledTitle
              color={textColor ?? 'text'}
              themeOverride={themeOverride}
              numberOfLines={lines(2)}
              // Two of these tiles stand side by side on a small phone.
              maxFontSizeMultiplier={Math.min(getWordGrowth(title ?? '', fontSize, titleRoom), MAX_GROWTH)}
              capitalizeTitle={capitalizeTitle}
            >
              {title}
            </StyledTitle>
          </BoxCaption>
        )}
      </StyledContentWrapper>
      {footer && !children ? <StyledFooter variant="regular">{footer}</StyledFooter> : null}
    </StyledWrapper>
  );
}

const { top } = StyleSheet.create({ top: { position: 'absolute', top: 0, left: 0, right: 0 } });
