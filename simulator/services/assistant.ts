/*
 * Answers a prompt with a scripted stream of server-sent events. The request is checked first,
 * then one generator chooses the events and another sends each of them in two pieces with pauses
 * between. Nothing of the conversation is kept here, so every prompt is answered by itself.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { recipesByPrompt } from '../content/assistantRecipes.ts';
import { HttpError, type HttpRequest, type HttpResponse, readJsonBody } from '../frame/http.ts';
import { readCaller } from '../frame/rest.ts';
import { checkShape } from '../frame/shape.ts';
import type { Simulation } from '../simulation.ts';

const HEADER = 'x-amzn-bedrock-agentcore-runtime-';
/** Shortest id for a conversation that the service accepts. */
const MIN_ID_LENGTH = 33;

const FOLLOW_UP = 'Ask me to change anything: other amounts, another appliance, no onions.';
const NO_IDEA =
  'I can write a recipe for chicken thighs in the oven, rice or a mushroom risotto in the cooker, or turkey on the grill.';

/** Events with which the assistant answers a prompt, in their order. */
function* converse(prompt: string): Generator<object, void> {
  yield { type: 'progress', step: 'Reading your request' };
  const dish = recipesByPrompt.find(({ promptPattern }) => promptPattern.test(prompt));
  // The first matching pattern decides the dish. Without a match the stream ends after this
  // message and contains no recipe event.
  if (!dish) {
    yield { type: 'message', content: NO_IDEA };
    return;
  }
  // A link adds a transcript with accented letters, so the cut in stream falls inside a character
  // for this event.
  if (/https?:/.test(prompt)) {
    yield { type: 'progress', step: 'Listening to the video' };
    yield { type: 'transcript', text: 'Today: chicken à la crème!' };
  }
  yield { type: 'progress', step: 'Collecting the ingredients' };
  yield { type: 'progress', step: 'Setting up your appliances' };
  const extractor_output = { raw: '### Dish\nsource: what you asked for\n' };
  yield { type: 'recipe', data: { ...dish.recipe, extractor_output } };
  yield { type: 'message', content: FOLLOW_UP };
}

/**
 * Splits each event in the middle, or within its first accented letter, because a real network can also split the
 * stream anywhere.
 */
async function* stream(prompt: string, pauseMs: number) {
  // A line that starts with a colon is a comment in this format, which parsers skip. It goes out
  // before the first pause.
  yield ': the assistant is there\r\n\r\n';
  for (const event of converse(prompt)) {
    await wait(pauseMs);
    const line = Buffer.from(`data: ${JSON.stringify(event)}\r\n\r\n`);
    const accent = line.findIndex((byte) => byte > 0x7f);
    // In UTF-8 the first byte above 0x7f begins a multi-byte character. For à (C3 A0) the first
    // piece ends with C3 and the second starts with A0, so a client that decodes each piece
    // separately garbles the letter.
    const middle = accent < 0 ? Math.floor(line.length / 2) : accent + 1;
    yield line.subarray(0, middle);
    await wait(pauseMs / 10);
    yield line.subarray(middle);
  }
}

/** The service of the assistant that writes recipes: `/runtimes/{its resource name}/invocations`. */
export function answerAssistant(request: HttpRequest, path: string, cloud: Simulation): HttpResponse {
  // The path is matched with its colons still percent-encoded, and the rest of the resource name
  // must be a single segment.
  if (request.method !== 'POST' || !/^\/arn%3Aaws%3A[^/]+\/invocations$/.test(path)) {
    throw new HttpError(404, 'ResourceNotFoundException', `There is no ${request.method} ${path}`);
  }
  readCaller(request, cloud);
  const { [`${HEADER}session-id`]: sessionId = '', [`${HEADER}user-id`]: userId } = request.headers;
  // A missing session id has become an empty string, so the length check refuses it too.
  if (sessionId.length < MIN_ID_LENGTH || !userId) {
    throw new HttpError(400, 'ValidationException', 'The conversation or its user has no valid id');
  }
  const { prompt } = checkShape(readJsonBody(request), { prompt: 'text' }, 'prompt');
  return {
    status: 200,
    headers: { 'Content-Type': 'text/event-stream' },
    body: '',
    pieces: stream(String(prompt), cloud.assistantPauseMs),
  };
}
