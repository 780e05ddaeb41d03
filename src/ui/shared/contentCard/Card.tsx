/*
 * Draws a card in one of three layouts. Card itself only picks the component and hands on its
 * props. RegularCard stacks a picture, which may carry a header band and the author, on top of
 * either the children or two texts, with an optional footer at the end. Its measures come from
 * useStyles, while the room for the title is worked out in the component from the same width and
 * margin, so the two have to change together.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { getWrapperHeight, getWrapperWidth } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { ProfileAvatar } from '@/ui/shared/people/ProfileAvatar';
import { BlogCard } from './BlogCard';
import type { CardProps } from './CardProps';
import { CoverCard } from './CoverCard';
import { getContentCardFrame, getHeaderGradient, pictureArea } from './cardParts';

/** Older card for recipes and other content. Has three variants. */
export const Card = memo(function Card(props: CardProps) {
  // The props go on unchanged, so a missing size stays undefined and each layout applies its own
  // default.
  if (props.variant === 'cover') return <CoverCard {...props} />;
  if (props.variant === 'blog') return <BlogCard {...props} />;
  // Also reached if variant is undefined.
  return <RegularCard {...props} />;
});

/**
 * isChosen has three states here: true and false both give the caption the role of a radio button,
 * and only undefined leaves the role out.
 */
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
  const styles = useStyles({ size, themeOverride, capitalizeTitle });
  const lines = useLineLimit();
  const theme = useTheme();
  const { spacing, typography } = theme;
  const { fontSize } = typography.subheadline.medium;
  // Width between the left and right margins of styles.content. A card of 160 with a margin of 8
  // leaves 160 - 2 * 8 = 144. The limit on the title's text scale is based on it.
  const titleRoom = getWrapperWidth(size, theme) - 2 * spacing.s;
  const box = { onPress, hasControls: Boolean(profile || header || footer) };
  return (
    <PressableBox {...box} activeOpacity={activeOpacity} style={styles.frame}>
      <View style={styles.pictureArea}>
        <StyledImage source={image} style={styles.picture} />
        {header ? (
          <View style={styles.band}>
            <View style={styles.header}>{header}</View>
          </View>
        ) : null}
        {profile && (
          <View style={styles.profile}>
            <ProfileAvatar profile={profile} showUsername={false} />
          </View>
        )}
      </View>
      <View style={styles.content}>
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
            <Typography
              variant="body2"
              color={textColor ?? 'text'}
              themeOverride={themeOverride}
              numberOfLines={lines(2)}
              // Limit the text size: two of these cards are side by side on a small phone.
              maxFontSizeMultiplier={Math.min(
                getMaxWordScale(title ?? '', fontSize, titleRoom),
                MAX_TEXT_SCALE,
              )}
              style={styles.title}
            >
              {title}
            </Typography>
          </BoxCaption>
        )}
      </View>
      {footer && !children ? <View style={styles.footer}>{footer}</View> : null}
    </PressableBox>
  );
}

type Look = Required<Pick<CardProps, 'size' | 'capitalizeTitle'>> & Pick<CardProps, 'themeOverride'>;

/**
 * The band and the profile are positioned absolutely, so they lie on the picture without making
 * its area taller. The band is at least width / 2.67 high, which is 100 for a card of 267. In
 * frame, backgroundColor has to follow the spread: the shared frame sets one too, and the later
 * key wins.
 */
const useStyles = makeStyles((theme, { size, themeOverride, capitalizeTitle }: Look) => {
  const { spacing } = theme;
  const width = getWrapperWidth(size, theme);
  // Without "as const", the values would be plain strings, which don't fit the style types of
  // header and footer.
  const spread = { flexDirection: 'row', justifyContent: 'space-between' } as const;
  return {
    frame: {
      ...getContentCardFrame(theme),
      width,
      minHeight: getWrapperHeight(size, theme),
      backgroundColor: theme.colorsOverride('bgContent', themeOverride),
    },
    pictureArea,
    picture: { width: '100%', aspectRatio: 1.77 },
    band: { ...getHeaderGradient(theme, width / 2.67), position: 'absolute', top: 0, left: 0, right: 0 },
    header: { ...spread, margin: spacing.s },
    profile: { position: 'absolute', left: spacing.s, bottom: spacing.s },
    content: { flexGrow: 1, margin: spacing.s },
    title: { marginTop: spacing.xs, textTransform: capitalizeTitle ? 'capitalize' : 'none' },
    footer: { ...spread, alignItems: 'center', margin: spacing.s },
  };
});
