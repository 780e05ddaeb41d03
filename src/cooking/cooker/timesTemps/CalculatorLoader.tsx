import { View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Shown while the presets load: the outline of a section with its cards. */
export function CalculatorLoader() {
  const styles = useStyles();
  return (
    <View style={styles.page}>
      <SkeletonLoader>
        <View style={styles.rows}>
          <Loader variant={LoaderVariantEnum.Header1} />
          {[1, 2, 3].map((row) => (
            <Loader key={row} variant={LoaderVariantEnum.IconCardRow} isCalculator={true} />
          ))}
        </View>
      </SkeletonLoader>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  // Cut off the rows on small phones, where they would cover the buttons.
  page: { flex: 1, overflow: 'hidden' },
  rows: { gap: spacing.sm },
}));
