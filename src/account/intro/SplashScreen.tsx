import { Dimensions, View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { withTheme } from './withTheme';

const SIZE = (100 * Dimensions.get('window').width) / 393;

/** The app's own splash screen. It follows the phone's native one and looks the same. */
export const SplashScreen = withTheme(function SplashScreen() {
  const styles = useStyles();
  return (
    <View style={styles.screen}>
      <StyledImage source={imageAssets.splashIcon} width={SIZE} height={SIZE} accessibilityLabel="Torvel" />
    </View>
  );
}, ThemeTypes.DARK);

const useStyles = makeStyles(({ colors }) => ({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfacePrimaryBackground,
  },
}));
