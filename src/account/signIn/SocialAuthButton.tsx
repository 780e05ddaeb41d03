import { authService } from '@/platform/identity';
import type { SocialMethod } from '@/platform/identity/types';
import { SocialButtonView } from './SocialButtonView';
import { useSignIn } from './useSignIn';

interface SocialAuthButtonProps {
  method: SocialMethod;
}

/** Signs in with an account of Google or Apple; draws nothing where the phone can't. */
export function SocialAuthButton({ method }: SocialAuthButtonProps) {
  return method === 'apple' && !authService.isAppleSignInSupported ? null : <Working method={method} />;
}

function Working({ method }: SocialAuthButtonProps) {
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
