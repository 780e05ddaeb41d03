import { Kitchen } from './appliances/kitchen.ts';
import { lendRadio } from './appliances/radio/phoneLink.ts';
import { Radio } from './appliances/radio/radio.ts';
import { MessageBroker } from './broker/broker.ts';
import { PhoneWorld } from './control/phoneWorld.ts';
import { Switches } from './control/switches.ts';
import { Store } from './store.ts';

export interface CloudOptions {
  /** A file, or ":memory:". Without it, what was there last time is there again. */
  database?: string;
  /** The cloud's clock, in ms. */
  now?: () => number;
  /** Puts in what is there before anybody uses the cloud, at the start and after each `clear`. */
  furnish?: (cloud: Cloud) => void;
}

/** A request that one of the maker's services was asked. */
interface SeenRequest {
  method: string;
  path: string;
  query: string;
  headers: Record<string, unknown>;
  body: string;
}

const MAX_SEEN = 500;

/** What all parts of the simulated cloud share. */
export class Cloud {
  readonly store: Store;
  readonly now: () => number;
  readonly switches = new Switches();
  readonly phones = new PhoneWorld();
  readonly broker = new MessageBroker(this);
  readonly kitchen = new Kitchen(this);
  readonly radio = new Radio(this);
  /** Its own address, for links that lead back to it. */
  url = '';
  /** How many nodes each tree of the presets has at least; the sample's own number when it is 0. */
  presetNodes = 0;
  #seen: SeenRequest[] = [];
  readonly #furnish: CloudOptions['furnish'];

  constructor({ database = '.cache/simulator.db', now = Date.now, furnish }: CloudOptions) {
    this.store = new Store(database);
    this.now = now;
    this.#furnish = furnish;
    furnish?.(this);
    lendRadio(this);
  }

  see(request: SeenRequest) {
    this.#seen = [...this.#seen, request].slice(-MAX_SEEN);
  }

  /** The latest requests to the services below `path`, the latest last. */
  seen(path = '/'): SeenRequest[] {
    return this.#seen.filter((request) => request.path.startsWith(path));
  }

  /** Back to a cloud that nobody has used yet. */
  clear() {
    this.store.clear();
    this.switches.clear();
    this.phones.clear();
    this.broker.clear();
    this.#seen = [];
    this.presetNodes = 0;
    this.kitchen.clear();
    this.radio.clear();
    this.#furnish?.(this);
  }
}
