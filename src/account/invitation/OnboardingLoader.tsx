import { View } from 'react-native';
import { SkeletonCanvas } from '@/ui/design/skeleton/SkeletonCanvas';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { bar } from '@/ui/design/skeleton/shapes';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';

const TITLE_LINE = 45;
const TEXT_LINE = 23;
const BUTTON_HEIGHT = 48;

const rows = (count: number) => Array.from({ length: count }, (_, index) => index);

/** Placeholder while the invitation loads: a title, a text and two buttons. */
export function OnboardingLoader() {
  const styles = useStyles();
  const { isLight } = useThemeType();
  const { dimensions, spacing } = useTheme();
  const width = dimensions.deviceWidth - 2 * spacing.sm;
  const titles = rows(3).map((row) => bar(0, row * TITLE_LINE, 0.7 * dimensions.deviceWidth, 34));
  const lines = rows(5).map((row) => bar(0, row * TEXT_LINE, row === 4 ? width / 2 : width, 17));
  const buttons = rows(2).map((row) => bar(0, row * (BUTTON_HEIGHT + spacing.s), width, BUTTON_HEIGHT));
  return (
    <SkeletonLoader isLight={isLight}>
      <View style={styles.page}>
        <View style={styles.texts}>
          <SkeletonCanvas tone="content" height={3 * TITLE_LINE} shapes={titles} />
          <SkeletonCanvas tone="text" height={5 * TEXT_LINE} shapes={lines} />
        </View>
        <SkeletonCanvas tone="content" height={2 * BUTTON_HEIGHT + spacing.s} shapes={buttons} />
      </View>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  page: { flex: 1, justifyContent: 'space-between', paddingBottom: spacing.sm },
  texts: { gap: spacing.sm },
}));
