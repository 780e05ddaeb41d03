/*
 * Runs GraphQL subscriptions over a web socket. A client opens the connection, then starts and
 * stops subscriptions by id, and each start carries its own authorisation. The map of running
 * subscriptions links the three: start adds an event stream and forwards its events, stop ends and
 * removes it, and closing the socket stops whatever is left.
 */
import type { IncomingMessage } from 'node:http';
import { subscribe } from 'graphql';
import type { WebSocket } from 'ws';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
import { onMessage } from '../frame/socket.ts';
import { authorize, parseQuery, rootValue, schema } from './service.ts';

/**
 * Announced to the client in the acknowledgement. Keep-alives go out every 60 seconds, five times
 * as often.
 */
const CONNECTION_TIMEOUT_MS = 300_000;
const KEEP_ALIVE_MS = 60_000;

interface Authorization {
  host?: string;
  Authorization?: string;
}

/**
 * The data in the payload is itself JSON text, with the query and its variables, so it is parsed a
 * second time in start.
 */
interface ClientMessage {
  id?: string;
  type: string;
  payload?: { data?: string; extensions?: { authorization?: Authorization } };
}

type Events = AsyncGenerator<unknown> | AsyncIterableIterator<unknown>;

const errorsOf = (error: unknown) =>
  error instanceof HttpError
    ? [{ errorType: error.code, message: error.message }]
    : [{ message: error instanceof Error ? error.message : 'The subscription failed' }];

/** Reads the authorisation from the address, because web sockets in browsers can't have headers. */
function readHeader(request: IncomingMessage): Authorization {
  // A request has only a path, so a base address is needed to parse it. Its host is not used.
  const header = new URL(request.url ?? '/', 'http://host').searchParams.get('header') ?? '';
  try {
    return JSON.parse(Buffer.from(header, 'base64').toString());
  } catch {
    // Unreadable authorisation is treated like none. It has no host, so the host check in
    // readCaller turns it down.
    return {};
  }
}

/** Returns the caller's account. The authorisation must be for this host. */
function readCaller(cloud: Cloud, request: IncomingMessage, { host, Authorization }: Authorization = {}) {
  const caller = authorize(cloud, Authorization);
  if (host !== request.headers.host) {
    throw new HttpError(400, 'BadRequestException', 'The authorisation is for another host');
  }
  return caller;
}

/** Handles the realtime protocol for one client. Its subscriptions end with the connection. */
export function connectRealtime(socket: WebSocket, cloud: Cloud, request: IncomingMessage) {
  const running = new Map<string, Events>();
  const send = (message: object) => socket.send(JSON.stringify(message));
  const keepAlive = setInterval(() => send({ type: 'ka' }), KEEP_ALIVE_MS);

  function open() {
    try {
      // Only the check matters here. The account isn't kept, because each start names its caller
      // again.
      readCaller(cloud, request, readHeader(request));
      send({ type: 'connection_ack', payload: { connectionTimeoutMs: CONNECTION_TIMEOUT_MS } });
      send({ type: 'ka' });
    } catch (error) {
      send({ type: 'connection_error', payload: { errors: errorsOf(error) } });
      socket.close();
    }
  }

  async function start(id: string, { data = '{}', extensions }: NonNullable<ClientMessage['payload']>) {
    const caller = readCaller(cloud, request, extensions?.authorization);
    const { query, variables } = JSON.parse(data);
    const document = parseQuery(query);
    // The parser gives either a document, which has a kind, or a list of errors, of which the
    // first is reported.
    if (!('kind' in document)) throw document[0];
    const contextValue = { cloud, caller };
    const events = await subscribe({ schema, document, rootValue, contextValue, variableValues: variables });
    // GraphQL returns errors from setting up a subscription instead of throwing them, so they are
    // thrown here to reach the same handler.
    if ('errors' in events) throw events.errors?.[0];
    // Stored before the acknowledgement, so that a client that stops right after it finds the
    // stream.
    running.set(id, events as Events);
    send({ id, type: 'start_ack' });
    // Waits here for as long as the subscription lives. The loop ends when stop closes the stream.
    for await (const payload of events as Events) send({ id, type: 'data', payload });
  }

  async function stop(id: string) {
    await running.get(id)?.return?.(undefined);
    running.delete(id);
    // After a disconnect, stop still runs to end the streams, but nobody is left to tell.
    if (socket.readyState === socket.OPEN) send({ id, type: 'complete' });
  }

  onMessage<ClientMessage>(socket, ({ id, type, payload = {} }) => {
    if (type === 'connection_init') open();
    else if (type === 'stop' && id) stop(id);
    else if (type === 'start' && id) {
      // Covers every failure in start, from authorisation to a broken stream, and names the
      // subscription it belongs to.
      start(id, payload).catch((error) => send({ id, type: 'error', payload: { errors: errorsOf(error) } }));
    }
  });
  socket.on('close', () => {
    clearInterval(keepAlive);
    for (const id of running.keys()) stop(id);
  });
}
