import { memo } from 'react';
import type { GestureResponderEvent, ViewStyle } from 'react-native';
import type { DeedProps } from '@/ui/design/controls/presses';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { DeprecatedButtonVariant, NameOrColor } from './buttonColors';
import { MEDIUM_WIDTH } from './buttonParts';
import { DeprecatedButton } from './DeprecatedButton';
import type { AnyIconName } from './DeprecatedIcon';

export interface ModalButtonRecord extends DeedProps {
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
  /** Takes the whole width of the dialog. */
  isWide?: boolean;
}

const wide: ViewStyle = { width: '100%' };
/** A spinner beside a long label needs more room, which the other button of the dialog gives. */
const growing: ViewStyle = { width: 'auto', minWidth: MEDIUM_WIDTH };

/** A button at the foot of the older dialogs. */
export const ModalButton = memo(function ModalButton({
  button: { text = '', onPress, color, icon, disabled, loading, deed },
  variant,
  uppercase = true,
  isWide = false,
}: ModalButtonProps) {
  // A long word fills the button.
  const yielding: ViewStyle = { flexShrink: 1, paddingHorizontal: useTheme().spacing.xs };
  return (
    <DeprecatedButton
      deed={deed}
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
