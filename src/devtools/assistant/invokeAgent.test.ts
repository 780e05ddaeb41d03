import { beforeEach, expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { getEndpointUrl, invokeAgent, parseSseChunk } from './invokeAgent';
import type { AgentStreamEvent } from './types';

const ARN = 'arn:aws:bedrock-agentcore:eu-west-1:012345678901:runtime/chef-7';
const PATH =
  '/runtimes/arn%3Aaws%3Abedrock-agentcore%3Aeu-west-1%3A012345678901%3Aruntime%2Fchef-7/invocations';
const SESSION_ID = '0b8f5a3e-8c1d-4f0a-9a51-4a3a3f0f7c11';

test('the address follows from the name of the runtime', () => {
  expect(getEndpointUrl(ARN, '')).toBe(
    `https://bedrock-agentcore.eu-west-1.amazonaws.com${PATH}?qualifier=DEFAULT`,
  );
  expect(getEndpointUrl('', '')).toBe('');
});

test('of the stream only whole data lines with a known event count', () => {
  const events: AgentStreamEvent[] = [];
  const text = [
    ': hello',
    'event: message',
    'data:{"type":"message","content":"no blank"}',
    'data: {"type":"message","content":"taken"}\r',
    'data: {broken',
    'data: null',
    'data: {"type":"weather"}',
    'data: {"type":"progress"}',
    'data: {"type":"mess',
  ].join('\n');
  expect(parseSseChunk(text, (event) => events.push(event))).toBe('data: {"type":"mess');
  expect(events).toEqual([
    { type: 'message', content: 'taken' },
    { type: 'progress', step: '' },
  ]);
});

async function openConversation() {
  const { cloud, user, issueToken, addPerson } = await startSignedInCloud();
  cloud.assistantPauseMs = 0;
  const token = issueToken();
  startTestStore({ state: { Auth: { user: { ...user, token, expires_at: Date.now() + 60_000 } } } });
  // Two of one person's tokens from the same second would be the same.
  const newToken = addPerson('renewed@example.com').issueToken();
  const refresh = vi.spyOn(authService, 'refreshToken').mockResolvedValue({ token: newToken });
  const config = { endpointUrl: getEndpointUrl(ARN, cloud.url), sessionId: SESSION_ID, userId: user.user_id };

  async function ask(prompt: string, changes: Partial<typeof config> = {}) {
    const heard: string[] = [];
    await invokeAgent(
      { ...config, ...changes },
      prompt,
      (event) => heard.push(event.type === 'transcript' ? event.text : event.type),
      ({ message }) => heard.push(message),
    );
    return heard;
  }
  return { cloud, refresh, tokens: [token, newToken], ask };
}

const RECIPE = ['progress', 'progress', 'progress', 'recipe', 'message'];
const SPOKEN = 'Today: chicken à la crème!';
const FILM = ['progress', 'progress', SPOKEN, 'progress', 'progress', 'recipe', 'message'];
let conversation: Awaited<ReturnType<typeof openConversation>>;
beforeEach(async () => {
  conversation = await openConversation();
});

test('each event arrives once and in its order, though the network cuts their lines and letters', async () => {
  expect(await conversation.ask('Chicken as in https://example.com/film')).toEqual(FILM);
});

test.each([
  ['one refusal is mended by a new token', { status: 401, times: 1 }, RECIPE, 2],
  ['a second refusal is told', { status: 401, times: 2 }, ['Recipe Agent error: 401'], 2],
  ['a failure is told and not tried again', { status: 500, times: 1 }, ['Recipe Agent error: 500'], 1],
  [
    'what came before the connection broke stays',
    { breakAfter: 4 },
    ['progress', 'Network request failed'],
    1,
  ],
])('%s', async (_, fault, heard, requests) => {
  const { cloud, refresh, tokens, ask } = conversation;
  cloud.switches.add({ path: '/runtimes', ...fault });
  expect(await ask('Chicken')).toEqual(heard);
  const seen = cloud.seen('/runtimes');
  expect(seen.map(({ body }) => body)).toEqual(Array(requests).fill('{"prompt":"Chicken"}'));
  expect(seen.map(({ headers }) => headers.authorization)).toEqual(
    tokens.slice(0, requests).map((token) => `Bearer ${token}`),
  );
  expect(refresh).toHaveBeenCalledTimes(requests - 1);
});

test.each([
  ['no assistant', { endpointUrl: '' }, /not configured/],
  ['an id that no request can carry', { sessionId: 'soirée\n' }, /session ID/],
])('with %s nothing is sent', async (_, changes, message) => {
  const { cloud, ask } = conversation;
  expect(await ask('Chicken', changes)).toEqual([expect.stringMatching(message)]);
  expect(cloud.seen('/runtimes')).toEqual([]);
});
