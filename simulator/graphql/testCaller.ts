import { createAccount } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';
import type { Simulator } from '../server.ts';
import { takeUserRecord } from '../services/userRecords.ts';

/** Somebody new who asks the GraphQL service: `ask` gives the data, or the first thing that is wrong. */
export function signIn({ control, url }: Simulator, email: string, id?: string) {
  const account = createAccount(control, { email, id });
  takeUserRecord(control, account);
  const token = issueIdToken(control, account, 'password', Date.now() / 1000);
  const ask = async (query: string) => {
    const response = await fetch(`${url}/graphql`, {
      method: 'POST',
      headers: { authorization: token, 'Content-Type': 'application/json' },
      body: JSON.stringify({ query }),
    });
    const { data, errors } = await response.json();
    return errors ? errors[0].message : data;
  };
  return { id: account.id, token, ask };
}
