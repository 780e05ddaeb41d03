import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import { KeyboardAwareContainer } from '@/ui/design/controls/KeyboardAwareContainer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { createStyledView } from './createStyledView';
import { Header } from './Header';
import { HelpButton } from './HelpButton';

interface RootProps extends Omit<ViewProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  /** False for content that scrolls itself, such as a list. */
  isScrollable?: boolean;
  children?: ReactNode;
}

/** Layout of the whole screen. The first child is at the top, the last one at the bottom. */
function Root({ style, isScrollable = true, children, ...rest }: RootProps) {
  const styles = useRootStyles({ isScrollable });
  return (
    <View {...rest} style={styles.screen}>
      <KeyboardAwareContainer
        isScrollable={isScrollable}
        style={styles.fill}
        contentContainerStyle={[styles.content, style]}
      >
        {children}
      </KeyboardAwareContainer>
    </View>
  );
}

const useRootStyles = makeStyles(
  ({ colors, spacing, safeAreaInsets }, { isScrollable }: { isScrollable: boolean }) => ({
    screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
    fill: { flex: 1 },
    content: {
      ...(isScrollable ? { flexGrow: 1 } : { flex: 1 }),
      justifyContent: 'space-between',
      // Distance between large texts and the buttons if the page is full.
      gap: spacing.sm,
      // Keep a distance from the edges of screens without insets.
      paddingTop: Math.max(safeAreaInsets.top, spacing.sm),
      paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
      paddingHorizontal: spacing.sm,
    },
  }),
);

/**
 * Parts of the oven's onboarding screens. A screen is a `Root`. At its top is a `Main` with the `Stepper`, the `Header`
 * and the texts, at its bottom a `Footer` with the buttons.
 */
export const OnboardingLayout = {
  Root,
  Main: createStyledView(({ spacing }) => ({ gap: spacing.l })),
  Footer: createStyledView(({ spacing }) => ({ gap: spacing.sm })),
  /** Groups fields that belong together. */
  InputGroup: createStyledView(({ spacing }) => ({ gap: spacing.m })),
  Group: createStyledView(({ spacing }) => ({ gap: spacing.s })),
  Header,
  TextButton: HelpButton,
};
