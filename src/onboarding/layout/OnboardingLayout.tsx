import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import { KeyboardAwareContainer } from '@/ui/design/controls/KeyboardAwareContainer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { createStyledView } from './createStyledView';
import { Header } from './Header';
import { HelpButton } from './HelpButton';

interface RootProps extends Omit<ViewProps, 'style'> {
  /** Of the content. */
  style?: StyleProp<ViewStyle>;
  /** Off for content that scrolls by itself, as a list does. */
  isScrollable?: boolean;
  children?: ReactNode;
}

/** The full screen: its first child stands at the top, its last at the foot. */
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
      // Between large texts and the buttons, when the page is full.
      gap: spacing.sm,
      // Nothing touches the edge of a screen without insets.
      paddingTop: Math.max(safeAreaInsets.top, spacing.sm),
      paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
      paddingHorizontal: spacing.sm,
    },
  }),
);

/**
 * What the oven's onboarding screens are made of. A screen is a `Root`: at its top a `Main` with the `Stepper`, the
 * `Header` and the texts, at its foot a `Footer` with the buttons.
 */
export const OnboardingLayout = {
  Root,
  Main: createStyledView(({ spacing }) => ({ gap: spacing.l })),
  Footer: createStyledView(({ spacing }) => ({ gap: spacing.sm })),
  /** Fields that belong together. */
  InputGroup: createStyledView(({ spacing }) => ({ gap: spacing.m })),
  Group: createStyledView(({ spacing }) => ({ gap: spacing.s })),
  Header,
  TextButton: HelpButton,
};
