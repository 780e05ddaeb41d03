import { type DocumentNode, print } from 'graphql';
import { onTestFinished } from 'vitest';
import { config } from '@/base/config';
import { createAccount } from '../../simulator/identity/accounts';
import { issueIdToken } from '../../simulator/identity/tokens';
import { startSimulator } from '../../simulator/server';
import { takeUserRecord } from '../../simulator/services/userRecords';

/** Points the app at a simulated cloud of the test's own, in which Ann has an account. */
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

  function addPerson(email: string, displayName?: string) {
    const account = createAccount(cloud, { email, displayName });
    const issueToken = () => issueIdToken(cloud, account, 'password', Math.floor(Date.now() / 1000));
    const user = { user_id: account.id, email };
    return {
      user,
      issueToken,
      /** What the app keeps of a person who has just signed in. */
      createSession: () => ({ ...user, token: issueToken(), expires_at: Date.now() + 3_600_000 }),
      /** Asks the GraphQL service without the app, and gives what the first field answers. */
      async ask<Answer>(document: DocumentNode, variables: object): Promise<Answer> {
        takeUserRecord(cloud, account);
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

  return { cloud, addPerson, ...addPerson('ann@example.com', 'Doe, Ann') };
}
