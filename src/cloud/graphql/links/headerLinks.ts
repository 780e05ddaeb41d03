import { SetContextLink } from '@apollo/client/link/context';
import { getAuthToken } from '@/cloud/identityToken';
import { setHttpHeaders } from '@/cloud/rest/headers';

/**
 * Adds the user's token to the headers, without a prefix, as the service's authoriser expects. Refreshes an expired
 * token first.
 */
export const refreshLink = new SetContextLink(async ({ headers }) => ({
  headers: { ...headers, authorization: await getAuthToken() },
}));

export const languageLink = new SetContextLink(({ headers }) => ({ headers: setHttpHeaders(headers) }));
