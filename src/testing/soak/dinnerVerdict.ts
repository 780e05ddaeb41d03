import type { Home } from './home';
import type { Host } from './host';
import type { Message } from './messages';

/** Somebody was needed at an appliance. */
export interface Need {
  at: number;
  sessionId: string;
  host: Host;
}

interface Told {
  hosts: readonly Host[];
  needs: readonly Need[];
  rings: Home['rings'];
  messages: readonly Message[];
  startedAt: number;
}

/** A call is worth something for so long. */
const IN_TIME_MS = 30_000;

/** By then the phone has read that food is off the heat. */
const COOLED_MS = 10_000;

/** Whether the phone reminds people of called food that is still on the heat. */
const isReminder = ({ id, at, groupId = '' }: Home['rings'][number], hosts: readonly Host[]): boolean =>
  id === `heat-${groupId}` && hosts.some(({ takenOffAt }) => at < (takenOffAt.get(groupId) ?? 0) + COOLED_MS);

/** A pot that is under pressure says so. */
const usual: readonly string[] = ['mc_release_pressure'];
const questions: readonly string[] = ['cook_unclear', 'cook_interrupted'];

/** A probe's own alerts name the probe. */
const PROBE = /Probe \d/;

/** What people were told at dinners that went well: what must not be, and what was for nothing. */
export function judgeDinners({ hosts, needs, rings, messages, startedAt }: Told) {
  const timeOf = (at: number) => `after ${Math.round((at - startedAt) / 60_000)} min`;
  const complaints: string[] = [];
  const needless: string[] = [];

  /** Everybody is called in time, once, and knows to what. */
  const unasked = new Set(rings.filter((ring) => !isReminder(ring, hosts)));
  for (const { at, sessionId, host } of needs) {
    const { name, recipeId } = host.dish;
    const ring = [...unasked].find(
      (heard) => heard.groupId === sessionId && heard.at >= at && heard.at - at < IN_TIME_MS,
    );
    // A recipe's appliance is told neither whom to call nor to what.
    if (ring) {
      unasked.delete(ring);
      const text = `${ring.title}: ${ring.body}`;
      if (!recipeId && !text.includes(name) && !PROBE.test(text)) {
        complaints.push(`${name}: called by "${text}" ${timeOf(at)}`);
      }
    } else if (!recipeId && !host.isGuest) complaints.push(`${name}: nobody was called ${timeOf(at)}`);
  }
  for (const { at, title, body } of unasked) {
    complaints.push(`The phone rings for nothing ${timeOf(at)}: "${title}: ${body}"`);
  }

  const told = messages.filter(({ what }) => !usual.includes(what));
  for (const { dish, machine } of hosts) {
    const own = told.filter(({ deviceId }) => deviceId === machine.id);
    const isAsked = !dish.isUnsure && own.some(({ what }) => questions.includes(what));
    const texts = own.map(({ at, what }) => `${what} ${timeOf(at)}`);
    if (texts.length > 0) (isAsked ? complaints : needless).push(`${dish.name}: ${texts.join(', ')}`);
  }
  const others = told.filter(({ deviceId }) => !hosts.some(({ machine }) => machine.id === deviceId));
  needless.push(...others.map(({ at, what }) => `${what} ${timeOf(at)}`));
  return { complaints, needless };
}
