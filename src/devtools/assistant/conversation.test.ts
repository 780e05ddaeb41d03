/*
 * Checks the duration formats and how the reducer attaches transcripts to recipes. These are pure
 * functions, so the tests pass in ids and times themselves and need no setup.
 */
import { expect, test } from 'vitest';
import { conversationReducer, newConversation } from './conversation';
import { formatElapsed, parseDuration } from './formats';
import type { AgentStreamEvent } from './types';

// "PT45S" matches the pattern with neither hours nor minutes, which gives "-". "P1DT2H" has no
// "PT" in it and comes back unchanged.
test.each([
  ['PT15M', '15m'],
  ['PT1H30M', '1h 30m'],
  ['PT1H', '1h'],
  ['PT90M', '90m'],
  ['PT45S', '-'],
  [undefined, '-'],
  ['P1DT2H', 'P1DT2H'],
])('the duration %s is shown as %s', (duration, text) => {
  expect(parseDuration(duration)).toBe(text);
});

// Parts of a second are dropped, not rounded. Minutes aren't turned into hours: 3723 s are 62 × 60
// + 3.
test.each([
  [45_999, '45s'],
  [60_000, '1m 00s'],
  [3_723_000, '62m 03s'],
])('%i ms are shown as %s', (ms, text) => {
  expect(formatElapsed(ms)).toBe(text);
});

test('a transcript belongs to all recipes of the same answer, but not to later ones', () => {
  let conversation = newConversation;
  const receiveEvent = (event: AgentStreamEvent) => {
    const id = `${conversation.messages.length}`;
    conversation = conversationReducer(conversation, { type: 'received', event, id, now: 0 });
  };
  receiveEvent({ type: 'transcript', text: 'Hi!' });
  receiveEvent({ type: 'recipe', data: {} });
  receiveEvent({ type: 'recipe', data: {} });
  conversation = conversationReducer(conversation, { type: 'ended', now: 0 });
  receiveEvent({ type: 'recipe', data: {} });
  // Skips the sample recipe that a new conversation starts with.
  const transcripts = conversation.messages.slice(1).map(({ transcriptContent }) => transcriptContent);
  expect(transcripts).toEqual(['Hi!', 'Hi!', '']);
});
