import { NOTIFICATION_CATEGORY_NUM } from '../../../src/base/catalogue/notificationCategories.ts';
import type { Cloud } from '../../cloud.ts';
import { listNotificationCategories } from '../../content/deviceCatalogue.ts';
import { appliancesOf, findAppliance, kindOf } from '../../services/appliances.ts';
import { sendPushMessages, type Text } from '../../services/pushMessages.ts';
import type { Appliance, Fields } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import { cookerPrograms, cookerWarnings, type operatingStates } from '../cooker/programs.ts';
import type { Hub } from '../hub/hub.ts';
import type { Oven } from '../oven/oven.ts';
import { ovenWarnings, type StageName } from '../oven/tables.ts';

interface CookNotification {
  /** Settings of the cook. They name the phone or the user to notify. */
  cook: Fields;
  id: unknown;
  text: Text;
  isReminder?: boolean;
}

/**
 * State of a cook, with a notification if the cook needs the user. The notification is only sent if `reason` has
 * changed.
 */
interface NotificationState {
  cook?: Fields;
  reason: string;
  notification?: CookNotification;
}

const cookerTexts: Partial<Record<keyof typeof operatingStates, Text>> = {
  preheatDone: ['Preheated. Add your food.', 'La température est atteinte. Ajoutez les aliments.'],
  keepWarm: ['Your food is done, and kept warm.', 'Vos aliments sont prêts et gardés au chaud.'],
  done: ['Your food is done.', 'Vos aliments sont prêts.'],
};
const cookerWarningTexts: Record<number, Text | undefined> = {
  [cookerWarnings.lidOff]: ['Put the lid on and lock it.', 'Mettez le couvercle et verrouillez-le.'],
  [cookerWarnings.lidNotLocked]: ['Lock the lid.', 'Verrouillez le couvercle.'],
};
const cookStoppedText: Text = ['The cook has stopped.', 'La cuisson s’est arrêtée.'];

const ovenTexts: Partial<Record<StageName, Text>> = {
  insertion: ['Preheated. Put your food in.', 'La température est atteinte. Enfournez vos aliments.'],
  secondMethod: ['Press Start to continue.', 'Touchez « Démarrer » pour continuer.'],
  removal: ['Take your food out.', 'Sortez vos aliments.'],
  keepWarm: ['Your food is done, and kept warm.', 'Vos aliments sont prêts et gardés au chaud.'],
  complete: ['Your food is done.', 'Vos aliments sont prêts.'],
  keepWarmDone: ['Your food is no longer kept warm.', 'Vos aliments ne sont plus gardés au chaud.'],
  terminated: cookStoppedText,
};
const ovenWarningTexts: Record<number, Text | undefined> = {
  [ovenWarnings.probe]: ['Check the probe.', 'Vérifiez la sonde.'],
  [ovenWarnings.idle]: ['Are you still there?', 'Y a-t-il quelqu’un?'],
};

/**
 * Notifications for a hub's warnings, by their code. The hub repeats a warning every minute, the cloud only notifies
 * again after `REPEAT_SEC`.
 */
const hubWarningTexts: Record<number, Text | undefined> = {
  11: ['The connection to the probe is lost.', 'La connexion à la sonde est perdue.'],
  12: ['The probe is broken.', 'La sonde est défectueuse.'],
  13: ['The probe is too hot.', 'La sonde est trop chaude.'],
  14: ['The battery of the probe is low.', 'La pile de la sonde est faible.'],
  15: ['The probe isn’t in the food.', 'La sonde n’est pas dans les aliments.'],
};
const REPEAT_SEC = 300;

/**
 * Returns the text of an alert rule: its description, which rules of recipes and presets have, or else the text of its
 * category. The description of a resting time isn't used: it says "Resting", but the alert comes when that time is
 * over.
 */
function describeRule({ description, notification_category }: Fields): Text {
  const isRested = notification_category === NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE;
  if (typeof description === 'string' && !isRested) {
    const text = description.charAt(0).toUpperCase() + description.slice(1);
    return [text, text];
  }
  const find = (isFrench: boolean) =>
    listNotificationCategories(isFrench).find(
      (known) => known.notification_category === notification_category,
    );
  return [find(false)?.display_text ?? 'Your food needs you.', find(true)?.display_text ?? 'Il est temps.'];
}

function readCooker(cooker: Cooker, before: NotificationState): NotificationState {
  const { cook, state, warning, error } = cooker;
  const reason = `${state} ${error}`;
  // The cook is over. If an error has ended it, the previous state still says whom to notify.
  if (state === 'standby') {
    const isNew = error !== 0 && !before.reason.endsWith(` ${error}`);
    const stoppedCook = before.cook;
    return {
      reason,
      notification:
        isNew && stoppedCook
          ? { cook: stoppedCook, id: stoppedCook.session_id, text: cookStoppedText }
          : undefined,
    };
  }
  // The user already knows the state if the cook only keeps food warm, or if they have just resumed it at the cooker.
  // Send no notification then.
  const isKnown =
    cookerPrograms[cook.cooking_method]?.stages[0] === state || before.reason.startsWith('stop ');
  const text = state === 'stop' ? cookerWarningTexts[warning] : isKnown ? undefined : cookerTexts[state];
  return { cook, reason, notification: text && { cook, id: cook.session_id, text } };
}

