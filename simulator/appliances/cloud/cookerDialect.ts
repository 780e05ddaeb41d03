import { answerCodes, type CommandAnswer, type Fields } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import type { Dialect } from './envelope.ts';

/**
 * Id and status of each cooker's latest command. A cooker can only answer commands by including them in its reports.
 */
const lastCommands = new WeakMap<object, { id: unknown; status: number }>();

const createReport = (cooker: Cooker, groups: Fields) => ({
  topic: `${cooker.id}/evt/device`,
  body: { ...groups, last_command: lastCommands.get(cooker), time_stamp: cooker.now() },
});

/** Cookers report everything on one topic, and receive commands on one topic per setting. */
export const cookerDialect: Dialect = {
  needsOwner: false,
  state(appliance, isWhole) {
    const cooker = appliance as Cooker;
    const { state, status, ...rest } = cooker.reportGroups();
    return [createReport(cooker, isWhole ? { ...rest, state, status } : { state, status })];
  },
  event(cooker, name) {
    if (name === 'system/startup') lastCommands.delete(cooker);
    return [];
  },
  firmware: (cooker, { percent, status }) => [
    createReport(cooker as Cooker, {
      ota_session: { progress_percent: percent },
      ...(status !== undefined && { ota_status: status }),
    }),
  ],
  handleMessage(appliance, topic, { command: id, ...value }, publish) {
    const cooker = appliance as Cooker;
    const [, group, update = '', identity] = topic.split('/');
    // If the cooker doesn't know its owner's identity, as after a set-up by Bluetooth, accept commands with any
    // identity. The broker has already checked who may send commands.
    const isForCooker = !identity || !cooker.owner.cognito_id || identity === cooker.owner.cognito_id;
    if (group !== 'cmd' || !isForCooker || typeof id !== 'number') return;
    cooker.take(update, value, ({ code, data }: CommandAnswer) => {
      lastCommands.set(cooker, { id, status: code === answerCodes.ok ? 0 : -code });
      const { state, status } = cooker.reportGroups();
      publish(createReport(cooker, data ?? { state, status }));
    });
  },
};
