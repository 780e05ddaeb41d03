/*
 * Draws a card whose picture lies behind a caption band and, if there are no children, a footer.
 * Children get their own area below the picture instead. The component reduces its content to the
 * flags hasChildren and hasCaption, from which useStyles derives the band, the corners and the
 * heights. The overlay and the header come last and are positioned against the whole card, not
 * just the picture.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ThemeTypes } from '@/ui/design/tokens/names';
import type { CardProps } from './CardProps';
import {
  CARD_RADIUS,
  getContentCardFrame,
  getDarkGradient,
  getHeaderGradient,
  pictureArea,
  textOnPictureStyle,
} from './cardParts';
import { getCoverAspectRatio, getCoverWidth } from './coverSizes';

/** A content card with a picture as its background. */
export const CoverCard = memo(function CoverCard({
  size = 'xLarge',
  image,
  title,
  capitalizeTitle = true,
  subtitle,
  header,
  footer,
  children,
  pictureRatio,
  overlay,
  activeOpacity,
  onPress,
}: CardProps) {
  const lines = useLineLimit();
  // Children change more than the area below the picture: the title is limited to one line instead
  // of two, the band gets lower and the picture loses its round bottom corners.
  const hasChildren = Boolean(children);
  // One of the two texts is enough. Without both, the band stays but is empty, and has the lighter
  // gradient meant for a header.
  const hasCaption = Boolean(title || subtitle);
  const styles = useStyles({ size, pictureRatio, hasChildren, hasCaption, capitalizeTitle });
  // Everything that callers can pass as nodes counts here, because each may hold controls of its
  // own.
  const box = { onPress, hasControls: Boolean(header || footer || overlay || children) };
  return (
    <PressableBox {...box} activeOpacity={activeOpacity} style={styles.frame}>
      <View style={styles.pictureArea}>
        <StyledImage source={image} style={StyleSheet.absoluteFill} />
        <View style={styles.band}>
          {hasCaption && (
            <View style={styles.caption}>
              <BoxCaption box={box}>
                <Typography
                  variant="overline"
                  color="text"
                  themeOverride={ThemeTypes.DARK}
                  numberOfLines={lines(1)}
                  style={styles.subtitle}
                >
                  {subtitle}
                </Typography>
                <Typography
                  variant="h4"
                  color="text"
                  themeOverride={ThemeTypes.DARK}
                  numberOfLines={lines(hasChildren ? 1 : 2)}
                  style={styles.title}
                >
                  {title}
                </Typography>
              </BoxCaption>
            </View>
          )}
        </View>
        {footer && !hasChildren ? <View style={styles.footer}>{footer}</View> : null}
      </View>
      {hasChildren && <View style={styles.children}>{children}</View>}
      {overlay ? (
        <View pointerEvents="box-none" style={styles.overlay}>
          {overlay}
        </View>
      ) : null}
      {header ? (
        <View pointerEvents="box-none" style={styles.header}>
          {header}
        </View>
      ) : null}
    </PressableBox>
  );
});

/**
 * What the styles depend on besides the theme. pictureRatio stays optional, since its absence has
 * a meaning of its own.
 */
interface Look
  extends Required<Pick<CardProps, 'size' | 'capitalizeTitle'>>,
    Pick<CardProps, 'pictureRatio'> {
  hasChildren: boolean;
  hasCaption: boolean;
}

const useStyles = makeStyles(
  (theme, { size, pictureRatio, hasChildren, hasCaption, capitalizeTitle }: Look) => {
    const { s, sm } = theme.spacing;
    const width = getCoverWidth({ size, theme });
    // A card of 343 gets a band of about 128, or about 96 if children take up part of the card.
    const bandHeight = width / (hasChildren ? 3.57 : 2.67);
    // With children, the picture ends in the middle of the card, where round corners would leave
    // gaps above the content.
    const bottomRadius = hasChildren ? 0 : CARD_RADIUS;
    // The picture itself is absolute and adds no height, so its area gets its height from
    // flexGrow, minHeight and the texts. With a pictureRatio of 2, a card of 356 has an area of at
    // least 178; without one, minHeight is undefined and the area just fills the frame. The
    // header's zIndex of 100 keeps it above the overlay's 1, so its buttons stay within reach even
    // if an overlay covers the card.
    return {
      frame: {
        ...getContentCardFrame(theme),
        width,
        minHeight: width / getCoverAspectRatio({ size, theme }),
      },
      pictureArea: {
        ...pictureArea,
        borderBottomLeftRadius: bottomRadius,
        borderBottomRightRadius: bottomRadius,
        flexGrow: 1,
        minHeight: pictureRatio && width / pictureRatio,
        justifyContent: 'space-between',
      },
      band: hasCaption ? getDarkGradient(bandHeight) : getHeaderGradient(theme, bandHeight),
      caption: { margin: sm },
      subtitle: { ...textOnPictureStyle, textTransform: 'uppercase' },
      title: { ...textOnPictureStyle, textTransform: capitalizeTitle ? 'capitalize' : 'none' },
      footer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', margin: sm },
      children: { margin: 12 },
      overlay: { ...StyleSheet.absoluteFill, zIndex: 1 },
      header: { position: 'absolute', top: s, left: s, right: s, zIndex: 100, alignItems: 'flex-end' },
    };
  },
);
