import { ScrollView, View } from 'react-native';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export function WebViewLoader() {
  const styles = useStyles();
  const { deviceWidth } = useTheme().dimensions;
  const titleWidth = (deviceWidth - 32) / 2;
  return (
    <SkeletonLoader>
      <ScrollView>
        <Loader variant="header1" />
        <Loader variant="header2" width={titleWidth} />
        <Loader variant="text" numberOfLines={14} />
        <View style={styles.gap} />
        <Loader variant="header2" width={titleWidth} />
        <Loader variant="text" numberOfLines={14} />
      </ScrollView>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ gap: { height: spacing.m } }));
