import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** The upper half of a step's page. Recipe documents have no pictures of their steps. */
export const TopContent = () => <View style={useStyles().area} />;

const useStyles = makeStyles(({ colors }) => ({
  area: { flex: 1, backgroundColor: colors.surfaceSecondaryCard },
}));
