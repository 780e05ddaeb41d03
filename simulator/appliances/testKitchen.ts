import { onTestFinished, vi } from 'vitest';
import { connectRawClient } from '../broker/rawClient.ts';
import { createAccount } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';
import { startSimulator } from '../server.ts';
import type { Appliance, Fields } from './appliance.ts';

interface EnvelopedAnswer {
  status: { code: number };
  data: Fields;
}

/**
 * Starts a simulator with an appliance that belongs to Ann, and connects her to the broker without the app. Time only
 * passes when a test calls `pass`. In `topics`, "{own}" stands for the level with Ann's identity and the appliance's
 * id.
 */
export async function startTestKitchen<Machine extends Appliance>(deviceId: string, topics: string[]) {
  let now = Date.UTC(2026, 0, 1);
  const simulator = await startSimulator({ port: 0, database: ':memory:', now: () => now });
  onTestFinished(simulator.stop);
  const cloud = simulator.control;
  const ann = createAccount(cloud, { email: 'ann@example.com' });
  const appliance = cloud.kitchen.assignOwner(deviceId, ann.id) as Machine;
  const phone = await connectRawClient(cloud, ann);
  onTestFinished(() => void phone.client.end(true));
  const own = `${phone.identityId}~${deviceId}`;
  if (topics.length > 0)
    await phone.client.subscribeAsync(topics.map((topic) => topic.replace('{own}', own)));

  const publish = (topic: string, body: Fields) =>
    phone.client.publishAsync(topic.replace('{own}', own), JSON.stringify(body));

  return {
    cloud,
    appliance,
    phone,
    publish,
    async sendRequest(method: string, path: string) {
      const token = issueIdToken(cloud, ann, 'password', now / 1000);
      const response = await fetch(cloud.url + path, {
        method,
        headers: { Authorization: `Bearer ${token}` },
      });
      return response.json();
    },
    /** Advances the simulated clock by some seconds. Food may cook faster, depending on the kitchen's speed. */
    pass(seconds: number, step = 10) {
      for (let left = seconds; left > 0; left -= step) {
        now += Math.min(left, step) * 1000;
        cloud.kitchen.pass(Math.min(left, step));
      }
    },
    /** Bodies of all messages so far whose topic contains `part`. */
    getMessages: (part: string) =>
      cloud.broker.getMessages(part).map(({ body }) => body as { [group: string]: Fields }),
    /** Sends a command in an envelope, like the app, and returns the appliance's answer. */
    async send(root: string, topic: string, requestId: number | string, data: Fields = {}) {
      const response_topic = `${root}/cmd/app/${own}/res/${requestId}`;
      const envelope = {
        version: '1.0.0',
        env: 'dev',
        time_stamp: now,
        request_id: requestId,
        client_id: 'me',
      };
      await publish(`${root}/cmd/${topic}`, { ...envelope, response_topic, data });
      return vi.waitUntil(
        () =>
          phone.received.find((message) => message.topic === response_topic)?.body as
            | EnvelopedAnswer
            | undefined,
      );
    },
  };
}
