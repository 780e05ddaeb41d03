import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { randomUuid } from '@/base/randomIds';
import { processActionCreators } from '@/state/process/actions';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import { operationCodes } from '../../../simulator/appliances/cooker/programs';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';
import { createHubCook, createOvenCook } from './kitchenUser';

/** How long a command may still arrive, in ms. It can be late, and is sent again if there is no response. */
const MAX_COMMAND_DELAY_MS = 15_000;
const ignore = () => undefined;

/**
 * Returns the id of an appliance's cook. An oven's finished cook doesn't count, because the next one may replace it.
 */
function getCookId(appliance: Cooker | Oven): string {
  if (appliance.kind !== 'oven') return String(appliance.cook.session_id || '');
  return appliance.cook && !appliance.cook.isClosed ? appliance.cook.id : '';
}

/**
 * Simulates another user, the guest, whose phone reaches the same appliances through the cloud. The app only sees the
 * effects.
 */
export function createOtherUser(home: Home, dice: Dice) {
  const { hubs, ovens, cookers } = home;
  /** The guest's cook on each appliance, by the appliance's id, and when the phone first knew of it. */
  const guestCooks = new Map<string, { id: string; knownAt?: number }>();
  /** Ids of the cooks that users have asked the app to end. */
  const unwanted = new Set<string>();
  const complaints: string[] = [];
  let isActing = false;

  home.onUserAction((action) => {
    if (processActionCreators.endCook.match(action)) unwanted.add(String(action.payload.sessionId));
  });
  for (const appliance of [...ovens, ...cookers]) watchCommands(appliance);

  /**
   * Reports commands of the app that end a guest's cook, although no user wanted that. The app could send such commands
   * while it follows a recipe on the appliance.
   */
  function watchCommands(appliance: Cooker | Oven) {
    const { take } = appliance;
    appliance.take = (name, data, answer) => {
      const { id: before = '', knownAt = Infinity } = guestCooks.get(appliance.id) ?? {};
      // Whether the phone has known of the guest's cook for long enough. Commands that it sent before may still arrive.
      const isKnown =
        home.now() - knownAt > MAX_COMMAND_DELAY_MS && before in home.getState().Process.uniqueProcesses;
      // Ignore an oven whose food is finished, because it accepts the next cook.
      const isOver = appliance.kind === 'oven' && !!appliance.cook?.isClosed;
      const wasGuestCooking = isKnown && getCookId(appliance) === before && !isOver;
      take.call(appliance, name, data, answer);
      if (isActing || !wasGuestCooking || getCookId(appliance) === before || unwanted.has(before)) return;
      complaints.push(
        `Nobody wanted to end the guest's cook ${before} on ${appliance.id}, and "${name}" did`,
      );
    };
  }

  function operateHub() {
    const hub = dice.pick(hubs);
    const probe = dice.pick(hub.probes);
    const session = hub.sessions.find((running) => running.probe === probe);
    if (!hub.isOnline) return;
    if (session && dice.happens(0.5)) {
      hub.take('update-session', { session_id: session.id, target_temp: dice.between(90, 140) }, ignore);
      return;
    }
    if (session) hub.take('cancel-session', { session_id: session.id }, ignore);
    // Use the probe for a new cook. If it was in use before, only do so in half of the cases.
    if (session && dice.happens(0.5)) return;
    hub.handle({ probe: probe.address, food: '' });
    hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
    const next = { ...createHubCook(probe, dice), session_id: randomUuid(), auto_cancel: true };
    hub.take('start-session', next, ignore);
  }

  function endCook(appliance: Cooker | Oven) {
    if (appliance.kind !== 'oven') {
      if (dice.happens(0.5)) appliance.handle({ press: 'cancel' });
      else appliance.take('set_operation', { action: operationCodes.cancel }, ignore);
    } else if (appliance.cook) {
      appliance.take('cooking-session/cancel', { session_id: appliance.cook.id }, ignore);
    }
  }

  /** Sends a cook to an appliance and presses Start there, even if the appliance is cooking for another user. */
  function takeOver(appliance: Cooker | Oven) {
    endCook(appliance);
    const session_id = randomUuid();
    if (appliance.kind === 'oven') {
      appliance.take('cooking-session/start', { session_id, settings: createOvenCook(dice) }, ignore);
    } else {
      appliance.take('set_setting', { gc_link: 0 }, ignore);
      const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: dice.between(1200, 6000) };
      appliance.take('cook', { session_id, category: 2, name: 'Stew', keep_warm: 0, ...stew }, ignore);
    }
    if (getCookId(appliance) !== session_id) return;
    guestCooks.set(appliance.id, { id: session_id });
    appliance.handle({ press: 'start' });
  }

  function act() {
    if (dice.happens(0.7)) return operateHub();
    const appliance = dice.pick([...ovens, ...cookers]);
    if (!appliance.isOnline) return;
    if (dice.happens(0.5)) endCook(appliance);
    else takeOver(appliance);
  }

  return {
    /** Records which of the guest's cooks the phone knows. Call this every second. */
    watch() {
      const { uniqueProcesses } = home.getState().Process;
      for (const cook of guestCooks.values()) if (cook.id in uniqueProcesses) cook.knownAt ??= home.now();
    },
    act() {
      isActing = true;
      act();
      isActing = false;
    },
    takeComplaints: () => complaints.splice(0),
  };
}
