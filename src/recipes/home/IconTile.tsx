/*
 * Draws a pressable tile: an icon centred on a round plate, with a caption below. The plate and
 * the icon have fixed sizes, while the tile's greatest width follows the text scale, so that a
 * larger caption gets more room.
 */
import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  icon: ImageSource;
  title: string;
  onPress: () => void;
}

/**
 * The difference between the two sizes leaves a margin of 12 around the icon.
 */
const TILE_SIZE = 64;
const ICON_SIZE = 40;

/** A round picture with its name below. */
export const IconTile = memo(function IconTile({ icon, title, onPress }: Props) {
  const styles = useStyles({ growth: useTextScale() });
  const lines = useLineLimit();
  return (
    <PressableOpacity onPress={onPress} activeOpacity={0.8} style={styles.tile}>
      <View style={styles.plate}>
        <StyledImage source={icon} resizeMode="contain" width={ICON_SIZE} height={ICON_SIZE} />
      </View>
      <Typography variant="caption" color="text" textAlign="center" numberOfLines={lines(1)}>
        {title}
      </Typography>
    </PressableOpacity>
  );
});

/**
 * With a growth of 1.5, a long title can widen the tile to 180. The minimum width keeps a tile
 * with a short title as wide as its plate.
 */
const useStyles = makeStyles(({ colors, spacing }, { growth }: { growth: number }) => ({
  tile: { alignItems: 'center', gap: spacing.xs, marginTop: 16, maxWidth: 120 * growth, minWidth: TILE_SIZE },
  plate: {
    width: TILE_SIZE,
    height: TILE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: TILE_SIZE / 2,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));
