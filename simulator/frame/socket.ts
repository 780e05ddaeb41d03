import type { WebSocket } from 'ws';
import { parseJson } from './parseJson.ts';

/** Listens to the messages of a web socket: JSON with a `type`. A client that sends anything else is disconnected. */
export function onMessage<Message extends { type: string }>(
  socket: WebSocket,
  listener: (message: Message) => void,
) {
  socket.on('message', (text) => {
    const message = parseJson(String(text)) as Message | undefined;
    if (typeof message?.type === 'string') listener(message);
    else socket.close(1007, 'Expected JSON with a "type"');
  });
}
