/**
 * When a JSON Web Token expires, in ms; `null` without a token or without an expiry. The signature is the
 * services' to check.
 */
export function getTokenExpiration(token: string | undefined): number | null {
  if (!token) return null;
  const payload = token.split('.')[1] ?? '';
  const { exp } = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/'))) as { exp?: number };
  return exp ? exp * 1000 : null;
}
