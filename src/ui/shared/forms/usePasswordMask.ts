import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useBoolean } from '@/ui/design/controls/useBoolean';

/** What a text field needs to hide a password, with an eye that shows what was typed. */
export function usePasswordMask() {
  const speak = useSpokenNames();
  const { value: isShown, toggle } = useBoolean();
  return {
    autoCorrect: false,
    secureTextEntry: !isShown,
    icon: isShown ? 'eyeOff' : 'eyeOn',
    iconLabel: isShown ? speak('hidePassword') : speak('showPassword'),
    onPressIcon: toggle,
  } as const;
}
