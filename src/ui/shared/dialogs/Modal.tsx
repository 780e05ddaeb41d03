import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { Drawer, type DrawerProps } from '@/ui/design/controls/drawer/Drawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export interface ModalProps extends DrawerProps {
  title?: string;
  description?: string;
  children?: ReactNode;
  /** Buttons at the bottom. They don't close the sheet by themselves. */
  buttons?: readonly ButtonProps[];
}

/** Sheet in which the user makes a choice. The screen that contains it opens and closes it. */
export const Modal = memo(function Modal({ title, description, children, buttons, ...rest }: ModalProps) {
  const styles = useStyles({ fillsSheet: Boolean(rest.disableBottomSheetView) });
  return (
    <Drawer backgroundStyle={styles.background} {...rest}>
      <View style={styles.root}>
        <View style={styles.texts}>
          <Typography role="heading" variant="title1" color="surfaceSecondary" textAlign="center">
            {title}
          </Typography>
          {description ? (
            <Typography variant="headline" color="textPrimary" textAlign="center">
              {description}
            </Typography>
          ) : null}
        </View>
        {children}
        <View style={styles.buttons}>
          {buttons?.map((button, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the buttons are never reordered
            <Button key={index} {...button} />
          ))}
        </View>
      </View>
    </Drawer>
  );
});

export const useStyles = makeStyles(
  ({ colors, safeAreaInsets, spacing }, { fillsSheet }: { fillsSheet: boolean }) => ({
    background: { backgroundColor: colors.surfacePrimaryCard },
    root: {
      flex: fillsSheet ? 1 : undefined,
      gap: spacing.m,
      paddingTop: spacing.s,
      paddingBottom: safeAreaInsets.bottom + spacing.sm,
      paddingHorizontal: spacing.sm,
    },
    texts: { gap: spacing.s },
    buttons: { gap: spacing.s },
  }),
);
