/*
 * Puts a navigation bar above content that makes room for the keyboard, and adapts the space at
 * the bottom to whether the keyboard is open.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { KeyboardAwareContainer } from '@/ui/design/controls/KeyboardAwareContainer';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Layout of a screen with a list, and with a field below it that stays above the keyboard. */
export function CommentScreenFrame({ navBar, children }: { navBar: ReactNode; children: ReactNode }) {
  const styles = useStyles({ hasKeyboard: useKeyboardHeight() > 0 });
  return (
    <View style={styles.screen}>
      {navBar}
      <KeyboardAwareContainer isScrollable={false} style={styles.fill} contentContainerStyle={styles.content}>
        {children}
      </KeyboardAwareContainer>
    </View>
  );
}

/**
 * While the keyboard is open, it covers the bottom inset of the screen. Keeping the padding then
 * would leave a gap between the field and the keyboard.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets }, { hasKeyboard }: { hasKeyboard: boolean }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  fill: { flex: 1 },
  content: { flex: 1, paddingBottom: hasKeyboard ? 0 : safeAreaInsets.bottom },
}));
