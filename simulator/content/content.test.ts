/*
 * Checks over HTTP that the simulator's sample content fits together: pictures exist, help pages
 * are translated, past cooks point to real presets and the README names a working account. Each
 * test gets a fresh simulator and a token for the sample user, which the helpers send along. The
 * tests read the content as a client would, so they also cover the routes that serve it.
 */
import { readFile } from 'node:fs/promises';
import { beforeEach, expect, test } from 'vitest';
import type { Cloud } from '../cloud.ts';
import { findByEmail, signInWithPassword } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';
import { startSimulator } from '../server.ts';
import { PRESET_VERSION } from './presets/trees.ts';

let url: string;
let cloud: Cloud;
let headers: Record<string, string>;

beforeEach(async () => {
  // Port 0 lets the system pick a free port, and the database in memory starts anew, so tests
  // can't disturb each other.
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSampleUser: true });
  ({ url, control: cloud } = simulator);
  const sam = findByEmail(cloud, 'sam@example.com');
  if (!sam) throw new Error('Sam is missing');
  headers = { Authorization: `Bearer ${issueIdToken(cloud, sam, 'password', Date.now() / 1000)}` };
  // Vitest calls a function returned from beforeEach after the test, which stops the simulator.
  return simulator.stop;
});

const read = async (path: string) => (await fetch(url + path, { headers })).json();

async function readPresets(type: string) {
  // The file itself is gzip data, so it has to be unpacked here before it can be parsed.
  const { body } = await fetch(`${url}/calculator/presets/${type}-${PRESET_VERSION}.json.gz`);
  return new Response(body?.pipeThrough(new DecompressionStream('gzip'))).json();
}

test('every picture and video used in the content exists in each size', async () => {
  const pages = [
    await read('/recipes/search?size=50'),
    await read('/recipes/dynamic-recipes-screen?limit=50&offset=0&timestamp=2026-05-01T10:00:00.000Z'),
    await read('/help/sections-about'),
    await read('/help/faq'),
    await read('/users/cook-again'),
    await read('/users/favorite-calculations'),
    ...(await Promise.all(['ASC', 'AST', 'ASO'].map(readPresets))),
  ];
  const text = JSON.stringify(pages);
  // Pictures appear in two forms: as a path below /media/, and as the bare file name of an icon.
  // The set drops repeated names.
  const names = new Set([
    ...[...text.matchAll(/\/media\/([\w-]+\.\w+)/g)].map(([, name]) => name),
    ...(text.match(/ico_\w+\.png/g) ?? []),
  ]);
  // Without this, the test would also pass if the patterns found nothing.
  expect(names.size).toBeGreaterThan(30);
  // Collects the names instead of stopping at the first, so that a failure shows every missing
  // file.
  const missing = [];
  for (const name of names) {
    const { ok } = await fetch(`${url}/media/512/${name}`);
    if (!ok) missing.push(name);
  }
  expect(missing).toEqual([]);
});

test('every help page exists in French', async () => {
  const readAll = (language: string) =>
    Promise.all(
      ['sections-about', 'sections-faq', 'sections-troubleshooting'].map(async (name) => {
        const answer = await fetch(`${url}/help/${name}`, {
          headers: { ...headers, 'Accept-Language': language },
        });
        const [section] = (await answer.json()).data;
        return (section.videos ?? section.faq ?? section.troubleshooting).map(
          (entry: { title?: string; question?: string }) => entry.title ?? entry.question,
        );
      }),
    );
  const [english, french] = [(await readAll('en-US')).flat(), (await readAll('fr-CA')).flat()];
  expect(french).toHaveLength(english.length);
  // A title that is the same in both languages counts as untranslated.
  expect(french.filter((title) => english.includes(title))).toEqual([]);
});

test('the problems of an appliance include those that all appliances may have', async () => {
  const categories = await read('/devices/categories');
  for (const { category_id } of categories.data) {
    const { data } = await read(`/help/sections-troubleshooting?device_category_id=${category_id}`);
    expect(JSON.stringify(data)).toContain('My appliance won’t connect to Wi-Fi');
  }
});

test('past cooks that were started from presets can be found by their path', async () => {
  const cooks = await read('/users/cook-again?model_number=TP21-6-WIFI');
  // toMatchObject also compares the length of an array, so there must be exactly one such cook.
  expect(cooks.data).toMatchObject([
    { result_node: { data: { results: { result_options: { name: 'Brown Rice' } } } } },
  ]);
  const query = '{ cookingHistory(type: [0, 4]) { cooking_history { data } } }';
  const answer = await fetch(`${url}/graphql`, {
    method: 'POST',
    headers: { authorization: headers.Authorization?.slice(7) ?? '', 'Content-Type': 'application/json' },
    body: JSON.stringify({ query }),
  });
  const { cooking_history } = (await answer.json()).data.cookingHistory;
  // The data of a cook is JSON in a string. Cooks without a preset turn into an empty list, which
  // flatMap drops.
  const presets = cooking_history.flatMap(({ data }: { data: string }) => JSON.parse(data).preset ?? []);
  expect(presets).toHaveLength(2);
  for (const { path, calculator_type } of presets) {
    // The array makes the path a single key. As a plain string, a dot in it would be read as a
    // step into a nested object.
    expect(await readPresets(calculator_type)).toHaveProperty([path]);
  }
});

test('the account in the README exists, also after all data was deleted', async () => {
  const readme = await readFile(new URL('../../README.md', import.meta.url), 'utf8');
  const [, email = '', password = ''] = /`(\S+@\S+)` with the password `(\S+)`/.exec(readme) ?? [];
  expect(signInWithPassword(cloud, email, password).emailVerified).toBe(true);
  await fetch(`${url}/control/state`, { method: 'DELETE' });
  // Signing in again shows that deleting the state brings the sample account back.
  expect(signInWithPassword(cloud, email, password).emailVerified).toBe(true);
});
