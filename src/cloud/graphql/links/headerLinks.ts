import { SetContextLink } from '@apollo/client/link/context';
import { getAuthToken } from '@/cloud/identityToken';
import { setHttpHeaders } from '@/cloud/rest/headers';

/**
 * The service's authoriser takes the bare token, refreshed when it has expired. An operation for somebody who isn't
 * signed in yet brings its own.
 */
export const refreshLink = new SetContextLink(async ({ headers, token }) => ({
  headers: { ...headers, authorization: token ?? (await getAuthToken()) },
}));

export const languageLink = new SetContextLink(({ headers }) => ({ headers: setHttpHeaders(headers) }));
