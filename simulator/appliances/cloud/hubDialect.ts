import type { Appliance, Fields } from '../appliance.ts';
import type { Hub } from '../hub/hub.ts';
import { type Dialect, takeLetter, topicKey } from './envelope.ts';

const ROOT = 'tvl-v2';

const tell = (appliance: Appliance, group: 'dt' | 'evt', tail: string, data: Fields) => ({
  topic: `${ROOT}/${group}/thermometer/${topicKey(appliance)}/${tail}`,
  body: { data, time_stamp: appliance.now() },
});

/** Hubs report a topic per kind of data, and their alerts on topics of their own. */
export const hubDialect: Dialect = {
  needsOwner: true,
  state(appliance, isWhole) {
    const hub = appliance as Hub;
    return [
      ...(isWhole
        ? [tell(hub, 'dt', 'system', { device_info: hub.make, system_info: hub.reportSystem() })]
        : []),
      tell(hub, 'dt', 'probes', { probes: hub.reportProbes() }),
      tell(hub, 'dt', 'sessions', { sessions: hub.reportSessions() }),
    ];
  },
  event(hub, name, data) {
    // Restarts are seen by the hub's presence.
    return name.startsWith('system/') ? [] : [tell(hub, 'evt', `notification/${name}`, data)];
  },
  firmware: (hub, { percent, status }) => [
    tell(hub, 'evt', 'ota-response', {
      ota_state: { progress_percent: percent },
      ...(status !== undefined && { ota_status: status }),
    }),
  ],
  hear(hub, topic, body, publish) {
    const start = `${ROOT}/cmd/thermometer/${topicKey(hub)}/req/`;
    if (!topic.startsWith(start)) return;
    takeLetter(
      hub,
      { root: ROOT, command: topic.slice(start.length), body, requestIdKind: 'number' },
      publish,
    );
  },
};
