/*
 * Draws the padded footer and the rounded, bordered frame that the real comment field and its
 * button lookalike share.
 */
import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Footer of a screen or drawer, with the field for comments. */
export function InputFooter(props: ComponentProps<typeof View>) {
  const styles = useStyles();
  // `style` comes after the spread, so a caller's own `style` is overridden.
  return <View {...props} style={styles.footer} />;
}

/**
 * `flex: 1` lets the frame fill the row space beside the send button.
 */
export function InputFrame({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <View style={styles.frame}>{children}</View>;
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  footer: { gap: spacing.s, padding: spacing.sm },
  frame: {
    flex: 1,
    borderRadius: 24,
    backgroundColor: colors.bgContent,
    ...border(1, 'solid', colors.lowEmphasis),
  },
}));
