/*
 * Translates between a hub and its broker topics. Probes and sessions are sent as separate state
 * messages, while alerts and firmware progress go out as events. A command is accepted only below
 * the hub's own request prefix, and the shared envelope code then runs it and publishes the
 * answer.
 */
import type { Appliance, Fields } from '../appliance.ts';
import type { Hub } from '../hub/hub.ts';
import { type Dialect, runEnvelopedCommand, topicKey } from './envelope.ts';

const ROOT = 'tvl-v2';

const createMessage = (appliance: Appliance, group: 'dt' | 'evt', tail: string, data: Fields) => ({
  topic: `${ROOT}/${group}/thermometer/${topicKey(appliance)}/${tail}`,
  body: { data, time_stamp: appliance.now() },
});

/** Hubs have a topic for each kind of data and for each kind of alert. */
export const hubDialect: Dialect = {
  needsOwner: true,
  state(appliance, isWhole) {
    const hub = appliance as Hub;
    // The system message is only part of a whole state. Probes and sessions are sent either way.
    return [
      ...(isWhole
        ? [createMessage(hub, 'dt', 'system', { device_info: hub.hardware, system_info: hub.reportSystem() })]
        : []),
      createMessage(hub, 'dt', 'probes', { probes: hub.reportProbes() }),
      createMessage(hub, 'dt', 'sessions', { sessions: hub.reportSessions() }),
    ];
  },
  event(hub, name, data) {
    // Don't publish restarts. The cloud notices them because the hub disconnects and reconnects.
    return name.startsWith('system/') ? [] : [createMessage(hub, 'evt', `notification/${name}`, data)];
  },
  firmware: (hub, { percent, status }) => [
    createMessage(hub, 'evt', 'ota-response', {
      ota_state: { progress_percent: percent },
      ...(status !== undefined && { ota_status: status }),
    }),
  ],
  handleMessage(hub, topic, body, publish) {
    // The prefix contains the owner and the hub's id, so other topics are ignored without an
    // answer. The rest is the command: a topic that ends in `/req/start-session` runs
    // `start-session`.
    const start = `${ROOT}/cmd/thermometer/${topicKey(hub)}/req/`;
    if (!topic.startsWith(start)) return;
    runEnvelopedCommand(
      hub,
      { root: ROOT, command: topic.slice(start.length), body, requestIdKind: 'number' },
      publish,
    );
  },
};
