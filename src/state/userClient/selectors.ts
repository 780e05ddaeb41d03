import type { RootState } from '@/state/slices';

/** This installation's id at the users service; empty until it is registered. */
export const clientIdSelector = (state: Pick<RootState, 'UserClient'>) => state.UserClient.clientId;

/** By this the cloud finds the phone that wants to hear of a cook. Nothing until it is registered. */
export function notificationKeySelector(state: Pick<RootState, 'UserClient'>): string | undefined {
  const clientId = clientIdSelector(state);
  return clientId ? `client:${clientId}` : undefined;
}
