import { createAction } from '@reduxjs/toolkit';

interface UserClientUpdate {
  clientId: string;
  notificationToken?: string;
  pushToStartToken?: string;
}

export const userClientActionCreators = {
  setClientId: createAction<string>('SET_CLIENT_ID'),
  /** Registers this app installation with the users service. */
  handleUserClients: createAction('HANDLE_USER_CLIENTS'),
  updateUserClient: createAction<UserClientUpdate>('UPDATE_USER_CLIENT'),
};
