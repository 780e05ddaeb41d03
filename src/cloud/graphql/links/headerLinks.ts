import { SetContextLink } from '@apollo/client/link/context';
import { getAuthToken } from '@/cloud/identityToken';
import { setHttpHeaders } from '@/cloud/rest/headers';

/** The service's authoriser takes the bare token, refreshed when it has expired. */
export const refreshLink = new SetContextLink(async ({ headers }) => ({
  headers: { ...headers, authorization: await getAuthToken() },
}));

export const languageLink = new SetContextLink(({ headers }) => ({ headers: setHttpHeaders(headers) }));
