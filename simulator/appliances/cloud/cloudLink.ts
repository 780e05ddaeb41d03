/*
 * Carries traffic both ways between one appliance and the broker. Reports from the appliance
 * become topics and bodies through the dialect for its kind, and incoming messages go through the
 * same dialect to become commands. Presence is announced apart from these messages, and a whole
 * state follows whenever the connection comes up.
 */
import type { MessageBroker } from '../../broker/broker.ts';
import type { Appliance, ApplianceReport, Fields } from '../appliance.ts';
import { cookerDialect } from './cookerDialect.ts';
import type { BrokerMessage, Dialect } from './envelope.ts';
import { hubDialect } from './hubDialect.ts';
import { ovenDialect } from './ovenDialect.ts';

const dialects: Record<Appliance['kind'], Dialect> = {
  oven: ovenDialect,
  hub: hubDialect,
  cooker: cookerDialect,
  dehydrator: cookerDialect,
};

/** Connects an appliance to the message broker while it is online. */
export class CloudLink {
  readonly #appliance: Appliance;
  readonly #broker: MessageBroker;
  readonly #dialect: Dialect;
  #isAnnouncedOnline = false;

  constructor(appliance: Appliance, broker: MessageBroker) {
    this.#appliance = appliance;
    this.#broker = broker;
    this.#dialect = dialects[appliance.kind];
    appliance.listen((report) => this.#sendReport(report));
    this.#updatePresence();
  }

  handleMessage(topic: string, body: unknown) {
    // Arrays also have the type "object", so they need their own check before the body is used as
    // a record of fields.
    const isRecord = body !== null && typeof body === 'object' && !Array.isArray(body);
    if (this.#appliance.isOnline && isRecord) {
      this.#dialect.handleMessage(this.#appliance, topic, body as Fields, (message) =>
        this.#publish([message]),
      );
    }
  }

  #sendReport(report: ApplianceReport) {
    if (report.type === 'reach') this.#updatePresence();
    else if (report.type === 'state') this.#publish(this.#dialect.state(this.#appliance, report.isWhole));
    else if (report.type === 'event') {
      this.#publish(this.#dialect.event(this.#appliance, report.name, report.data));
    } else this.#publish(this.#dialect.firmware(this.#appliance, report));
  }

  #updatePresence() {
    const { isConnected, id } = this.#appliance;
    // A reach report that leaves the connection as it was announces nothing. The flag starts as
    // false, so an appliance that isn't connected at construction stays silent too.
    if (isConnected === this.#isAnnouncedOnline) return;
    this.#isAnnouncedOnline = isConnected;
    this.#broker.publishPresence(id, isConnected);
    if (isConnected) this.#publish(this.#dialect.state(this.#appliance, true));
  }

  #publish(messages: BrokerMessage[]) {
    // The topic key is built from the owner's `cognito_id`. Without it, messages are dropped here,
    // not queued for later.
    const isMute = this.#dialect.needsOwner && !this.#appliance.owner.cognito_id;
    if (!this.#appliance.isOnline || isMute) return;
    for (const { topic, body } of messages) this.#broker.publish(topic, body);
  }
}
