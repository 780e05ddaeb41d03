import type { Fields } from '../appliances/appliance.ts';
import type { Cloud } from '../cloud.ts';
import { parseJson } from '../frame/parseJson.ts';
import { addNotice, findParticipantPhones } from './userActivity.ts';
import { type Client, clientsOf, settingsOf } from './users.ts';

export type Text = readonly [english: string, french: string];

interface PushMessage {
  title: string;
  body: Text;
  /** Id of the cook. Phones group messages with the same id. */
  threadId: string;
  data: Record<string, string>;
  /** Whether the message only repeats an earlier one. */
  isReminder?: boolean;
}

/**
 * Returns the phones to notify of a cook: one phone by its key or all phones of a user, and those of friends who take
 * part.
 */
function findPhones(cloud: Cloud, { notification_key, notification }: Fields, cookId: string) {
  const participantPhones = findParticipantPhones(cloud, cookId);
  const { user_id: userId } = (parseJson(String(notification)) ?? {}) as Fields;
  const isNamed = ({ client_id, user_id }: Client) =>
    notification_key ? notification_key === `client:${client_id}` : user_id === userId;
  return clientsOf(cloud)
    .all()
    .filter((phone) => isNamed(phone) || participantPhones.includes(phone.client_id));
}

/**
 * Sends a push message about a cook and lists it among the user's notices, but only once if it is repeated. Users who
 * have switched off notifications of cooks get neither.
 */
export function sendPushMessages(
  cloud: Cloud,
  cook: Fields,
  { body: [english, french], isReminder, ...message }: PushMessage,
) {
  const { title, data: notification_data } = message;
  const listedFor = new Set<string>();
  for (const { notification_token: to, user_id, language_code } of findPhones(
    cloud,
    cook,
    message.threadId,
  )) {
    if (settingsOf(cloud).get(user_id)?.notifications.cooking === false) continue;
    const body = language_code.startsWith('fr') ? french : english;
    // Add the notice first, because the app loads the notices when it receives the message.
    if (!isReminder && !listedFor.has(user_id))
      addNotice(cloud, { user_id, title, body, category: '2', notification_data });
    listedFor.add(user_id);
    if (to) cloud.phones.change('push', { ...message, body, to, sentTime: cloud.now() });
  }
}
