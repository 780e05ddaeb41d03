/*
 * Maps the names of messages to the oven onto handlers, each paired with a shape that names the
 * fields the command takes. Handlers for a cook look it up by session id and call the cook or its
 * method run, which hold the actual rules for what is possible in the current stage. Changes of
 * cook settings then pass through one helper that sends an event and requests a report, while most
 * other changes just request a report. Settings of the oven itself are kept in named groups on the
 * oven.
 */
import { type Command, checkFields, command, type Fields } from '../appliance.ts';
import type { OvenCook } from './cook.ts';
import { checkCookSettings } from './methodRun.ts';
import type { Oven } from './oven.ts';
import { settingShapes } from './settings.ts';

/**
 * The question mark makes a field optional. `as const` keeps the literal strings in the type, so
 * that a handler's fields can be typed from its shape.
 */
const sessionOf = { session_id: 'text?' } as const;
const methodOf = { session_id: 'text?', method_id: 'text' } as const;
const durationOf = { session_id: 'text?', duration: 'number' } as const;

/** Creates a command that contains nothing but the id of the cook. */
const cookCommand = (run: (cook: OvenCook) => void) =>
  command(sessionOf, (oven: Oven, { session_id }) => {
    // A stage that doesn't allow the action throws a `CommandFailure` here, so no report is
    // requested for a cook that hasn't changed.
    run(oven.findCook(session_id));
    oven.requestReport();
  });

const update = (name: keyof typeof settingShapes) =>
  command(settingShapes[name], (oven: Oven, data: Fields) => {
    // Settings are stored as numbers, so `true` becomes 1 and `false` becomes 0.
    const newSettings = Object.entries(data).map(([setting, value]) => [setting, Number(value)]);
    // Merge into the group, because a phone may send just some of its settings. The others keep
    // their values.
    oven.groups[name] = { ...oven.groups[name], ...Object.fromEntries(newSettings) };
    // A missing interval gives NaN, and both NaN and 0 fall through to the interval already in
    // use.
    oven.reportIntervalSec = Number(oven.groups.developer?.dt_update_interval) || oven.reportIntervalSec;
    oven.requestReport();
  });

const racksShape = { top: 'record', middle: 'record', bottom: 'record' } as const;
const rackShape = { led: ['off', 'blink'] } as const;

/** Reports changed settings, so that all phones that follow the cook know them. */
function reportSettings(oven: Oven, { id, run: { settings } }: OvenCook) {
  const { appliance_session_id } = oven.findCook().reportAppliance(oven.cavity);
  oven.sendEvent('cooking-session/cooking-params-adjusted', {
    session_id: id,
    appliance_session_id,
    settings,
  });
  oven.requestReport();
}

