/*
 * Lays out the appliance categories as a grid of tiles and reports the pressed one through
 * `onChoose`. The list is cut into rows first, and each tile then looks up its own picture and
 * name. Sizes start from the same two constants in both style hooks, which scale them to the
 * screen and reduce them on tablets.
 */
import { View } from 'react-native';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { selectDeviceCategories } from '@/base/catalogue/appliances';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

export function CategoryTiles({ onChoose }: { onChoose: (category: string) => void }) {
  // The text scale raises the maximum height of a row so that larger names fit: with a growth of
  // 1.5, a row may become 1.5 times as high.
  const growth = useTextScale();
  const styles = useStyles({ growth });
  const columns = useTheme().deviceInfo.isTablet ? 3 : 2;
  // For example, 5 categories in 2 columns give ceil(5 / 2) = 3 rows. The last slice runs from 4
  // to 6, past the end of the list, and so holds just the one category that is left.
  const rows = Array.from({ length: Math.ceil(selectDeviceCategories.length / columns) }, (_, row) =>
    selectDeviceCategories.slice(row * columns, (row + 1) * columns),
  );
  return (
    <View style={styles.tiles}>
      {rows.map((row) => (
        <View key={row[0]} style={styles.row}>
          {row.map((category) => (
            <CategoryTile key={category} category={category} onPress={() => onChoose(category)} />
          ))}
        </View>
      ))}
    </View>
  );
}

function CategoryTile({ category, onPress }: { category: string; onPress: () => void }) {
  const styles = useTileStyles();
  const lines = useLineLimit();
  // A category without an entry gives undefined here. The optional chaining below then leaves its
  // picture and name empty instead of throwing.
  const info = DeviceCategoryInfo[category];
  return (
    <PressableOpacity onPress={onPress} style={styles.tile}>
      <StyledImage source={info?.picture} resizeMode="contain" style={styles.picture} />
      <Typography variant="headline" mode="medium" textAlign="center" numberOfLines={lines(1)}>
        {info?.name}
      </Typography>
    </PressableOpacity>
  );
}

/**
 * Size of a tile on a phone before scaling; the height is a maximum. Tablets halve both, to 82 and
 * 118.
 */
const WIDTH = 164;
const HEIGHT = 236;
/** Width of a picture divided by its height. */
const PICTURE_RATIO = 1.77;

const useStyles = makeStyles(
  ({ spacing, deviceInfo: { isTablet }, dimensions: { scaledWidth } }, { growth }: { growth: number }) => ({
    tiles: { flexGrow: 1, gap: spacing.sm },
    row: {
      // Rows can shrink on a low screen, so that all appliances are visible at the same time.
      flexGrow: 1,
      maxHeight: (scaledWidth(HEIGHT) / (isTablet ? 2 : 1)) * growth,
      flexDirection: 'row',
      justifyContent: isTablet ? 'center' : 'space-between',
      columnGap: isTablet ? spacing.m : 0,
    },
  }),
);

/**
 * Before scaling, the picture is 164 / 1.77 ≈ 93 high on a phone, derived from the tile's width. A
 * tablet derives it from half the height instead: 118 / 1.77 ≈ 67.
 */
const useTileStyles = makeStyles(
  ({ colors, spacing, deviceInfo: { isTablet }, dimensions: { scaledWidth } }) => ({
    tile: {
      width: scaledWidth(WIDTH) / (isTablet ? 2 : 1),
      justifyContent: 'center',
      gap: spacing.sm,
      padding: spacing.s,
      borderWidth: 1,
      borderColor: colors.borderPrimary,
      borderRadius: spacing.radiiCornerRadius,
    },
    picture: { height: scaledWidth(isTablet ? HEIGHT / 2 : WIDTH) / PICTURE_RATIO },
  }),
);
