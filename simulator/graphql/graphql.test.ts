import { once } from 'node:events';
import { removeDirectivesFromDocument } from '@apollo/client/utilities/internal';
import { type DocumentNode, validate } from 'graphql';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import * as baskets from '@/cloud/graphql/documents/baskets';
import * as comments from '@/cloud/graphql/documents/comments';
import * as cookingHistory from '@/cloud/graphql/documents/cookingHistory';
import * as homeFeed from '@/cloud/graphql/documents/homeFeed';
import * as profiles from '@/cloud/graphql/documents/profiles';
import * as sharing from '@/cloud/graphql/documents/sharing';
import * as sharingEvents from '@/cloud/graphql/documents/sharingEvents';
import { type Simulator, startSimulator } from '../server.ts';
import { appliancesOf } from '../services/appliances.ts';
import { historyOf } from '../services/userActivity.ts';
import { schema } from './service.ts';
import { signIn } from './testCaller.ts';

let simulator: Simulator;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
});
afterEach(() => simulator.stop());

test('every operation of the app fits the schema', () => {
  const documents = Object.entries({
    ...baskets,
    ...comments,
    ...cookingHistory,
    ...homeFeed,
    ...sharing,
    ...sharingEvents,
    ...profiles,
  });
  for (const [name, document] of documents.filter(([key]) => key.endsWith('Document'))) {
    // Leave out the fields that only exist in the app's cache, because they are never sent.
    const sent = removeDirectivesFromDocument([{ name: 'client', remove: true }], document as DocumentNode);
    if (sent) expect(validate(schema, sent), name).toEqual([]);
  }
});

test('a request with an invalid token gets the error that the app recognises', async () => {
  const response = await fetch(`${simulator.url}/graphql`, {
    method: 'POST',
    headers: { authorization: 'x' },
  });
  expect(response.status).toBe(401);
  const errors = [{ errorType: 'UnauthorizedException', message: 'Unauthorized' }];
  expect(await response.json()).toEqual({ errors });

  const header = Buffer.from(JSON.stringify({ Authorization: 'x' })).toString('base64');
  const socket = new WebSocket(`${simulator.url.replace('http', 'ws')}/graphql/realtime?header=${header}`);
  await once(socket, 'open');
  socket.send(JSON.stringify({ type: 'connection_init' }));
  const [message] = await once(socket, 'message');
  expect(JSON.parse(message.toString())).toEqual({ type: 'connection_error', payload: { errors } });
});

test('a guest may join the cook of a shared appliance, and a stranger can’t see it', async () => {
  const [owner, guest, stranger] = ['owner', 'guest', 'stranger'].map((name) =>
    signIn(simulator, `${name}@example.com`),
  );
  const [appliance] = appliancesOf(simulator.control).all();
  if (!owner || !guest || !stranger || !appliance) throw new Error('The test is incomplete');
  const { device_id } = appliance;
  appliancesOf(simulator.control).put({ ...appliance, owner: owner.id });
  const time = new Date().toISOString();
  // Use a number as the session id, like cookers.
  const data = { device_id, session_id: 7 };
  historyOf(simulator.control).put('c', {
    ...{ cooking_history_id: 'c', user_id: owner.id, created_at: time, updated_at: time },
    ...{ type: 2, model_number: 'TV11', cooking_key: undefined, data },
  });
  const invite = `mutation { sharedDeviceInvite(device_id: "${device_id}", email: "guest@example.com", permission: VIEW) { shared_device_id } }`;
  expect(await guest.sendQuery(invite)).toBe('This is not your appliance');
  const { shared_device_id } = (await owner.sendQuery(invite)).sharedDeviceInvite;
  const accept = `mutation { sharedDeviceAccept(shared_device_id: "${shared_device_id}", permission: CONTROL) { permission } }`;
  const join = 'mutation { cookJoin(client_id: "1", cooking_history_id: "c") { status } }';

  expect(await guest.sendQuery(join)).toBe('There is no such cook');
  expect(await stranger.sendQuery(accept)).toBe('There is no such share');
  expect(await guest.sendQuery(accept)).toEqual({ sharedDeviceAccept: { permission: 'VIEW' } });
  expect(await guest.sendQuery(join)).toEqual({ cookJoin: { status: 'JOINED' } });
  expect(await stranger.sendQuery(join)).toBe('There is no such cook');

  const starter =
    '{ sessionsCookingHistory(session_id: "7") { user_id cooking_history { cooking_history_users { user { email } } } } }';
  expect(await guest.sendQuery(starter)).toEqual({
    sessionsCookingHistory: [
      {
        user_id: owner.id,
        cooking_history: { cooking_history_users: [{ user: { email: 'guest@example.com' } }] },
      },
    ],
  });
});

test('a user’s activities are visible until they are made private, and user names are unique', async () => {
  const [ann, ben] = ['ann', 'ben'].map((name) => signIn(simulator, `${name}@example.com`));
  if (!ann || !ben) throw new Error('The test is incomplete');
  expect(
    await ann.sendQuery('mutation { userProfileAdd(profile: { username: "Ann" }) { username } }'),
  ).toEqual({
    userProfileAdd: { username: 'Ann' },
  });
  expect(
    await ben.sendQuery('mutation { userProfileAdd(profile: { username: "ann" }) { username } }'),
  ).toMatch('username_UNIQUE');
  await ann.sendQuery('mutation { ratingAdd(rating: { rating: 4, recipe_id: "beef-stew" }) { rating_id } }');
  const comment = 'comment: { message: "Good", recipe_id: "beef-stew" }';
  await ann.sendQuery(`mutation { commentCreate(${comment}) { comment_id } }`);

  const list = (types: string) =>
    `{ socialActivities(user_id: "${ann.id}", activity_type: ${types}) { total social_activities { activity_type } } }`;
  expect((await ben.sendQuery(list('[]'))).socialActivities.total).toBe(2);
  expect((await ben.sendQuery(list('[RATING]'))).socialActivities.social_activities).toEqual([
    { activity_type: 'RATING' },
  ]);
  const hide = `userProfileUpdate(user_id: "${ann.id}", profile: { is_activity_public: false }) { username }`;
  await ann.sendQuery(`mutation { ${hide} }`);
  expect((await ben.sendQuery(list('[]'))).socialActivities.total).toBe(0);
  expect((await ann.sendQuery(list('[]'))).socialActivities.total).toBe(2);
});

test('a friend who changes her profile keeps her cooks and recipes', async () => {
  const nora = signIn(simulator, 'nora@example.com', 'nora');
  const profile = 'username bio num_recipes_cooked recipes { recipe_id }';
  const { profile: before } = await nora.sendQuery(`{ profile(user_id: "nora") { ${profile} } }`);
  expect(before.num_recipes_cooked).toBeGreaterThan(0);
  const rename = `userProfileUpdate(user_id: "nora", profile: { username: "nora" }) { ${profile} }`;
  expect(await nora.sendQuery(`mutation { ${rename} }`)).toEqual({
    userProfileUpdate: { ...before, username: 'nora' },
  });
  // Check that another user can take her old user name.
  const ann = signIn(simulator, 'ann@example.com');
  const take = `mutation { userProfileAdd(profile: { username: "${before.username}" }) { username } }`;
  expect(await ann.sendQuery(take)).toEqual({ userProfileAdd: { username: before.username } });
});
