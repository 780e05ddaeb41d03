/*
 * Stacks skeleton shapes in the order of the loaded page: a centered icon row, a line of text, the
 * graph and an action row. It takes no props and has no state, so the page can swap it for the
 * content at any time.
 */
import { View } from 'react-native';
import { GraphLoader } from '@/cooking/thermometer/graphs/GraphLoader';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Placeholder for the page of a past cook while its graph is loading. */
export function CookingHistoryDetailLoader() {
  const styles = useStyles();
  return (
    <SkeletonLoader>
      <View style={styles.page}>
        <View>
          <Loader variant={LoaderVariantEnum.IconRow} isCenter={true} />
        </View>
        <View>
          <Loader variant={LoaderVariantEnum.Text} isCenter={true} />
        </View>
        <View>
          <GraphLoader />
        </View>
        <View>
          <Loader variant={LoaderVariantEnum.ActionRow} />
        </View>
      </View>
    </SkeletonLoader>
  );
}

/**
 * The gap spaces the blocks evenly, whatever their number.
 */
const useStyles = makeStyles(({ spacing }) => ({ page: { paddingTop: spacing.m, gap: spacing.s } }));
