/*
 * Supplies the building blocks of regular and cover cards: frames, picture areas, bands, rows and
 * texts. Both sized frames go through CardFrame, and CoverImageWrapper goes through
 * StyledImageWrapper, so a change to either base reaches both kinds of card. The parts share no
 * state. Those that need colours or spacing call the theme hook themselves, so they work only
 * where hooks may run, during rendering. Many set their style after the caller's props, which
 * makes that style fixed.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { StyledImage as Picture, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { getWrapperHeight, getWrapperWidth } from '@/ui/design/skeleton/measures';
import { border } from '@/ui/design/theme/commonStyles';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { type CardSize, getCoverAspectRatio, getCoverWidth } from './coverSizes';

/**
 * Used by the frame and by the picture area, whose corners would otherwise stick out of the frame
 * or leave gaps.
 */
export const RADIUS = 16;

export interface FrameProps extends PressableBoxProps {
  size: CardSize;
}

/** The frame of every content card. Heights are least heights, so that the card grows with the user's text size. */
export function CardFrame({ style, ...rest }: PressableBoxProps) {
  // The caller's style comes second in the array below, so its values win over those of the frame.
  const { colors } = useDeprecatedTheme();
  const frame: ViewStyle = {
    borderRadius: RADIUS,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  };
  return <PressableBox {...rest} style={[frame, style]} />;
}

/**
 * Relies on the order in CardFrame: the backgroundColor given here replaces the theme's bgContent.
 */
export function StyledWrapper({ size, backgroundColor, ...rest }: FrameProps & { backgroundColor: string }) {
  const measures = { width: getWrapperWidth(size), minHeight: getWrapperHeight(size) };
  return <CardFrame {...rest} style={[measures, { backgroundColor }]} />;
}

/**
 * The least height follows from the width: at a ratio of 1.78, a card of 356 is at least 200 high.
 */
export function StyledCoverWrapper({ size, ...rest }: FrameProps) {
  const width = getCoverWidth({ size });
  return <CardFrame {...rest} style={{ width, minHeight: width / getCoverAspectRatio({ size }) }} />;
}

interface PartProps {
  children?: ReactNode;
}

interface ImageWrapperProps extends PartProps {
  hasBottomRadius?: boolean;
  style?: ViewStyle;
}

/**
 * Clips the picture to the round corners. The bottom ones are square by default, for cards whose
 * content continues below the picture.
 */
export function StyledImageWrapper({ hasBottomRadius = false, style, children }: ImageWrapperProps) {
  const bottomRadius = hasBottomRadius ? RADIUS : 0;
  const area: ViewStyle = {
    overflow: 'hidden',
    borderTopLeftRadius: RADIUS,
    borderTopRightRadius: RADIUS,
    borderBottomLeftRadius: bottomRadius,
    borderBottomRightRadius: bottomRadius,
    backgroundColor: 'white',
  };
  return <View style={[area, style]}>{children}</View>;
}

/**
 * Grows to fill the frame and pushes its first and last child to the top and bottom. Without a
 * minHeight, only the free space and the children decide its height. A style from the caller is
 * replaced, but hasBottomRadius is passed on.
 */
export const CoverImageWrapper = ({ minHeight, ...rest }: ImageWrapperProps & { minHeight?: number }) => (
  <StyledImageWrapper {...rest} style={{ flexGrow: 1, minHeight, justifyContent: 'space-between' }} />
);

/**
 * Gets its height from its width, so it takes up room in the layout: 354 wide means 200 high.
 */
export const StyledImage = ({ source }: Pick<StyledImageProps, 'source'>) => (
  <Picture source={source} style={{ width: '100%', aspectRatio: 1.77 }} />
);

/**
 * Takes no room in the layout, so what follows it in the same parent is drawn on top of it.
 */
export const StyledCoverImage = ({ source }: Pick<StyledImageProps, 'source'>) => (
  <Picture source={source} style={StyleSheet.absoluteFill} />
);

interface GradientProps extends PartProps {
  /** Of the card. */
  width: number;
  /**
   * Makes the band lower, because children leave less height for the picture.
   */
  hasChildren?: boolean;
  style?: ViewStyle;
}

