/*
 * Supplies the views of a card with a picture on the left and texts on the right. Wrapper and
 * ImageWrapper both ask getMeasures for their sizes, so they must be given the same size to fit
 * together. Colours and most distances come from the theme hook, which the parts call themselves.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { StyledImage as Picture, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { CARD_RADIUS, getContentCardFrame } from './cardParts';
import type { CardSize } from './coverSizes';

interface PartProps {
  children?: ReactNode;
}

/**
 * A small card is 284 wide, 284 / 1.775 = 160 high, and its picture is 160 * 0.625 = 100 wide.
 * Every other size shares one set of measures: 343 wide, about 160 high, with a picture of about
 * 120.
 */
function getMeasures(size: CardSize) {
  const isSmall = size === 'small';
  const width = isSmall ? 284 : 343;
  const height = width / (isSmall ? 1.775 : 2.15);
  return { width, height, pictureWidth: height * (isSmall ? 0.625 : 0.755) };
}

/**
 * The height is only a minimum, and maxWidth lets the card shrink in a narrow parent. The style
 * comes after the rest, so one passed by the caller has no effect.
 */
export function Wrapper({ size, ...rest }: PressableBoxProps & { size: CardSize }) {
  const { width, height } = getMeasures(size);
  const frame = getContentCardFrame(useDeprecatedTheme());
  return (
    <PressableBox
      {...rest}
      style={{ ...frame, width, maxWidth: '100%', minHeight: height, flexDirection: 'row' }}
    />
  );
}

export const ImageWrapper = ({ size, children }: PartProps & { size: CardSize }) => (
  <View
    style={{
      width: getMeasures(size).pictureWidth,
      overflow: 'hidden',
      borderTopLeftRadius: CARD_RADIUS,
      borderBottomLeftRadius: CARD_RADIUS,
    }}
  >
    {children}
  </View>
);

/**
 * Fills ImageWrapper, which sets only a width. The row stretches that wrapper to its own height,
 * so the picture grows along with long texts.
 */
export const StyledImage = ({ source }: Pick<StyledImageProps, 'source'>) => (
  <Picture source={source} style={StyleSheet.absoluteFill} />
);

export function ContentWrapper({ children }: PartProps) {
  const { spacing } = useDeprecatedTheme();
  return (
    <View
      style={{ flex: 1, justifyContent: 'space-between', marginVertical: 12, marginHorizontal: spacing.sm }}
    >
      {children}
    </View>
  );
}

/**
 * Callers can replace the variant and colour, but not the style, which follows the spread.
 */
export function StyledSubtitle(props: TypographyProps) {
  const { xs } = useDeprecatedTheme().spacing;
  const style = { marginBottom: xs, textTransform: 'uppercase' } as const;
  return <Typography variant="overline" color="lowEmphasis" {...props} style={style} />;
}

export function StyledTitle(props: TypographyProps) {
  const { s } = useDeprecatedTheme().spacing;
  return <Typography variant="body2" color="text" {...props} style={{ marginBottom: s }} />;
}

export const FooterWrapper = ({ children }: PartProps) => (
  <View style={{ flexDirection: 'row' }}>{children}</View>
);