export const ovenCommands: Record<string, Command<Oven>> = {
  'state/get': command({}, (oven: Oven) => oven.reportState(true)),

  'cooking-session/start': command(
    { session_id: 'text', probe_number: 'number?', settings: 'record' } as const,
    (oven: Oven, { session_id, settings }) => {
      oven.start(session_id, settings);
      return { session_id };
    },
  ),
  'cooking-session/update': command(
    { session_id: 'text?', method_id: 'text?', settings: 'record' } as const,
    (oven: Oven, { session_id, method_id, settings }) => {
      const cook = oven.findCook(session_id);
      if (method_id) cook.run.change(method_id, settings);
      else {
        // Merge the probe's settings one level deeper. The spread below would otherwise replace
        // the whole `probe` object and drop the fields that weren't sent.
        const probe = settings.probe
          ? { ...cook.run.settings.probe, ...(settings.probe as Fields) }
          : cook.run.settings.probe;
        // The check gets the merged settings, not just the sent part. If it throws, the assignment
        // doesn't happen and the cook keeps its old settings.
        cook.run.settings = checkCookSettings({ ...cook.run.settings, ...settings, probe });
      }
      reportSettings(oven, cook);
    },
  ),
  'cooking-session/cancel': command({ session_id: 'text' } as const, (oven: Oven, { session_id }) => {
    oven.end(session_id);
  }),
  'cooking-session/end': command({ session_id: 'text' } as const, (oven: Oven, { session_id }) => {
    oven.end(session_id);
  }),
  'cooking-session/pause': cookCommand((cook) => cook.pause()),
  'cooking-session/resume': cookCommand((cook) => cook.resume()),
  'cooking-session/skip-preheat': cookCommand((cook) => cook.skipPreheat()),
  'cooking-session/keep-warm': cookCommand((cook) => cook.keepWarm()),
  'cooking-session/acknowledge-notification': command(
    { session_id: 'text?', notification_id: 'text?' } as const,
    (oven: Oven, { session_id, notification_id }) => {
      // Without a notification id, this confirms that food was put in or taken out. While an alert
      // is waiting, the id has to match that alert.
      oven.findCook(session_id).acknowledgeAlert(notification_id);
      oven.requestReport();
    },
  ),
  'cooking-session/start-method': command(methodOf, (oven: Oven, { session_id, method_id }) => {
    oven.findCook(session_id).startMethod(method_id);
    oven.requestReport();
  }),
  'cooking-session/add-method': command(
    { session_id: 'text?', method: 'record', before: 'text?' } as const,
    (oven: Oven, { session_id, method, before }) => {
      const cook = oven.findCook(session_id);
      cook.run.add(method, before);
      reportSettings(oven, cook);
    },
  ),
  'cooking-session/update-method': command(
    { session_id: 'text?', method: 'record' } as const,
    (oven: Oven, { session_id, method }) => {
      const cook = oven.findCook(session_id);
      cook.run.change(String(method.method_id), method);
      reportSettings(oven, cook);
    },
  ),
  'cooking-session/remove-method': command(methodOf, (oven: Oven, { session_id, method_id }) => {
    const cook = oven.findCook(session_id);
    cook.run.remove(method_id);
    reportSettings(oven, cook);
  }),
  'cooking-session/delay': command(durationOf, (oven: Oven, { session_id, duration }) => {
    // Delays add up within a stage, so two of 300 s give 600 s, but entering another stage resets
    // them.
    oven.findCook(session_id).wait(duration);
    oven.requestReport();
  }),
  'cooking-session/add-time': command(durationOf, (oven: Oven, { session_id, duration }) => {
    const cook = oven.findCook(session_id);
    // For a finished cook, for example one that is resting or keeping warm, this also returns it
    // to the cooking stage.
    cook.addTime(duration);
    reportSettings(oven, cook);
  }),
  'cooking-session/adjust-time': command(
    { session_id: 'text?', adjust: 'number' } as const,
    (oven: Oven, { session_id, adjust }) => {
      const cook = oven.findCook(session_id);
      cook.addTime(adjust);
      reportSettings(oven, cook);
    },
  ),

  'probe/get': command({ probe_addresses: 'list?' } as const, (oven: Oven, { probe_addresses }) => ({
    probes: oven.reportProbes().filter(({ address }) => probe_addresses?.includes(address) ?? true),
  })),
  'probe/start-scan-notification': command({ duration: 'number' } as const, (oven: Oven, { duration }) => {
    oven.scan(duration);
    return { probes: oven.reportProbes() };
  }),
  'probe/stop-scan-notification': command({}, (oven: Oven) => {
    // A scan of zero seconds stands for stopping.
    oven.scan(0);
  }),

  'haptic/update': update('haptic'),
  'oven-io/update': command({ racks: 'record' } as const, (oven: Oven, { racks }) => {
    for (const [name, rack] of Object.entries(checkFields(racks, racksShape, 'racks'))) {
      checkFields(rack, rackShape, `${name} rack`);
    }
    // Replaces the group instead of merging, as all three racks are required. Storing comes after
    // the loop, so a rack that fails its check leaves the old state untouched.
    oven.groups.oven_io = { racks };
    oven.requestReport();
  }),
  'system/update': update('system'),
  'audio/update': update('audio'),
  'display/update': update('display'),
  'developer/update': update('developer'),
  'device/update': command({ device_name: 'text' } as const, (oven: Oven, { device_name }) => {
    oven.name = device_name;
    oven.requestReport();
  }),
  'system/factory-reset': command({}, (oven: Oven) => {
    oven.reset();
  }),
  'ota-session/start': command(
    { version: 'text', level: 'text?', description: 'text?' } as const,
    (oven: Oven, { version }) => {
      oven.updateFirmware(version);
    },
  ),
};
