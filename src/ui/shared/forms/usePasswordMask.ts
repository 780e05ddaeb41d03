import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useBoolean } from '@/ui/design/controls/useBoolean';

/** Properties of a text field that hides a password, with an icon to show it. */
export function usePasswordMask() {
  const getAccessibleName = useAccessibilityNames();
  const { value: isShown, toggle } = useBoolean();
  return {
    autoCorrect: false,
    secureTextEntry: !isShown,
    icon: isShown ? 'eyeOff' : 'eyeOn',
    iconLabel: isShown ? getAccessibleName('hidePassword') : getAccessibleName('showPassword'),
    onPressIcon: toggle,
  } as const;
}
