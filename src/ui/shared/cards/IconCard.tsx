import { memo } from 'react';
import { View } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export interface IconCardProps {
  icon?: IconProps;
  /** Picture that is shown if there is no icon. */
  image?: PictureSource;
  /** Shows a heart in a corner. */
  isFavorite?: boolean;
}

const ICON_SIZE = 32;
const RADIUS = 12;
const CORNER_SIZE = 30;

/** A small square with an icon, at the start of a row. */
export const IconCard = memo(function IconCard({ icon, image, isFavorite = false }: IconCardProps) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      {icon ? <Icon size={ICON_SIZE} {...icon} /> : null}
      {image && !icon ? (
        <AnimatedImage source={image} resizeMode="contain" hasBrightness={true} style={styles.image} />
      ) : null}
      {isFavorite && (
        <View style={styles.corner}>
          <Icon name="favoriteOn" size={8} color="textTertiary" />
        </View>
      )}
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    width: spacing.xl,
    height: spacing.xl,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: RADIUS,
    backgroundColor: colors.surfacePrimaryCard,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  image: { width: ICON_SIZE, height: ICON_SIZE },
  corner: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: CORNER_SIZE,
    height: CORNER_SIZE,
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    padding: 6,
    // Fills half of the corner, which looks like a triangle.
    backgroundImage: `linear-gradient(135deg, transparent 50%, ${colors.surfaceAccent} 50%)`,
  },
}));
