import { type DocumentNode, print } from 'graphql';
import { onTestFinished } from 'vitest';
import { config } from '@/base/config';
import { createAccount } from '../../simulator/identity/accounts';
import { issueIdToken } from '../../simulator/identity/tokens';
import { startSimulator } from '../../simulator/server';
import { getOrCreateUserRecord } from '../../simulator/services/userRecords';

/** Connects the app to a new simulated cloud in which Ann has an account. */
export async function startSignedInCloud() {
  const simulator = await startSimulator({ port: 0, database: ':memory:' });
  const { control: cloud } = simulator;
  const before = { ...config };
  config.PRISMA_ENDPOINT = `${simulator.url}/{service}`;
  config.GRAPHQL_ENDPOINT = `${simulator.url}/graphql`;
  config.API_ENDPOINT = `${simulator.url}/`;
  config.PUBSUB_ENDPOINT = `${simulator.url.replace('http', 'ws')}/mqtt`;
  config.IDENTITY_POOL_ENDPOINT = `${simulator.url}/cognito-identity.amazonaws.com`;
  onTestFinished(async () => {
    Object.assign(config, before);
    await simulator.stop();
  });

  function addUser(email: string, displayName?: string) {
    const account = createAccount(cloud, { email, displayName });
    const issueToken = () => issueIdToken(cloud, account, 'password', Math.floor(Date.now() / 1000));
    const user = { user_id: account.id, email };
    return {
      user,
      issueToken,
      /** Returns what the app stores about a user who has just logged in. */
      createSession: () => ({ ...user, token: issueToken(), expires_at: Date.now() + 3_600_000 }),
      /** Sends a query to the GraphQL service without using the app. Returns the response's first field. */
      async sendQuery<Answer>(document: DocumentNode, variables: object): Promise<Answer> {
        getOrCreateUserRecord(cloud, account);
        const response = await fetch(config.GRAPHQL_ENDPOINT, {
          method: 'POST',
          headers: { authorization: issueToken(), 'Content-Type': 'application/json' },
          body: JSON.stringify({ query: print(document), variables }),
        });
        const { data, errors } = await response.json();
        if (errors) throw new Error(errors[0].message);
        return Object.values(data)[0] as Answer;
      },
    };
  }

  return { cloud, addPerson: addUser, ...addUser('ann@example.com', 'Doe, Ann') };
}
