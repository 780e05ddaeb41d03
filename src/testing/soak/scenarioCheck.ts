import type { Home } from './homeSimulation';
import type { ShownMessage } from './messages';
import type { ScenarioUser } from './scenarioUser';

/** A moment at which an appliance needed the user. */
export interface NeedForUser {
  at: number;
  sessionId: string;
  host: ScenarioUser;
}

interface ScenarioRecord {
  users: readonly ScenarioUser[];
  needs: readonly NeedForUser[];
  phoneAlerts: Home['phoneAlerts'];
  messages: readonly ShownMessage[];
  startedAt: number;
}

/** An alert must come within this time. */
const IN_TIME_MS = 30_000;

/** How long it may take until the phone knows that the food is off the heat. */
const COOLED_MS = 10_000;

/**
 * Whether an alert reminds the user of finished food on the heat, and came before the phone could know that the food
 * was taken off.
 */
const isReminder = (
  { id, at, groupId = '' }: Home['phoneAlerts'][number],
  users: readonly ScenarioUser[],
): boolean =>
  id === `heat-${groupId}` && users.some(({ takenOffAt }) => at < (takenOffAt.get(groupId) ?? 0) + COOLED_MS);

/** Codes of messages that are no fault. A cooker under pressure always reports this one. */
const harmlessCodes: readonly string[] = ['mc_release_pressure'];
const questionCodes: readonly string[] = ['cook_unclear', 'cook_interrupted'];

/** Matches the alerts of probes, which name the probe instead of the food. */
const PROBE = /Probe \d/;

/**
 * Checks what users were told in scenarios without faults. Returns complaints about missing and false alerts, and
 * needless messages.
 */
export function checkScenarios({ users, needs, phoneAlerts, messages, startedAt }: ScenarioRecord) {
  const timeOf = (at: number) => `after ${Math.round((at - startedAt) / 60_000)} min`;
  const complaints: string[] = [];
  const needless: string[] = [];

  /** Alerts without a known reason. Each need must have one alert, in time, that names the food or the probe. */
  const unexplainedAlerts = new Set(phoneAlerts.filter((alert) => !isReminder(alert, users)));
  for (const { at, sessionId, host } of needs) {
    const { name, recipeId } = host.dish;
    const alert = [...unexplainedAlerts].find(
      (candidate) => candidate.groupId === sessionId && candidate.at >= at && candidate.at - at < IN_TIME_MS,
    );
    // Check that the alert names the food or the probe. Recipes are exempt, because their appliance knows neither whom
    // to alert nor the name of the food.
    if (alert) {
      unexplainedAlerts.delete(alert);
      const text = `${alert.title}: ${alert.body}`;
      if (!recipeId && !text.includes(name) && !PROBE.test(text)) {
        complaints.push(`${name}: unclear alert "${text}" ${timeOf(at)}`);
      }
    } else if (!recipeId && !host.isGuest) complaints.push(`${name}: no alert ${timeOf(at)}`);
  }
  for (const { at, title, body } of unexplainedAlerts) {
    complaints.push(`Needless alert ${timeOf(at)}: "${title}: ${body}"`);
  }

  const shownMessages = messages.filter(({ content }) => !harmlessCodes.includes(content));
  for (const { dish, appliance } of users) {
    const ownMessages = shownMessages.filter(({ deviceId }) => deviceId === appliance.id);
    const isUserAsked = !dish.isUnsure && ownMessages.some(({ content }) => questionCodes.includes(content));
    const texts = ownMessages.map(({ at, content }) => `${content} ${timeOf(at)}`);
    if (texts.length > 0) (isUserAsked ? complaints : needless).push(`${dish.name}: ${texts.join(', ')}`);
  }
  const otherMessages = shownMessages.filter(
    ({ deviceId }) => !users.some(({ appliance }) => appliance.id === deviceId),
  );
  needless.push(...otherMessages.map(({ at, content }) => `${content} ${timeOf(at)}`));
  return { complaints, needless };
}
