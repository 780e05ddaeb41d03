import { makeSpokenNames } from '@/i18n/makeSpokenNames';
import { useBoolean } from '@/ui/design/controls/useBoolean';

const useSpokenNames = makeSpokenNames(
  { show: 'Show password', hide: 'Hide password' },
  { show: 'Afficher le mot de passe', hide: 'Masquer le mot de passe' },
);

/** What a text field needs to hide a password, with an eye that shows what was typed. */
export function usePasswordMask() {
  const { show, hide } = useSpokenNames();
  const { value: isShown, toggle } = useBoolean();
  return {
    autoCorrect: false,
    secureTextEntry: !isShown,
    icon: isShown ? 'eyeOff' : 'eyeOn',
    iconLabel: isShown ? hide : show,
    onPressIcon: toggle,
  } as const;
}
