/*
 * Draws skeleton placeholders for favourites that are still loading. One exported loader imitates
 * a grouped page: a header, a row of icon cards, then two groups with a header and two rows of
 * cards each. The other imitates a plain list of four rows with one card per row. Neither takes
 * props or knows whether loading has ended, so the caller decides when to show them.
 */
import { ScrollView, View } from 'react-native';
import { Loader, LoaderVariantEnum as Shape } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useListStyles } from './listLayout';

export function FavoriteCalculationsLoader() {
  // Borrows the real list's content style, so the placeholders get the same space at the bottom.
  const { list } = useListStyles();
  return (
    <ScrollView contentContainerStyle={list}>
      <SkeletonLoader>
        <Loader variant={Shape.Header1} />
        <Loader variant={Shape.IconCardRow} cardPerRow={2} />
        {['first', 'second'].map((group) => (
          <Group key={group} />
        ))}
      </SkeletonLoader>
    </ScrollView>
  );
}

function Group() {
  const styles = useStyles();
  return (
    <View style={styles.rows}>
      <Loader variant={Shape.Header1} />
      <Loader variant={Shape.CalculationCardRow} />
      <Loader variant={Shape.CalculationCardRow} />
    </View>
  );
}

export function SeeAllFavoriteCalculationsTabLoader() {
  const styles = useStyles();
  return (
    <ScrollView>
      <SkeletonLoader>
        <View style={styles.rows}>
          {[1, 2, 3, 4].map((row) => (
            <Loader key={row} variant={Shape.CalculationCardRow} cardPerRow={1} />
          ))}
        </View>
      </SkeletonLoader>
    </ScrollView>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ rows: { gap: spacing.sm } }));
