import type { Fields } from '../appliances/appliance.ts';
import type { Cloud } from '../cloud.ts';
import { readJson } from '../frame/readJson.ts';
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

/** Whom a cook names: one phone by its key, or else a person with all their phones. */
function findPhones(cloud: Cloud, { notification_key, notification }: Fields) {
  const phones = clientsOf(cloud).all();
  if (notification_key) return phones.filter(({ client_id }) => notification_key === `client:${client_id}`);
  const { user_id: userId } = (readJson(String(notification)) ?? {}) as Fields;
  return phones.filter(({ user_id }) => user_id === userId);
}

/** Sends a message to the phones that a cook names, unless their owner wants to hear nothing of cooks. */
export function pushTo(cloud: Cloud, cook: Fields, { body: [english, french], ...message }: PushMessage) {
  for (const { notification_token: to, user_id, language_code } of findPhones(cloud, cook)) {
    if (!to || settingsOf(cloud).get(user_id)?.notifications.cooking === false) continue;
    const body = language_code.startsWith('fr') ? french : english;
    cloud.phones.change('push', { ...message, body, to, sentTime: cloud.now() });
  }
}