/** The band on which what lies over the top of a picture is readable. */
export function StyledGradient({ width, hasChildren = false, style, children }: GradientProps) {
  const { neutral } = useDeprecatedTheme().colors;
  // The colour must have six hex digits, since two digits for opacity are appended: 66 is 102 of
  // 255, or 40 %, and 00 is fully transparent. A card of 267 gets a band of at least 100, and with
  // children about 75.
  const band: ViewStyle = {
    minHeight: width / (hasChildren ? 3.57 : 2.67),
    backgroundImage: `linear-gradient(to bottom, ${neutral}66, ${neutral}00)`,
  };
  return <View style={[band, style]}>{children}</View>;
}

export function TitleWrapper({ children }: PartProps) {
  return <View style={{ margin: useDeprecatedTheme().spacing.sm }}>{children}</View>;
}

interface RowProps extends PartProps {
  variant: 'regular' | 'cover';
}

/**
 * The margin depends on the variant as in StyledFooter, so that both rows of a card line up.
 */
export function StyledHeader({ variant, children }: RowProps) {
  const { spacing } = useDeprecatedTheme();
  const margin = variant === 'regular' ? spacing.s : spacing.sm;
  return <View style={{ margin, flexDirection: 'row', justifyContent: 'space-between' }}>{children}</View>;
}

/**
 * Lies over the card without moving its content. With box-none, the view itself takes no touches,
 * only its children do, so a press beside a button reaches what is below. The zIndex keeps it
 * above StyledOverlayWrapper, which has 1.
 */
export function StyledCoveredHeader({ children }: PartProps) {
  const { s } = useDeprecatedTheme().spacing;
  return (
    <View
      pointerEvents="box-none"
      style={{ position: 'absolute', top: s, left: s, right: s, zIndex: 100, alignItems: 'flex-end' }}
    >
      {children}
    </View>
  );
}

export function StyledContentWrapper({ children }: PartProps) {
  return <View style={{ flexGrow: 1, margin: useDeprecatedTheme().spacing.s }}>{children}</View>;
}

const getTransform = (capitalizeTitle: boolean) => (capitalizeTitle ? 'capitalize' : 'none');

interface TitleProps extends TypographyProps {
  capitalizeTitle: boolean;
}

/**
 * Sets no colour of its own, unlike the cover texts. Callers pass one in the props.
 */
export function StyledTitle({ capitalizeTitle, ...rest }: TitleProps) {
  const marginTop = useDeprecatedTheme().spacing.xs;
  return (
    <Typography
      variant="body2"
      {...rest}
      style={{ marginTop, textTransform: getTransform(capitalizeTitle) }}
    />
  );
}

/**
 * The colour is only a default, as the props follow it. The text transform can't be changed except
 * through capitalizeTitle.
 */
export const StyledCoverTitle = ({ capitalizeTitle, ...rest }: TitleProps) => (
  <Typography
    variant="h4"
    color="bgMain"
    {...rest}
    style={{ textTransform: getTransform(capitalizeTitle) }}
  />
);

export const StyledCoverSubtitle = (props: TypographyProps) => (
  <Typography variant="overline" color="bgContent" {...props} style={{ textTransform: 'uppercase' }} />
);

export const StyledChildrenWrapper = ({ children }: PartProps) => (
  <View style={{ margin: 12 }}>{children}</View>
);

export function StyledFooter({ variant, children }: RowProps) {
  const { spacing } = useDeprecatedTheme();
  const margin = variant === 'cover' ? spacing.sm : spacing.s;
  return (
    <View style={{ margin, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
      {children}
    </View>
  );
}

/**
 * Covers its parent but lets touches through wherever its children leave space.
 */
export const StyledOverlayWrapper = ({ children }: PartProps) => (
  <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, { zIndex: 1 }]}>
    {children}
  </View>
);

/**
 * Pins the author to the bottom left corner of the parent, so it belongs inside the picture area.
 */
export function ProfileWrapper({ children }: PartProps) {
  const { s } = useDeprecatedTheme().spacing;
  return <View style={{ position: 'absolute', left: s, bottom: s }}>{children}</View>;
}
