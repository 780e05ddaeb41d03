import type { Cloud } from '../cloud.ts';
import { clientsOf, settingsOf } from './users.ts';

/** What a message says, in English and in French. */
export type Text = readonly [english: string, french: string];

interface PushMessage {
  title: string;
  body: Text;
  /** Messages of one thread belong together on the phone. */
  threadId: string;
  data: Record<string, string>;
}

/** Sends a message to the phone that a notification key names, unless its owner wants to hear nothing of cooks. */
export function pushTo(cloud: Cloud, key: unknown, { body: [english, french], ...message }: PushMessage) {
  const client = clientsOf(cloud).get(String(key).replace(/^client:/, ''));
  if (!client?.notification_token) return;
  if (settingsOf(cloud).get(client.user_id)?.notifications.cooking === false) return;
  const body = client.language_code.startsWith('fr') ? french : english;
  cloud.phones.change('push', {
    ...message,
    body,
    to: client.notification_token,
    sentTime: cloud.now(),
  });
}
