import { type Answer, answerCodes, type Fields } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import type { Dialect } from './envelope.ts';

/** The id of each cooker's latest command, and how it ended: its only way to answer. */
const lastCommands = new WeakMap<object, { id: unknown; status: number }>();

const tell = (cooker: Cooker, groups: Fields) => ({
  topic: `${cooker.id}/evt/device`,
  body: { ...groups, last_command: lastCommands.get(cooker), time_stamp: cooker.now() },
});

/** Cookers have one topic for all they say, and one per setting for what they are told. */
export const cookerDialect: Dialect = {
  needsOwner: false,
  state(appliance, isWhole) {
    const cooker = appliance as Cooker;
    const { state, status, ...rest } = cooker.reportGroups();
    return [tell(cooker, isWhole ? { ...rest, state, status } : { state, status })];
  },
  event(cooker, name) {
    if (name === 'system/startup') lastCommands.delete(cooker);
    return [];
  },
  firmware: (cooker, { percent, status }) => [
    tell(cooker as Cooker, {
      ota_session: { progress_percent: percent },
      ...(status !== undefined && { ota_status: status }),
    }),
  ],
  hear(appliance, topic, { command: id, ...value }, publish) {
    const cooker = appliance as Cooker;
    const [, group, update = '', identity] = topic.split('/');
    // One that was set up by radio knows only its user. Which accounts may send it commands is the broker's matter.
    const isForIt = !identity || !cooker.owner.cognito_id || identity === cooker.owner.cognito_id;
    if (group !== 'cmd' || !isForIt || typeof id !== 'number') return;
    cooker.take(update, value, ({ code, data }: Answer) => {
      lastCommands.set(cooker, { id, status: code === answerCodes.ok ? 0 : -code });
      const { state, status } = cooker.reportGroups();
      publish(tell(cooker, data ?? { state, status }));
    });
  },
};
