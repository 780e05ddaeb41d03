import { View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** In the shape of a section with its cards. */
export function CalculatorLoader() {
  const styles = useStyles();
  return (
    <SkeletonLoader>
      <View style={styles.rows}>
        <Loader variant={LoaderVariantEnum.Header1} />
        {[1, 2, 3].map((row) => (
          <Loader key={row} variant={LoaderVariantEnum.IconCardRow} isCalculator={true} />
        ))}
      </View>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ rows: { gap: spacing.sm } }));
