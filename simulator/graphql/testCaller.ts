import { createAccount } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';
import type { Simulator } from '../server.ts';
import { getOrCreateUserRecord } from '../services/userRecords.ts';

/** Creates a user for tests of the GraphQL service. `sendQuery` returns the data, or the first error message. */
export function signIn({ control, url }: Simulator, email: string, id?: string) {
  const account = createAccount(control, { email, id });
  getOrCreateUserRecord(control, account);
  const token = issueIdToken(control, account, 'password', Date.now() / 1000);
  const sendQuery = async (query: string) => {
    const response = await fetch(`${url}/graphql`, {
      method: 'POST',
      headers: { authorization: token, 'Content-Type': 'application/json' },
      body: JSON.stringify({ query }),
    });
    const { data, errors } = await response.json();
    return errors ? errors[0].message : data;
  };
  return { id: account.id, token, sendQuery };
}
