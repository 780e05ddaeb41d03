import { memo } from 'react';
import { View } from 'react-native';
import { SkeletonCanvas } from '@/ui/design/skeleton/SkeletonCanvas';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { bar, card } from '@/ui/design/skeleton/shapes';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Fade } from '@/ui/shared/Fade';

const TITLE_WIDTH = 200;
const PICK = { width: 150, height: 90 };
const PICKS = [0, 1, 2];
const ROWS = [0, 1, 2, 3, 4, 5, 6];

/** Placeholder for the quick picks and the presets below them while they load. */
export const PageLoader = memo(function PageLoader() {
  const { spacing } = useTheme();
  const styles = useStyles();
  const picks = PICKS.map((index) => card(index * (PICK.width + spacing.s), 0, PICK.width, PICK.height));
  const rowHeight = spacing.xxl + spacing.sm;
  const rows = ROWS.flatMap((index) => {
    const top = index * rowHeight;
    const title = bar(spacing.xxl + spacing.sm, top + (spacing.xxl - spacing.m) / 2, TITLE_WIDTH, spacing.m);
    return [card(0, top, spacing.xxl, spacing.xxl), title];
  });
  return (
    <Fade style={styles.page}>
      <SkeletonLoader>
        <View style={styles.content}>
          <SkeletonCanvas tone="text" height={spacing.m} shapes={[bar(0, 0, TITLE_WIDTH, spacing.m)]} />
          <SkeletonCanvas tone="content" height={PICK.height} isFullWidth={true} shapes={picks} />
          <View style={styles.divider} />
          <SkeletonCanvas tone="content" height={ROWS.length * rowHeight} shapes={rows} />
        </View>
      </SkeletonLoader>
    </Fade>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  page: { flex: 1, overflow: 'hidden' },
  content: { gap: spacing.sm, padding: spacing.sm },
  divider: { height: 0.5, marginTop: spacing.s, backgroundColor: colors.borderPrimary },
}));
