/*
 * Draws the skeleton that holds a graph's place: two text bars, a gap and one dark block. The
 * outer width and the block's height come from the same size helpers, keyed by `size`.
 */
import { View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { type GraphSize, getLoaderHeight, getWidth } from './graphSizes';

/** Placeholder while a graph's samples are loading. */
export function GraphLoader({ size }: GraphSize) {
  const styles = useStyles({ size });
  const { spacing } = useTheme();
  // The wrapper's width includes its `spacing.ml` padding, so that comes off for both sides.
  // Another `spacing.sm` per side makes the bars slightly narrower than the space that is left.
  const width = getWidth({ size }) - 2 * spacing.ml - 2 * spacing.sm;
  return (
    <SkeletonLoader>
      <View style={styles.wrapper}>
        <Loader variant={LoaderVariantEnum.Text} width={width} />
        <Loader variant={LoaderVariantEnum.Text} width={width} />
        <View style={styles.spacer} />
        <Loader
          variant={LoaderVariantEnum.Content}
          isDark={true}
          width={width}
          height={getLoaderHeight({ size })}
        />
      </View>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }, { size }: GraphSize) => ({
  wrapper: { width: getWidth({ size }), maxWidth: '100%', alignSelf: 'center', padding: spacing.ml },
  spacer: { height: spacing.sm },
}));
