/*
 * Shows four placeholder rows while a recipe list loads.
 */
import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { Loader, LoaderVariantEnum as Shape } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export const RecipeListLoader = memo(function RecipeListLoader() {
  const styles = useStyles();
  // The rows are fixed, so their numbers can serve as keys. The `ScrollView` lets them run past a
  // short screen.
  return (
    <ScrollView>
      <SkeletonLoader>
        <View style={styles.rows}>
          {[1, 2, 3, 4].map((row) => (
            <Loader key={row} variant={Shape.SmallCardRow} />
          ))}
        </View>
      </SkeletonLoader>
    </ScrollView>
  );
});

/**
 * `paddingTop` repeats the gap above the first row.
 */
const useStyles = makeStyles(({ spacing }) => ({ rows: { gap: spacing.sm, paddingTop: spacing.sm } }));
