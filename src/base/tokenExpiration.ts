/**
 * Returns the time in ms at which a JSON Web Token expires. Null without a token or an expiry. The signature isn't
 * checked, because the services do that.
 */
export function getTokenExpiration(token: string | undefined): number | null {
  if (!token) return null;
  const payload = token.split('.')[1] ?? '';
  const { exp } = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/'))) as { exp?: number };
  return exp ? exp * 1000 : null;
}
