import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { randomUuid } from '@/base/randomIds';
import { processActionCreators } from '@/state/process/actions';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import { operations } from '../../../simulator/appliances/cooker/programs';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Dice } from './dice';
import type { Home } from './home';
import { pie, roast } from './person';

/** A command may be late, and is sent a second time when it isn't answered. */
const ON_ITS_WAY_MS = 15_000;
/** Nobody here waits for the answer. */
const ignore = () => undefined;

/** Of what an appliance cooks. A person with a finished cook in the oven makes way for the next one. */
function idOf(appliance: Cooker | Oven): string {
  if (appliance.kind !== 'oven') return String(appliance.cook.session_id || '');
  return appliance.cook && !appliance.cook.isClosed ? appliance.cook.id : '';
}

/** Somebody else's phone, which reaches the same appliances through the cloud, and of which the app only sees the effects. */
export function inviteGuest(home: Home, dice: Dice) {
  const { hubs, ovens, cookers } = home;
  /** The cook that the guest has on an appliance, by the appliance's id, and since when the phone knows it. */
  const own = new Map<string, { id: string; knownAt?: number }>();
  /** What people have asked the app to end. */
  const unwanted = new Set<string>();
  const complaints: string[] = [];
  let isActing = false;

  home.onWish((action) => {
    if (processActionCreators.endCook.match(action)) unwanted.add(String(action.payload.sessionId));
  });
  for (const appliance of [...ovens, ...cookers]) guard(appliance);

  /** The guest's cook goes on until somebody ends it on purpose, whatever recipe the app follows there. */
  function guard(appliance: Cooker | Oven) {
    const { take } = appliance;
    appliance.take = (name, data, answer) => {
      const { id: before = '', knownAt = Infinity } = own.get(appliance.id) ?? {};
      // Before the phone has heard of it, it can't leave it alone, nor call back what is on its way.
      const isKnown =
        home.now() - knownAt > ON_ITS_WAY_MS && before in home.getState().Process.uniqueProcesses;
      // An oven whose food is done takes the next cook.
      const isOver = appliance.kind === 'oven' && !!appliance.cook?.isClosed;
      const wasThere = isKnown && idOf(appliance) === before && !isOver;
      take.call(appliance, name, data, answer);
      if (isActing || !wasThere || idOf(appliance) === before || unwanted.has(before)) return;
      complaints.push(
        `Nobody wanted to end the guest's cook ${before} on ${appliance.id}, and "${name}" did`,
      );
    };
  }

  function cook() {
    const hub = dice.pick(hubs);
    const probe = dice.pick(hub.probes);
    const session = hub.sessions.find((running) => running.probe === probe);
    if (!hub.isOnline) return;
    if (session && dice.happens(0.5)) {
      hub.take('update-session', { session_id: session.id, target_temp: dice.between(90, 140) }, ignore);
      return;
    }
    if (session) hub.take('cancel-session', { session_id: session.id }, ignore);
    // The probe is taken over, too.
    if (session && dice.happens(0.5)) return;
    hub.handle({ probe: probe.address, food: '' });
    hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
    const next = { ...roast(probe, dice), session_id: randomUuid(), auto_cancel: true };
    hub.take('start-session', next, ignore);
  }

  function end(appliance: Cooker | Oven) {
    if (appliance.kind !== 'oven') {
      if (dice.happens(0.5)) appliance.handle({ press: 'cancel' });
      else appliance.take('set_operation', { action: operations.cancel }, ignore);
    } else if (appliance.cook) {
      appliance.take('cooking-session/cancel', { session_id: appliance.cook.id }, ignore);
    }
  }

  /** Sends an appliance a cook and presses Start there, also when it cooked for somebody else. */
  function takeOver(appliance: Cooker | Oven) {
    end(appliance);
    const session_id = randomUuid();
    if (appliance.kind === 'oven') {
      appliance.take('cooking-session/start', { session_id, settings: pie(dice) }, ignore);
    } else {
      appliance.take('set_setting', { gc_link: 0 }, ignore);
      const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: dice.between(1200, 6000) };
      appliance.take('cook', { session_id, category: 2, name: 'Stew', keep_warm: 0, ...stew }, ignore);
    }
    if (idOf(appliance) !== session_id) return;
    own.set(appliance.id, { id: session_id });
    appliance.handle({ press: 'start' });
  }

  function act() {
    if (dice.happens(0.7)) return cook();
    const appliance = dice.pick([...ovens, ...cookers]);
    if (!appliance.isOnline) return;
    if (dice.happens(0.5)) end(appliance);
    else takeOver(appliance);
  }

  return {
    /** Notes what the phone has heard of, each second. */
    watch() {
      const { uniqueProcesses } = home.getState().Process;
      for (const cook of own.values()) if (cook.id in uniqueProcesses) cook.knownAt ??= home.now();
    },
    act() {
      isActing = true;
      act();
      isActing = false;
    },
    takeComplaints: () => complaints.splice(0),
  };
}
