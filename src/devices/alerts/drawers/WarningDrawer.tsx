/*
 * Wraps DrawerComponent with the look that warnings share: a caution icon and a centred column for
 * the children.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { DrawerComponent, type DrawerComponentProps } from '@/ui/design/controls/drawer/DrawerComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Drawer that explains a problem with a cook and how to solve it. */
export function WarningDrawer({ children, ...rest }: DrawerComponentProps & { children: ReactNode }) {
  const styles = useStyles();
  // The caller's props are spread last so that they win over the defaults. That is how the drawer
  // for a reconnected probe replaces the caution icon.
  return (
    <DrawerComponent heroIcon="caution" heroIconColor="textDestructiveSecondary" iconSize="medium" {...rest}>
      <View style={styles.body}>{children}</View>
    </DrawerComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  body: { alignItems: 'center', gap: spacing.sm, marginBottom: spacing.xl },
}));
