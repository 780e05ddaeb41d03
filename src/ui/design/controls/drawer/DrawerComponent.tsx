import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DrawerBase, type DrawerBaseProps } from './DrawerBase';
import { DrawerFooter, type DrawerFooterProps } from './DrawerFooter';
import { DrawerHeader, type DrawerHeaderProps } from './DrawerHeader';

export interface DrawerComponentProps extends DrawerBaseProps, DrawerHeaderProps, DrawerFooterProps {
  children?: ReactNode;
}

/** The standard drawer: picture, title and subtitle, the caller's content, and buttons below each other. */
export const DrawerComponent = memo(function DrawerComponent(props: DrawerComponentProps) {
  const { title, subtitle, heroIcon, heroVideo, children, buttons, error, ...rest } = props;
  const styles = useStyles({ fillsSheet: Boolean(rest.disableBottomSheetView) });
  return (
    <DrawerBase enablePanDownToClose={true} backgroundStyle={styles.background} {...rest}>
      <View style={styles.body}>
        <DrawerHeader {...props} />
        {children}
        <DrawerFooter error={error} buttons={buttons} />
      </View>
    </DrawerBase>
  );
});

export const useStyles = makeStyles(
  ({ colors, safeAreaInsets, spacing }, { fillsSheet }: { fillsSheet: boolean }) => ({
    background: { backgroundColor: colors.surfacePrimaryCard },
    body: {
      flex: fillsSheet ? 1 : undefined,
      paddingTop: spacing.ml,
      paddingBottom: safeAreaInsets.bottom + spacing.xs,
      paddingHorizontal: spacing.sm,
    },
  }),
);
