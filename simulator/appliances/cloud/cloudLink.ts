import type { MessageBroker } from '../../broker/broker.ts';
import type { Appliance, Fields, Voice } from '../appliance.ts';
import { cookerDialect } from './cookerDialect.ts';
import type { Dialect, Message } from './envelope.ts';
import { hubDialect } from './hubDialect.ts';
import { ovenDialect } from './ovenDialect.ts';

const dialects: Record<Appliance['kind'], Dialect> = {
  oven: ovenDialect,
  hub: hubDialect,
  cooker: cookerDialect,
  dehydrator: cookerDialect,
};

/** Connects one appliance with the broker, as long as it reaches that. */
export class CloudLink {
  readonly #appliance: Appliance;
  readonly #broker: MessageBroker;
  readonly #dialect: Dialect;
  #isConnected = false;

  constructor(appliance: Appliance, broker: MessageBroker) {
    this.#appliance = appliance;
    this.#broker = broker;
    this.#dialect = dialects[appliance.kind];
    appliance.listen((voice) => this.#speak(voice));
    this.#reach();
  }

  hear(topic: string, body: unknown) {
    const isRecord = body !== null && typeof body === 'object' && !Array.isArray(body);
    if (this.#appliance.isOnline && isRecord) {
      this.#dialect.hear(this.#appliance, topic, body as Fields, (message) => this.#publish([message]));
    }
  }

  #speak(voice: Voice) {
    if (voice.type === 'reach') this.#reach();
    else if (voice.type === 'state') this.#publish(this.#dialect.state(this.#appliance, voice.isWhole));
    else if (voice.type === 'event') {
      this.#publish(this.#dialect.event(this.#appliance, voice.name, voice.data));
    } else this.#publish(this.#dialect.firmware(this.#appliance, voice));
  }

  #reach() {
    const { isConnected, id } = this.#appliance;
    if (isConnected === this.#isConnected) return;
    this.#isConnected = isConnected;
    this.#broker.announce(id, isConnected);
    if (isConnected) this.#publish(this.#dialect.state(this.#appliance, true));
  }

  #publish(messages: Message[]) {
    const isMute = this.#dialect.needsOwner && !this.#appliance.owner.cognito_id;
    if (!this.#appliance.isOnline || isMute) return;
    for (const { topic, body } of messages) this.#broker.publish(topic, body);
  }
}
