import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  onHeight: (height: number) => void;
  children: ReactNode;
}

/** Footer over the lower end of a recipe's page. Reports its own height. */
export const FooterFrame = ({ onHeight, children }: Props) => (
  <View style={useStyles().footer} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
    {children}
  </View>
);

const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  footer: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
    // Hides the step's text, which scrolls below the footer.
    backgroundColor: colors.bgMain,
  },
}));
