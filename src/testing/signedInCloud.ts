import { onTestFinished } from 'vitest';
import { config } from '@/base/config';
import { createAccount } from '../../simulator/identity/accounts';
import { issueIdToken } from '../../simulator/identity/tokens';
import { startSimulator } from '../../simulator/server';

/** Points the app at a simulated cloud of the test's own, in which Ann has an account. */
export async function startSignedInCloud() {
  const simulator = await startSimulator({ port: 0, database: ':memory:' });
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
  const email = 'ann@example.com';
  const account = createAccount(simulator.control, { email, displayName: 'Doe, Ann' });
  return {
    cloud: simulator.control,
    user: { user_id: account.id, email },
    issueToken: () => issueIdToken(simulator.control, account, 'password', Math.floor(Date.now() / 1000)),
  };
}
