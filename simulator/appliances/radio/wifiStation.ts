import type { Appliance, Fields } from '../appliance.ts';

interface Network {
  ssid: string;
  /** 0 for an open one. */
  auth: number;
  rssi: number;
  password?: string;
  hasInternet: boolean;
}

/** What can be received in the kitchen. */
const networks: Network[] = [
  { ssid: 'Kitchen', auth: 3, rssi: -48, password: 'dinnertime', hasInternet: true },
  { ssid: 'Guests', auth: 0, rssi: -55, hasInternet: true },
  { ssid: 'Cellar without internet', auth: 0, rssi: -70, hasInternet: false },
  { ssid: 'Next door', auth: 3, rssi: -82, password: 'secret of others', hasInternet: true },
];

const JOINING_SEC = 2;

const reasons = { asked: 0, wrongPassword: 15, lost: 200, notFound: 201 };
const cloudStates = { accepted: 1, connecting: 0, noInternet: -23 };

/** An appliance's Wi-Fi, as it is set up over the radio. */
export class WifiStation {
  mode = '1';
  readonly #appliance: Appliance;
  #ssid = 'Kitchen';
  readonly #saved = new Set<string>();
  #reason = reasons.asked;
  /** It has joined a network that leads nowhere. */
  #isStranded = false;
  #joining?: { ssid: string; password?: string; leftSec: number };

  constructor(appliance: Appliance) {
    this.#appliance = appliance;
    if (appliance.situation.isOnWifi) this.#saved.add(this.#ssid);
  }

  /** The network that it is on, or why it isn't on it. */
  get info(): Fields {
    const mac = this.#appliance.id.slice(-12).replace(/..(?!$)/g, '$&:');
    const state = this.#isJoined ? { connected: 1 } : { connected: 0, reason: this.#reason };
    return { ssid: this.#ssid, mac, ...state };
  }

  get scanned(): Fields {
    return { scanned: networks.map(({ ssid, auth, rssi }) => ({ ssid, auth, rssi })) };
  }

  get saved(): Fields {
    return { saved: [...this.#saved] };
  }

  get cloudStatus() {
    if (this.#appliance.isOnline) return cloudStates.accepted;
    return this.#isStranded ? cloudStates.noInternet : cloudStates.connecting;
  }

  /** `{"connect": {"ssid": …, "pwd": …}}`, `{"connect": "a saved one"}` or `{"forget": "a saved one"}` */
  set({ connect, forget }: Fields) {
    if (typeof forget === 'string') {
      this.#saved.delete(forget);
      if (forget === this.#ssid) this.#leave();
    }
    const { ssid, pwd } = (typeof connect === 'string' ? { ssid: connect } : (connect ?? {})) as Fields;
    if (typeof ssid !== 'string') return;
    this.#leave();
    this.#joining = { ssid, password: typeof pwd === 'string' ? pwd : undefined, leftSec: JOINING_SEC };
  }

  forgetAll() {
    this.#saved.clear();
    this.#joining = undefined;
    this.#leave();
  }

  pass(seconds: number) {
    if (this.#appliance.situation.isOnWifi) this.#reason = reasons.lost;
    if (!this.#joining) return;
    this.#joining.leftSec -= seconds;
    if (this.#joining.leftSec > 0) return;
    const { ssid, password } = this.#joining;
    this.#joining = undefined;
    this.#ssid = ssid;
    const network = networks.find((known) => known.ssid === ssid);
    if (!network) {
      this.#reason = reasons.notFound;
      return;
    }
    const isKnown = password === undefined && this.#saved.has(ssid);
    if (network.password !== undefined && network.password !== password && !isKnown) {
      this.#reason = reasons.wrongPassword;
      return;
    }
    this.#saved.add(ssid);
    this.#isStranded = !network.hasInternet;
    if (network.hasInternet) this.#appliance.place({ isOnWifi: true });
  }

  get #isJoined() {
    return this.#appliance.situation.isOnWifi || this.#isStranded;
  }

  #leave() {
    this.#reason = reasons.asked;
    this.#isStranded = false;
    if (this.#appliance.situation.isOnWifi) this.#appliance.place({ isOnWifi: false });
  }
}
