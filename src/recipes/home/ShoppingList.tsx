/*
 * Renders a static page with a heading and two buttons, where Back returns through the app's
 * navigation. It reads nothing from the store.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Placeholder for a shopping list that doesn't exist yet. Nothing in the app opens this screen. */
export const ShoppingList = memo(function ShoppingList() {
  const { goBack } = useAppNavigation();
  const styles = useStyles();
  return (
    <View style={styles.page}>
      <Typography role="heading" variant="h2" color="primary">
        SHOPPING LIST
      </Typography>
      <View style={styles.buttons}>
        <DeprecatedButton size="large" variant="contained">
          SHARE INGREDIENTS (##)
        </DeprecatedButton>
        <DeprecatedButton size="large" variant="text" onPress={goBack}>
          Back
        </DeprecatedButton>
      </View>
    </View>
  );
});

/**
 * Defined after the component, which works because the hook is only called on rendering, when the
 * module has been evaluated. `flex: 1` makes the page fill the height over which `space-around`
 * spreads the heading and the buttons.
 */
const useStyles = makeStyles(({ colors }) => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'space-around', backgroundColor: colors.bgMain },
  buttons: { width: '100%', padding: 16 },
}));
