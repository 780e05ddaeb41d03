import { Kitchen } from './appliances/kitchen.ts';
import { provideBluetooth } from './appliances/radio/phoneLink.ts';
import { Radio } from './appliances/radio/radio.ts';
import { MessageBroker } from './broker/broker.ts';
import type { Cloud } from './cloud.ts';
import { NetworkDelay } from './control/networkDelay.ts';
import { PhoneEnvironment } from './control/phoneEnvironment.ts';
import { Switches } from './control/switches.ts';
import { Store } from './store.ts';

export interface SimulationOptions {
  /** Path of the database, or ":memory:". By default, the data of the last run is used again. */
  database?: string;
  /** Returns the cloud's time in ms. */
  now?: () => number;
  /** Adds the initial data, at the start and after each `clear`. */
  addInitialData?: (simulation: Simulation) => void;
}

interface RecordedRequest {
  method: string;
  path: string;
  query: string;
  headers: Record<string, unknown>;
  body: string;
}

const MAX_REQUESTS = 500;

/** The whole simulation: the maker's cloud, the message broker, the phones and the kitchen. */
export class Simulation implements Cloud {
  readonly store: Store;
  readonly now: () => number;
  readonly switches = new Switches();
  readonly networkDelay = new NetworkDelay();
  readonly phones = new PhoneEnvironment();
  readonly broker = new MessageBroker(this);
  readonly kitchen = new Kitchen(this, this.broker);
  readonly radio = new Radio(this, this.kitchen, this.phones);
  url = '';
  /** Address of the app for browsers. If it is empty, links into the app don't redirect. */
  appUrl = '';
  presetNodes = 0;
  feedComponents = 0;
  recipeCount = 0;
  /** Pause between two events of the recipe assistant. */
  assistantPauseMs = 800;
  #recentRequests: RecordedRequest[] = [];
  readonly #addInitialData: SimulationOptions['addInitialData'];

  constructor({ database = '.cache/simulator.db', now = Date.now, addInitialData }: SimulationOptions) {
    this.store = new Store(database);
    this.now = now;
    this.#addInitialData = addInitialData;
    for (const kind of ['ratings', 'comment reactions']) {
      this.store.complete(kind, 'created_at', new Date(now()).toISOString());
    }
    addInitialData?.(this);
    provideBluetooth(this.radio, this.phones);
  }

  recordRequest(request: RecordedRequest) {
    this.#recentRequests = [...this.#recentRequests, request].slice(-MAX_REQUESTS);
  }

  /** The recent requests to paths below `path`, the latest last. */
  getRequests(path = '/'): RecordedRequest[] {
    return this.#recentRequests.filter((request) => request.path.startsWith(path));
  }

  /** Deletes all data and resets all faults. */
  clear() {
    this.store.clear();
    this.switches.clear();
    this.networkDelay.range = { fromMs: 0, toMs: 0 };
    this.phones.clear();
    this.broker.clear();
    this.#recentRequests = [];
    this.presetNodes = 0;
    this.feedComponents = 0;
    this.recipeCount = 0;
    this.kitchen.clear();
    this.radio.clear();
    this.#addInitialData?.(this);
  }
}
