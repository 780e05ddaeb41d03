import type { RootState } from '@/state/slices';

/** This installation's id at the users service; empty until it is registered. */
export const clientIdSelector = (state: Pick<RootState, 'UserClient'>) => state.UserClient.clientId;
