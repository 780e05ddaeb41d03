import { View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** In the shape of a section with its cards. */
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
  // On a small phone the rows would reach over the buttons.
  page: { flex: 1, overflow: 'hidden' },
  rows: { gap: spacing.sm },
}));
