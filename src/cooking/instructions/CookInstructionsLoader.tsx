/*
 * Fills the drawer with placeholder cards while the preparation steps are being fetched. It takes
 * no props and reads no state, so the parent alone decides when it appears and goes.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/**
 * The names serve as React keys, and their number sets how many placeholders are drawn.
 */
const ROWS = ['first', 'second', 'third', 'fourth'];

export const CookInstructionsLoader = memo(function CookInstructionsLoader() {
  const styles = useCookInstructionsLoaderStyles();
  return (
    <SkeletonLoader>
      <DrawerScrollView contentContainerStyle={styles.content}>
        {ROWS.map((row) => (
          <View key={row} style={styles.row}>
            <Loader variant={LoaderVariantEnum.Content} height={90} isCalculator={true} />
          </View>
        ))}
      </DrawerScrollView>
    </SkeletonLoader>
  );
});

const useCookInstructionsLoaderStyles = makeStyles(({ spacing }) => ({
  content: { paddingBottom: 120 },
  row: { paddingTop: spacing.s },
}));
