import { authService } from '@/platform/identity';
import type { SocialMethod } from '@/platform/identity/types';
import { SocialButtonView } from './SocialButtonView';
import { useSignIn } from './useSignIn';

interface SocialAuthButtonProps {
  method: SocialMethod;
}

/** Button to sign in with Google or Apple. Renders nothing if the phone doesn't support that. */
export function SocialAuthButton({ method }: SocialAuthButtonProps) {
  return method === 'apple' && !authService.isAppleSignInSupported ? null : (
    <SupportedAuthButton method={method} />
  );
}

function SupportedAuthButton({ method }: SocialAuthButtonProps) {
  const { isLoading, isDisabled, handleSignIn } = useSignIn();
  return (
    <SocialButtonView
      method={method}
      isLoading={isLoading}
      disabled={isDisabled}
      onPress={() => handleSignIn({ method })}
    />
  );
}
