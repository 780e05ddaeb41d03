import type { BrowserCommand } from 'vitest/node';
import type * as Accounts from '../simulator/identity/accounts.ts';
import type * as Tokens from '../simulator/identity/tokens.ts';
import type * as Server from '../simulator/server.ts';

/** Loads a module of the simulator. Only views that need a cloud do so, and many test runs have none. */
const load = <Module>(file: string): Promise<Module> =>
  import(new URL(`../simulator/${file}.ts`, import.meta.url).href);

/** Functions that stop a cloud, keyed by the cloud's address. Several test files may have clouds at the same time. */
const stops = new Map<string, () => Promise<void>>();

/**
 * Starts a cloud with the sample user, which a page can't do itself. Returns the cloud's address, and the user's data
 * as the app stores them after a login.
 */
export const openCloud: BrowserCommand<[]> = async () => {
  const { startSimulator } = await load<typeof Server>('server');
  const { findByEmail } = await load<typeof Accounts>('identity/accounts');
  const { issueIdToken } = await load<typeof Tokens>('identity/tokens');
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSampleUser: true });
  stops.set(simulator.url, simulator.stop);
  const account = findByEmail(simulator.control, 'sam@example.com');
  if (!account) throw new Error('The sample user has no account');
  const token = issueIdToken(simulator.control, account, 'password', Math.floor(Date.now() / 1000));
  const user = { user_id: account.id, email: account.email, token, expires_at: Date.now() + 3_600_000 };
  return { url: simulator.url, user };
};

export const closeCloud: BrowserCommand<[url: string]> = async (_, url) => {
  await stops.get(url)?.();
  stops.delete(url);
};
