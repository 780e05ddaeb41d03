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

/** Every address that an answer names. */
const addressesIn = (answer: unknown) => JSON.stringify(answer).match(/http[^"]+/g) ?? [];

test('the feed has all kinds of components on its pages, with pictures and films that are there', async () => {
  const kinds = new Set<string>();
  const addresses = new Set<string>();
  const orders = [];
  let after: string | null = null;
  let pages = 0;
  do {
    const { homeFeed }: Awaited<ReturnType<typeof ann.ask>> = await ann.ask(`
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
    for (const address of addressesIn(homeFeed)) addresses.add(address.replace('{theme}', 'dark'));
    ({ after } = homeFeed);
    pages += 1;
  } while (after);
  expect([...kinds]).toHaveLength(8);
  expect(pages).toBeGreaterThanOrEqual(3);
  expect(orders).toEqual(orders.map((_, index) => index + 1));
  expect(addresses.size).toBeGreaterThan(20);
  for (const address of addresses) expect(await fetch(address), address).toMatchObject({ ok: true });
});

test('it greets by the time that the phone sends', async () => {
  const greet = async (time: string) => {
    const answer = await ann.ask(
      `{ greeting(timestamp: "${time}") { greeting(timestamp: "${time}") { greeting } } }`,
    );
    return answer.greeting?.greeting.greeting ?? answer;
  };
  expect(await greet(morning)).toBe('Good morning, <name>!');
  expect(await greet('2026-12-24T18:00:00.000Z')).toBe('Good evening, <name>!');
  expect(await greet('this morning')).toBe("Variable 'timestamp' has an invalid value.");
});

test('one operation is refused once, and the others go on', async () => {
  simulator.control.switches.add({ path: '/graphql/GetHomeRecipes', status: 400, times: 1 });
  const ask = (name: string) => ann.ask(`query ${name} { recipes(ids: ["beef-stew"]) { recipes { name } } }`);
  expect(await ask('GetOthers')).toHaveProperty('recipes');
  expect(await ask('GetHomeRecipes')).not.toHaveProperty('recipes');
  expect(await ask('GetHomeRecipes')).toHaveProperty('recipes');
});
