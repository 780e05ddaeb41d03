/*
 * Translates between an oven and its broker topics. State goes out as a single message, events
 * each get a topic by their name, and firmware progress is turned into such events. Commands below
 * the oven's own prefix go to the shared envelope code, which answers them.
 */
import type { Appliance, Fields } from '../appliance.ts';
import type { Oven } from '../oven/oven.ts';
import { type Dialect, runEnvelopedCommand, topicKey } from './envelope.ts';

const ROOT = 'tvl-v3';

const createEventMessage = (oven: Appliance, name: string, data: Fields) => ({
  topic: `${ROOT}/evt/oven/${topicKey(oven)}/${name}`,
  body: { device_id: oven.id, event: { data }, time_stamp: oven.now() },
});

/** Ovens report their whole state on one topic, and each kind of event on a separate topic. */
export const ovenDialect: Dialect = {
  needsOwner: true,
  state: (oven, isWhole) => [
    {
      topic: `${ROOT}/dt/oven/${topicKey(oven)}/state`,
      body: { data: (oven as Oven).reportState(isWhole), time_stamp: oven.now() },
    },
  ],
  event: (oven, name, data) => [createEventMessage(oven, name, data)],
  firmware(oven, { percent, status }) {
    // Without a status the update is still running: 0 percent counts as started, and any other
    // value as progress.
    if (status === undefined) {
      const { topic, body } = createEventMessage(
        oven,
        percent === 0 ? 'ota-session/started' : 'ota-session/progress',
        {},
      );
      // Progress is placed in `data` beside `event`, whose own data stays empty. The final result
      // goes inside `event` instead.
      return [{ topic, body: { ...body, data: { ota_session: { progress_percent: percent } } } }];
    }
    const name = status === 0 ? 'ota-session/succeeded' : 'ota-session/failed';
    return [createEventMessage(oven, name, { last_ota_attempt: { ota_status: status } })];
  },
  handleMessage(oven, topic, body, publish) {
    // The command can contain slashes, as in `cooking-session/keep-warm`.
    const start = `${ROOT}/cmd/oven/${topicKey(oven)}/`;
    if (!topic.startsWith(start)) return;
    runEnvelopedCommand(
      oven,
      { root: ROOT, command: topic.slice(start.length), body, requestIdKind: 'text' },
      publish,
    );
  },
};
