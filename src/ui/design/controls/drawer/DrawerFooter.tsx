import { memo, useMemo } from 'react';
import { View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDialogHide } from './dialogHide';

export interface DrawerButton extends ButtonProps {
  /** Whether a press closes the drawer before `onPress` runs. */
  closeOnPress?: boolean;
}

export interface DrawerFooterProps {
  /** Buttons from top to bottom. */
  buttons?: readonly DrawerButton[];
  error?: string;
}

export const DrawerFooter = memo(function DrawerFooter({ buttons, error }: DrawerFooterProps) {
  const styles = useStyles();
  const hide = useDialogHide();
  const ownButtons = useMemo(
    () =>
      buttons?.map(
        ({ closeOnPress, size, onPress, ...rest }): ButtonProps => ({
          ...rest,
          size: size || 'large',
          onPress: (event) => {
            if (closeOnPress) hide();
            onPress?.(event);
          },
        }),
      ),
    [buttons, hide],
  );
  return (
    <View style={styles.root}>
      <AlertText variant="caption1" color="borderDestructivePrimary" textAlign="center">
        {error}
      </AlertText>
      {ownButtons?.map((button, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the buttons are never reordered
        <Button key={index} {...button} />
      ))}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({ root: { gap: spacing.s } }));
