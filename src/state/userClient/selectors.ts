import type { RootState } from '@/state/slices';

export const clientIdSelector = (state: Pick<RootState, 'UserClient'>) => state.UserClient.clientId;

/**
 * Key that appliances and the cloud use to notify this app installation of a cook. Undefined until the installation is
 * registered.
 */
export function notificationKeySelector(state: Pick<RootState, 'UserClient'>): string | undefined {
  const clientId = clientIdSelector(state);
  return clientId ? `client:${clientId}` : undefined;
}
