import { Kitchen } from './appliances/kitchen.ts';
import { lendRadio } from './appliances/radio/phoneLink.ts';
import { Radio } from './appliances/radio/radio.ts';
import { MessageBroker } from './broker/broker.ts';
import type { Cloud } from './cloud.ts';
import { PhoneWorld } from './control/phoneWorld.ts';
import { SlowLine } from './control/slowLine.ts';
import { Switches } from './control/switches.ts';
import { Store } from './store.ts';

export interface SimulationOptions {
  /** A file, or ":memory:". Without it, what was there last time is there again. */
  database?: string;
  /** The cloud's clock, in ms. */
  now?: () => number;
  /** Puts in what is there before anybody uses the cloud, at the start and after each `clear`. */
  furnish?: (simulation: Simulation) => void;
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

/** The maker's cloud, and what lies around it: the message broker, people's phones and the kitchen. */
export class Simulation implements Cloud {
  readonly store: Store;
  readonly now: () => number;
  readonly switches = new Switches();
  readonly line = new SlowLine();
  readonly phones = new PhoneWorld();
  readonly broker = new MessageBroker(this);
  readonly kitchen = new Kitchen(this, this.broker);
  readonly radio = new Radio(this, this.kitchen, this.phones);
  url = '';
  /** Where browsers find the app; nobody is led there when it is empty. */
  appUrl = '';
  presetNodes = 0;
  feedComponents = 0;
  recipeCount = 0;
  /** Between two things that the recipe assistant says. */
  assistantPauseMs = 800;
  #seen: SeenRequest[] = [];
  readonly #furnish: SimulationOptions['furnish'];

  constructor({ database = '.cache/simulator.db', now = Date.now, furnish }: SimulationOptions) {
    this.store = new Store(database);
    this.now = now;
    this.#furnish = furnish;
    for (const kind of ['ratings', 'comment reactions']) {
      this.store.complete(kind, 'created_at', new Date(now()).toISOString());
    }
    furnish?.(this);
    lendRadio(this.radio, this.phones);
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
    this.line.pace = { fromMs: 0, toMs: 0 };
    this.phones.clear();
    this.broker.clear();
    this.#seen = [];
    this.presetNodes = 0;
    this.feedComponents = 0;
    this.recipeCount = 0;
    this.kitchen.clear();
    this.radio.clear();
    this.#furnish?.(this);
  }
}
