import type { WebSocket } from 'ws';

/** Hears the messages of a web socket: JSON with a `type`. A client that sends anything else is sent away. */
export function onMessage<Message extends { type: string }>(
  socket: WebSocket,
  listener: (message: Message) => void,
) {
  socket.on('message', (text) => {
    const message = parse(String(text));
    if (typeof message?.type === 'string') listener(message);
    else socket.close(1007, 'Expected JSON with a "type"');
  });
}

function parse(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
