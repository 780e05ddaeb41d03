/*
 * Draws a skeleton of a recipe's page from top to bottom: a block over half the device's height, a
 * button, short bars, two rows of four bars, tags and lines of text. It takes no props, so memo
 * keeps it from rendering again along with its parent. Sizes come from the device and the theme's
 * spacing.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonCanvas } from '@/ui/design/skeleton/SkeletonCanvas';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { bar } from '@/ui/design/skeleton/shapes';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

const { deviceHeight, deviceWidth, w } = deprecatedVars;
const SHORT_BAR = w(78);
const TAG_SIZES = [66, 64, 61, 87, 53, 168];
/**
 * Positions of the bars within one row; infoRow turns each into a horizontal offset.
 */
const COLUMNS = [0, 1, 2, 3];

export const OverviewLoader = memo(function OverviewLoader() {
  const { s, sm } = useTheme().spacing;
  const styles = useStyles();
  // Each bar starts one bar width and one gap after the last. With s = 8 and SHORT_BAR = 78, the
  // offsets are 16, 102, 188 and 274. The rows start at 8 and sm + 12, so with sm = 16 the second
  // one runs from 28 to 44 and fits the canvas height of 50.
  const infoRow = (y: number) =>
    COLUMNS.map((column) => bar(s * (column + 1) + SHORT_BAR * column + s, y, SHORT_BAR, sm));
  return (
    <SkeletonLoader>
      <Loader
        variant="content"
        width={deviceWidth}
        height={deviceHeight / 2}
        hasBorderRadius={false}
        hasPadding={false}
      />
      <View style={styles.button}>
        <Loader variant="content" height={48} />
      </View>
      <SkeletonCanvas
        tone="text"
        height={sm}
        shapes={[bar(sm, 0, SHORT_BAR, sm), bar(deviceWidth - SHORT_BAR - sm, 0, SHORT_BAR, sm)]}
      />
      <Loader variant="text" height={24} />
      <Loader variant="text" height={24} width={deviceWidth / 2 - 2 * sm} />
      <SkeletonCanvas tone="text" height={50} shapes={[...infoRow(8), ...infoRow(sm + 12)]} />
      <View style={styles.tags}>
        <Loader variant="tagsRow" tagSizes={TAG_SIZES} />
      </View>
      <View style={styles.description}>
        <Loader variant="text" numberOfLines={6} />
      </View>
      <Loader variant="header1" />
      <Loader variant="text" numberOfLines={14} />
    </SkeletonLoader>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  button: { marginTop: spacing.sm, marginBottom: 22 },
  tags: { marginTop: 18 },
  description: { marginTop: spacing.sm },
}));
