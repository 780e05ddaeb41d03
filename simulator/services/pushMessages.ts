import type { Fields } from '../appliances/appliance.ts';
import type { Cloud } from '../cloud.ts';
import { readJson } from '../frame/readJson.ts';
import { phonesAlong } from './userActivity.ts';
import { type Client, clientsOf, settingsOf } from './users.ts';

/** What a message says, in English and in French. */
export type Text = readonly [english: string, french: string];

interface PushMessage {
  title: string;
  body: Text;
  /** The cook's id: messages of one thread belong together on the phone. */
  threadId: string;
  data: Record<string, string>;
}

/** Whom a cook names, one phone by its key or else a person with all their phones, and those who cook along. */
function findPhones(cloud: Cloud, { notification_key, notification }: Fields, cookId: string) {
  const along = phonesAlong(cloud, cookId);
  const { user_id: userId } = (readJson(String(notification)) ?? {}) as Fields;
  const isNamed = ({ client_id, user_id }: Client) =>
    notification_key ? notification_key === `client:${client_id}` : user_id === userId;
  return clientsOf(cloud)
    .all()
    .filter((phone) => isNamed(phone) || along.includes(phone.client_id));
}

/** Sends a message to the phones of a cook, unless their owner wants to hear nothing of cooks. */
export function pushTo(cloud: Cloud, cook: Fields, { body: [english, french], ...message }: PushMessage) {
  for (const { notification_token: to, user_id, language_code } of findPhones(
    cloud,
    cook,
    message.threadId,
  )) {
    if (!to || settingsOf(cloud).get(user_id)?.notifications.cooking === false) continue;
    const body = language_code.startsWith('fr') ? french : english;
    cloud.phones.change('push', { ...message, body, to, sentTime: cloud.now() });
  }
}
