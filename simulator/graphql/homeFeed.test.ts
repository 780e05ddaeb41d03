/*
 * Runs the home feed against a simulator that is started anew for each test, with its database in
 * memory and one signed-in user. The tests page through the whole feed and fetch its media, ask
 * for greetings at different hours, and make one named operation fail. Queries go through the
 * caller's sendQuery, which gives the data, or the error message as plain text when a query fails.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';
import { signIn } from './testCaller.ts';

let simulator: Simulator;
let ann: ReturnType<typeof signIn>;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  ann = signIn(simulator, 'ann@example.com');
});
afterEach(() => simulator.stop());

const morning = '2026-12-24T08:00:00.000Z';

/** All web addresses in an answer. */
const addressesIn = (answer: unknown) => JSON.stringify(answer).match(/http[^"]+/g) ?? [];

test('the feed’s pages have all kinds of components, and their pictures and videos exist', async () => {
  const kinds = new Set<string>();
  const addresses = new Set<string>();
  const orders = [];
  let after: string | null = null;
  let pages = 0;
  // Follows the cursor until it is null. The first request sends null as well, so the loop has to
  // run before the condition can be checked.
  do {
    const { homeFeed }: Awaited<ReturnType<typeof ann.sendQuery>> = await ann.sendQuery(`
      query GetHomeFeed { homeFeed(timestamp: "${morning}", after: ${JSON.stringify(after)}) { after has_more data {
        __typename order
        ... on GreetingComponent { greeting(timestamp: "${morning}") { image } }
        ... on StoryComponent { stories { image recipes { cover_photo cover_trailer profiles { profile { display_picture } } } } }
        ... on HowtosComponent { howtos { photo video } }
        ... on ChefTipComponent { tip { image } }
        ... on BannerComponent { banner { image action { link } } }
        ... on KitchenInsightComponent { kitchen_insight { video } }
      } } }`);
    for (const { __typename, order } of homeFeed.data) {
      kinds.add(__typename);
      orders.push(order);
    }
    // Greeting images keep a {theme} placeholder for the app to fill in. It must be replaced here,
    // or the fetch below would ask for a name with braces in it.
    for (const address of addressesIn(homeFeed)) addresses.add(address.replace('{theme}', 'dark'));
    ({ after } = homeFeed);
    pages += 1;
  } while (after);
  expect([...kinds]).toHaveLength(8);
  expect(pages).toBeGreaterThanOrEqual(3);
  // Order must run 1, 2, 3 and so on across the page boundaries, which shows that no component is
  // skipped or sent twice.
  expect(orders).toEqual(orders.map((_, index) => index + 1));
  expect(addresses.size).toBeGreaterThan(20);
  for (const address of addresses) expect(await fetch(address), address).toMatchObject({ ok: true });
});

test('the greeting depends on the time that the phone sends', async () => {
  const greet = async (time: string) => {
    // The outer timestamp composes the feed, but the inner one chooses the greeting and is the one
    // that gets checked.
    const answer = await ann.sendQuery(
      `{ greeting(timestamp: "${time}") { greeting(timestamp: "${time}") { greeting } } }`,
    );
    // A failed query gives a string, which has no greeting, so the message itself is returned.
    return answer.greeting?.greeting.greeting ?? answer;
  };
  expect(await greet(morning)).toBe('Good morning, <name>!');
  expect(await greet('2026-12-24T18:00:00.000Z')).toBe('Good evening, <name>!');
  expect(await greet('this morning')).toBe("Variable 'timestamp' has an invalid value.");
});

test('one operation fails once, and the others keep working', async () => {
  simulator.control.switches.add({ path: '/graphql/GetHomeRecipes', status: 400, times: 1 });
  // The query is the same each time, so only the operation's name can decide whether the switch
  // applies.
  const sendNamedQuery = (name: string) =>
    ann.sendQuery(`query ${name} { recipes(ids: ["beef-stew"]) { recipes { name } } }`);
  expect(await sendNamedQuery('GetOthers')).toHaveProperty('recipes');
  expect(await sendNamedQuery('GetHomeRecipes')).not.toHaveProperty('recipes');
  expect(await sendNamedQuery('GetHomeRecipes')).toHaveProperty('recipes');
});
