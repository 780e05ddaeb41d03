/*
 * Declares the requests for accounts, all sent as POST. All but the password reset use bearer
 * authorization. Signing in and signing up take no arguments, so nothing in their declared input
 * names the user.
 */
import type { AuthServiceUser } from '@/state/auth/types';
import { operation } from './operation';

interface CloudIdentity {
  cognito_id: string;
  cognito_token: string;
}

export const AuthApi = {
  getCognitoCredentials: operation<[], CloudIdentity>({ method: 'POST', path: '/token', auth: 'bearer' }),
  sendEmailVerification: operation({ method: 'POST', path: '/send-email-verification', auth: 'bearer' }),
  sendPasswordReset: operation<[sendPasswordResetBody: { email: string }]>({
    method: 'POST',
    path: '/send-password-reset',
    body: 'sendPasswordResetBody',
  }),
  signin: operation<[], AuthServiceUser>({ method: 'POST', path: '/signin', auth: 'bearer' }),
  signup: operation<[], AuthServiceUser>({ method: 'POST', path: '/signup', auth: 'bearer' }),
};

export const AUTH_SERVICE = { service: AuthApi, prismaService: 'auth' } as const;
