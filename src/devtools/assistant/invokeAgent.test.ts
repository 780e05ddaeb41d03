/*
 * Tests the client of the assistant against a local test cloud, from building the URL to reading
 * the event stream. `openConversation` signs a user in, prepares a second token for the renewal
 * and returns a `sendPrompt` that lists what was reported. The request tests compare that list,
 * and the fault tests also look at the requests that reached the cloud.
 */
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

// The region is the fourth part of the name between colons, here "eu-west-1". The name itself is
// encoded, because its "/" would otherwise split the path.
test('the URL is built from the name of the runtime', () => {
  expect(getEndpointUrl(ARN, '')).toBe(
    `https://bedrock-agentcore.eu-west-1.amazonaws.com${PATH}?qualifier=DEFAULT`,
  );
  expect(getEndpointUrl('', '')).toBe('');
});

// "data:" without a blank is skipped, since the prefix includes the blank. The "\r" does no harm,
// as JSON allows it as white space. A missing step becomes an empty text, and the cut-off last
// line is returned so that it can be joined with the next chunk.
test('only complete data lines with a known event are read from the stream', () => {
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
  // Use another user's token as the new one. Two tokens issued to one user within a second would be identical.
  const newToken = addPerson('renewed@example.com').issueToken();
  // Renewal yields the second token without a request, and the spy counts how often it is asked
  // for.
  const refresh = vi.spyOn(authService, 'refreshToken').mockResolvedValue({ token: newToken });
  const config = { endpointUrl: getEndpointUrl(ARN, cloud.url), sessionId: SESSION_ID, userId: user.user_id };

  async function sendPrompt(prompt: string, changes: Partial<typeof config> = {}) {
    // Events and errors go into one list, so a test also sees their order. A transcript is listed
    // by its text, which shows whether its accented characters survived.
    const received: string[] = [];
    await invokeAgent(
      { ...config, ...changes },
      prompt,
      (event) => received.push(event.type === 'transcript' ? event.text : event.type),
      ({ message }) => received.push(message),
    );
    return received;
  }
  // In the order in which they are expected to be used: first the user's own token, then the
  // renewed one.
  return { cloud, refresh, tokens: [token, newToken], sendPrompt };
}

const RECIPE_EVENTS = ['progress', 'progress', 'progress', 'recipe', 'message'];
const TRANSCRIPT = 'Today: chicken à la crème!';
const VIDEO_EVENTS = ['progress', 'progress', TRANSCRIPT, 'progress', 'progress', 'recipe', 'message'];
let conversation: Awaited<ReturnType<typeof openConversation>>;
// A new cloud for each test, so that faults and recorded requests don't carry over.
beforeEach(async () => {
  conversation = await openConversation();
});

// A character such as "è" takes two bytes in UTF-8, which may arrive in different chunks. Decoding
// each chunk by itself would garble the transcript.
test('events arrive once and in order, even if the network splits lines and characters', async () => {
  expect(await conversation.sendPrompt('Chicken as in https://example.com/film')).toEqual(VIDEO_EVENTS);
});

test.each([
  [
    'if the token is refused, the request is repeated with a new one',
    { status: 401, times: 1 },
    RECIPE_EVENTS,
    2,
  ],
  ['a second refusal is reported', { status: 401, times: 2 }, ['Recipe Agent error: 401'], 2],
  ['a failure is reported and not retried', { status: 500, times: 1 }, ['Recipe Agent error: 500'], 1],
  [
    'events that arrived before the connection broke are kept',
    { breakAfter: 4 },
    ['progress', 'Network request failed'],
    1,
  ],
])('%s', async (_, fault, expectedEvents, requests) => {
  const { cloud, refresh, tokens, sendPrompt } = conversation;
  // The fault applies to the assistant's path. With 401 once, the second attempt succeeds; with
  // 401 twice, the second refusal must end in an error and not in a third request.
  cloud.switches.add({ path: '/runtimes', ...fault });
  expect(await sendPrompt('Chicken')).toEqual(expectedEvents);
  const seen = cloud.getRequests('/runtimes');
  expect(seen.map(({ body }) => body)).toEqual(Array(requests).fill('{"prompt":"Chicken"}'));
  // With two requests, the first must carry the old token and the second the renewed one. With one
  // request, the renewed token must not appear.
  expect(seen.map(({ headers }) => headers.authorization)).toEqual(
    tokens.slice(0, requests).map((token) => `Bearer ${token}`),
  );
  expect(refresh).toHaveBeenCalledTimes(requests - 1);
});

// The "é" and the line break both lie outside the printable ASCII characters that `invokeAgent`
// accepts in a session id. Both cases must be reported through `onError` before anything is sent.
test.each([
  ['no assistant', { endpointUrl: '' }, /not configured/],
  ['an id that isn’t allowed in a header', { sessionId: 'soirée\n' }, /session ID/],
])('with %s, no request is sent', async (_, changes, message) => {
  const { cloud, sendPrompt } = conversation;
  expect(await sendPrompt('Chicken', changes)).toEqual([expect.stringMatching(message)]);
  expect(cloud.getRequests('/runtimes')).toEqual([]);
});
