import { isRecord } from '@/base/isRecord';
import { getAuthToken, getNewToken } from '@/cloud/identityToken';
import type { AgentStreamEvent } from './types';

export interface AgentInvokeConfig {
  /** Empty if this build has no assistant. */
  endpointUrl: string;
  /** Id of the conversation. */
  sessionId: string;
  userId: string;
}

type OnEvent = (event: AgentStreamEvent) => void;
type OnError = (error: Error) => void;

/** Returns the URL of the assistant. `origin` replaces the vendor's scheme and host if it isn't empty. */
export function getEndpointUrl(runtimeArn: string, origin: string): string {
  if (!runtimeArn) return '';
  const region = runtimeArn.split(':')[3];
  const host = origin || `https://bedrock-agentcore.${region}.amazonaws.com`;
  return `${host}/runtimes/${encodeURIComponent(runtimeArn)}/invocations?qualifier=DEFAULT`;
}

const asText = (value: unknown = '') => (typeof value === 'string' ? value : JSON.stringify(value));

function readEvent(line: string): AgentStreamEvent | undefined {
  let event: unknown;
  try {
    event = JSON.parse(line);
  } catch {
    return undefined;
  }
  if (!isRecord(event)) return undefined;
  switch (event.type) {
    case 'progress':
      return { type: 'progress', step: asText(event.step) };
    case 'transcript':
      return { type: 'transcript', text: asText(event.text) };
    case 'recipe':
      return { type: 'recipe', data: event.data };
    case 'message':
      return { type: 'message', content: asText(event.content) };
    default:
      return undefined;
  }
}

const DATA = 'data: ';

/** Reports the events of all complete lines. Returns the last, incomplete line. */
export function parseSseChunk(text: string, onEvent: OnEvent): string {
  const lines = text.split('\n');
  const rest = lines.pop() ?? '';
  for (const line of lines) {
    const event = line.startsWith(DATA) ? readEvent(line.slice(DATA.length)) : undefined;
    if (event) onEvent(event);
  }
  return rest;
}

/** Longest time without data before a request is cancelled. The assistant may need minutes to watch a video. */
const SILENCE_LIMIT_MS = 5 * 60_000;

async function readStream(body: ReadableStream<Uint8Array>, onEvent: OnEvent, onData: () => void) {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  let unfinished = '';
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    onData();
    unfinished = parseSseChunk(unfinished + decoder.decode(part.value, { stream: true }), onEvent);
  }
}

async function doInvoke(
  { endpointUrl, sessionId, userId }: AgentInvokeConfig,
  prompt: string,
  token: string,
  onEvent: OnEvent,
  onError: OnError,
  signal?: AbortSignal,
): Promise<'retry' | 'done'> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  signal?.addEventListener('abort', abort);
  if (signal?.aborted) abort();
  let limit = setTimeout(abort, SILENCE_LIMIT_MS);
  const waitOn = () => {
    clearTimeout(limit);
    limit = setTimeout(abort, SILENCE_LIMIT_MS);
  };
  try {
    const { status, ok, body } = await fetch(endpointUrl, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        Accept: 'text/event-stream',
        Authorization: `Bearer ${token}`,
        'X-Amzn-Bedrock-AgentCore-Runtime-Session-Id': sessionId,
        'X-Amzn-Bedrock-AgentCore-Runtime-User-Id': userId,
      },
      body: JSON.stringify({ prompt }),
      signal: controller.signal,
    });
    if (status === 401) return 'retry';
    if (body) await readStream(body, onEvent, waitOn);
    if (!ok) onError(new Error(`Recipe Agent error: ${status}`));
  } catch {
    if (!signal?.aborted) onError(new Error('Network request failed'));
  } finally {
    clearTimeout(limit);
    signal?.removeEventListener('abort', abort);
  }
  return 'done';
}

const NOT_CONFIGURED =
  'Recipe Agent endpoint URL is not configured (RECIPE_AGENT_RUNTIME_ARN missing from .env)';
/** Characters that are allowed in a request header. */
const SENDABLE = /^[\x20-\x7e]*$/;

/**
 * Sends a prompt to the assistant and reports each event of the answer as it arrives. The promise resolves after the
 * last event.
 * It rejects only if no token is available. Any other error is passed to `onError`, at most once. `signal` cancels the
 * request without an error.
 */
export async function invokeAgent(
  config: AgentInvokeConfig,
  prompt: string,
  onEvent: OnEvent,
  onError: OnError,
  signal?: AbortSignal,
): Promise<void> {
  if (!config.endpointUrl) return onError(new Error(NOT_CONFIGURED));
  if (!SENDABLE.test(config.sessionId)) {
    return onError(new Error('The session ID may hold only plain letters, digits and signs'));
  }
  const attempt = async (token: string) => doInvoke(config, prompt, token, onEvent, onError, signal);
  if ((await attempt(await getAuthToken())) === 'done') return;
  if ((await attempt(await getNewToken())) === 'retry') onError(new Error('Recipe Agent error: 401'));
}