function readOven(oven: Oven, before: NotificationState): NotificationState {
  const { cook } = oven;
  if (!cook) return { reason: '' };
  const { id, stage, run } = cook;
  const warning = Number(cook.report(oven.cavity).operating_warning);
  const alert = run.current.cooking_state_notifications?.find(
    ({ notification_id }) => notification_id === run.alertId,
  );
  const [last] = before.reason.split(' ');
  // The user already knows the state if they have just taken out warm food, or have just chosen to keep finished food
  // warm. Send no notification then.
  const isKnown = stage === 'complete' ? last === 'keepWarm' : stage === 'keepWarm' && last !== 'cooking';
  const stageText = isKnown ? undefined : ovenTexts[stage];
  const text = ovenWarningTexts[warning] ?? (alert && stage === 'alert' ? describeRule(alert) : stageText);
  const reason = [stage, stage === 'alert' && run.alertId, ovenWarningTexts[warning] && warning].join(' ');
  return { cook: run.settings, reason, notification: text && { cook: run.settings, id, text } };
}

const readers: Partial<
  Record<Appliance['kind'], (appliance: never, before: NotificationState) => NotificationState>
> = {
  cooker: readCooker,
  dehydrator: readCooker,
  oven: readOven,
};

/** Returns the notification for a hub's event. Undefined for the end of a cook, which needs none. */
function readEvent(hub: Hub, { session_id, triggered_notification, operating_warning }: Fields) {
  const session = hub.sessions.find(({ id }) => id === session_id);
  if (!session) return undefined;
  const { notification_id, is_reminder } = (triggered_notification ?? {}) as Fields;
  const rule = [...session.rules.rules, ...session.ambientRules.rules].find(
    (known) => known.notification_id === notification_id,
  );
  const text = rule ? describeRule(rule) : hubWarningTexts[Number(operating_warning)];
  const cook = { name: session.probe.name, ...session.settings };
  return text && { cook, id: session.id, text, isReminder: !!is_reminder };
}

/**
 * Returns an addition to the title for users with several hubs, because the probes of all hubs have the same numbers.
 * It is " (Smoker)", for example, or " (Torvel Quill #2)" if the hubs have the same name.
 */
function describeHub(cloud: Cloud, { id, name }: Appliance): string {
  const { owner, name: known } = findAppliance(cloud, id);
  const hubs = appliancesOf(cloud)
    .all()
    .filter((other) => owner && other.owner === owner && kindOf(other.model_number) === 'hub');
  const equals = hubs.filter((other) => other.name === known);
  const place = equals.filter(({ device_id }) => device_id <= id).length;
  if (hubs.length < 2) return '';
  return equals.length > 1 ? ` (${name} #${place})` : ` (${name})`;
}

const links: Record<Appliance['kind'], (deviceId: string, cookId: unknown) => string> = {
  cooker: (deviceId) => `cooker/${deviceId}`,
  dehydrator: (deviceId) => `cooker/${deviceId}`,
  oven: (deviceId) => `oven/${deviceId}`,
  hub: (deviceId, cookId) => `thermometer/${deviceId}/sessions/${cookId}`,
};

/**
 * Sends push messages when the appliance's cook needs the user, and at its end. That only works while the appliance is
 * online.
 */
export function sendCookNotifications(cloud: Cloud, appliance: Appliance) {
  const { id: deviceId, kind } = appliance;
  const read = readers[kind];
  let lastState: NotificationState = { reason: '' };
  /** When each warning of a cook was last sent, in seconds. */
  const warnedAt = new Map<string, number>();

  const send = ({ cook, id, text, isReminder }: CookNotification) =>
    sendPushMessages(cloud, cook, {
      title: String(cook.name || appliance.name) + (kind === 'hub' ? describeHub(cloud, appliance) : ''),
      body: text,
      threadId: String(id ?? deviceId),
      isReminder,
      data: { url: `torvel://devices/${links[kind](deviceId, id)}` },
    });

  function handleEvent(event: Fields) {
    const alert = readEvent(appliance as Hub, event);
    if (!alert) return;
    const { operating_warning } = event;
    const warning = `${alert.id} ${operating_warning}`;
    const sinceSec = appliance.now() - (warnedAt.get(warning) ?? 0);
    if (operating_warning && sinceSec < REPEAT_SEC) return;
    warnedAt.set(warning, appliance.now());
    send(alert);
  }

  appliance.listen((report) => {
    if (!appliance.isOnline) return;
    if (report.type === 'event' && kind === 'hub') handleEvent(report.data);
    if (report.type !== 'state' || !read) return;
    const before = lastState;
    lastState = read(appliance as never, before);
    if (lastState.notification && lastState.reason !== before.reason) send(lastState.notification);
  });
}
