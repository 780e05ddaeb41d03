import { View } from 'react-native';
import { GraphLoader } from '@/cooking/thermometer/graphs/GraphLoader';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Stands for a past cook while its graph loads. */
export function CookingHistoryDetailLoader() {
  const styles = useStyles();
  return (
    <View style={styles.page}>
      <SkeletonLoader>
        <View style={styles.centre}>
          <Loader variant={LoaderVariantEnum.IconRow} />
          <Loader variant={LoaderVariantEnum.Text} />
        </View>
      </SkeletonLoader>
      <GraphLoader />
      <SkeletonLoader>
        <Loader variant={LoaderVariantEnum.ActionRow} />
      </SkeletonLoader>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  page: { paddingTop: spacing.m, gap: spacing.s },
  centre: { alignItems: 'center', gap: spacing.m },
}));
