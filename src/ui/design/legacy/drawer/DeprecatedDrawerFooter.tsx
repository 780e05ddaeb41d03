import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export interface DeprecatedDrawerFooterProps {
  /** Buttons from top to bottom. */
  buttons?: readonly (Omit<DeprecatedButtonProps, 'children'> & { text: string })[];
  error?: string;
  /** Content above the buttons. */
  note?: ReactNode;
}

/** The buttons, note and error message at the bottom of the older drawers and of some screens. */
export const DeprecatedDrawerFooter = memo(function DeprecatedDrawerFooter({
  buttons,
  error,
  note,
}: DeprecatedDrawerFooterProps) {
  const styles = useStyles();
  if (!buttons?.length && !error) return null;
  return (
    <View style={styles.root}>
      <AlertText variant="caption" color="error" textAlign="center">
        {error}
      </AlertText>
      {note}
      {buttons?.map(({ text, ...button }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the buttons are never reordered
        <DeprecatedButton key={index} {...button}>
          {text}
        </DeprecatedButton>
      ))}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  root: { gap: spacing.s, paddingTop: spacing.sm, paddingHorizontal: spacing.sm },
}));
