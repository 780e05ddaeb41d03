import { memo } from 'react';
import type { GestureResponderEvent, ViewStyle } from 'react-native';
import type { ActionKeyProps } from '@/ui/design/controls/presses';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { DeprecatedButtonVariant, NameOrColor } from './buttonColors';
import { MEDIUM_BUTTON_WIDTH } from './buttonParts';
import { DeprecatedButton } from './DeprecatedButton';
import type { AnyIconName } from './DeprecatedIcon';

export interface ModalButtonRecord extends ActionKeyProps {
  text?: string;
  onPress?: (event: GestureResponderEvent) => void;
  color?: NameOrColor;
  icon?: AnyIconName;
  disabled?: boolean;
  loading?: boolean;
}

interface ModalButtonProps {
  button: ModalButtonRecord;
  variant?: DeprecatedButtonVariant;
  uppercase?: boolean;
  /** Whether the button is as wide as the dialog. */
  isWide?: boolean;
}

const wide: ViewStyle = { width: '100%' };
/**
 * Style for a button with a spinner, which needs more space for a long label. The other button of the dialog shrinks.
 */
const growing: ViewStyle = { width: 'auto', minWidth: MEDIUM_BUTTON_WIDTH };

/** A button at the bottom of an older dialog. */
export const ModalButton = memo(function ModalButton({
  button: { text = '', onPress, color, icon, disabled, loading, actionKey },
  variant,
  uppercase = true,
  isWide = false,
}: ModalButtonProps) {
  // Style for a button beside another one. The button can shrink, and has less padding so that long words fit.
  const yielding: ViewStyle = { flexShrink: 1, paddingHorizontal: useTheme().spacing.xs };
  return (
    <DeprecatedButton
      actionKey={actionKey}
      onPress={onPress}
      disabled={disabled}
      color={color || 'text'}
      icon={icon}
      loading={loading}
      variant={variant || 'contained'}
      size="medium"
      customStyles={{
        container: isWide ? wide : loading ? growing : yielding,
        text: uppercase && { textTransform: 'uppercase' },
      }}
    >
      {text}
    </DeprecatedButton>
  );
});
