import { HttpError } from '../frame/http.ts';
import type { ProviderIdentity } from './accounts.ts';

const KNOWN = ['google.com', 'apple.com'];

interface ProviderCredential {
  provider: ProviderIdentity;
  emailVerified: boolean;
  claims: Record<string, unknown>;
  idToken: string;
}

/**
 * Reads a sign-in with another provider. Its ID token isn't signed here, but is simply the claims as JSON:
 * `{"sub": "17", "email": "ann@example.com", "email_verified": true, "name": "Ann Doe"}`
 */
export function readProviderCredential(postBody: string): ProviderCredential {
  const fields = new URLSearchParams(postBody);
  const providerId = fields.get('providerId') ?? '';
  if (!KNOWN.includes(providerId)) {
    throw new HttpError(400, 'OPERATION_NOT_ALLOWED', `There is no sign-in with "${providerId}"`);
  }
  const idToken = fields.get('id_token') ?? '';
  const claims = parse(idToken);
  const text = (name: string) => (typeof claims[name] === 'string' ? (claims[name] as string) : undefined);
  const rawId = text('sub');
  if (!rawId) throw new HttpError(400, 'INVALID_IDP_RESPONSE', 'The id_token has no "sub"');
  return {
    provider: { providerId, rawId, email: text('email')?.toLowerCase(), displayName: text('name') },
    emailVerified: claims.email_verified === true,
    claims,
    idToken,
  };
}

function parse(idToken: string): Record<string, unknown> {
  try {
    const claims: unknown = JSON.parse(idToken);
    if (claims !== null && typeof claims === 'object') return claims as Record<string, unknown>;
  } catch {
    // Ignore the error. Invalid JSON is refused below, like everything else that isn't an object.
  }
  throw new HttpError(400, 'INVALID_IDP_RESPONSE', 'The id_token must be its claims as JSON');
}
