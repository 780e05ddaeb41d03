import { type Appliance, CommandFailure, checkFields, type Fields } from '../appliance.ts';
import { type JoinEnding, joinEndings } from '../joinEndings.ts';
import { findNetwork, networks } from '../networks.ts';

const JOINING_SEC = 2;
/** From the network to the cloud. */
const REACHING_SEC = 2;

/** Longer ones don't fit into the firmware's fields. */
const LONGEST_SSID = 31;
const LONGEST_PASSWORD_BYTES = 63;

const reasons = { asked: 0, wrongPassword: 15, lost: 200, notFound: 201 };
const cloudStates = { accepted: 1, connecting: 0, noInternet: -23 };

const orderShape = { connect: 'record?', forget: 'text?' } as const;
const networkShape = { ssid: 'text', pwd: 'text?', auth: 'number?', rssi: 'number?' } as const;

/** A saved network is named by a text alone. */
function readNetwork(connect: unknown): { ssid: string; pwd?: string } {
  if (typeof connect === 'string') return { ssid: connect };
  const network = checkFields(connect, networkShape, 'network') as { ssid: string; pwd?: string };
  if (network.ssid.length > LONGEST_SSID || Buffer.byteLength(network.pwd ?? '') > LONGEST_PASSWORD_BYTES) {
    throw new CommandFailure('The name or the password of the network is too long');
  }
  return network;
}

/** An appliance's Wi-Fi, as it is set up over the radio. */
export class WifiStation {
  #mode = '1';
  readonly #appliance: Appliance;
  readonly #saved = new Set<string>();
  #reason = reasons.asked;
  /** What is under way, and what comes of it. */
  #next?: { leftSec: number; run(): void };
  /** It is on a network, but not on the cloud. */
  #isStranded = false;
  #cloudStatus = cloudStates.connecting;

  constructor(appliance: Appliance) {
    this.#appliance = appliance;
    if (appliance.situation.isOnWifi) this.#saved.add(appliance.ssid);
  }

  /** Switched off ("0") it is on no network, and switched on again back on its last. */
  get mode() {
    return this.#mode;
  }

  set mode(mode: string) {
    if (mode === this.#mode) return;
    this.#mode = mode;
    const { situation, ssid } = this.#appliance;
    if (situation.isOnWifi) this.#saved.add(ssid);
    if (mode === '0') this.#leave();
    else if (this.#saved.has(ssid)) this.#after(JOINING_SEC, () => this.#arrive(ssid));
  }

  /** The network that it is on, or why it isn't on it. */
  get info(): Fields {
    const mac = this.#appliance.id.slice(-12).replace(/..(?!$)/g, '$&:');
    const isJoined = this.#appliance.situation.isOnWifi || this.#isStranded;
    const { ssid } = this.#appliance;
    const { auth, rssi } = findNetwork(ssid) ?? {};
    return {
      ssid,
      mac,
      ...(isJoined ? { connected: 1, auth, rssi } : { connected: 0, reason: this.#reason }),
    };
  }

  get scanned(): Fields {
    return { scanned: networks.map(({ ssid, auth, rssi }) => ({ ssid, auth, rssi })) };
  }

  get saved(): Fields {
    return { saved: [...this.#saved] };
  }

  get cloudStatus() {
    return this.#appliance.isConnected ? cloudStates.accepted : this.#cloudStatus;
  }

  /** `{"connect": {"ssid": …, "pwd": …}}`, `{"connect": "a saved one"}` or `{"forget": "a saved one"}` */
  set(order: Fields) {
    const { connect, forget } = order;
    if (typeof connect !== 'string') checkFields(order, orderShape, 'order');
    if (typeof forget === 'string') {
      this.#saved.delete(forget);
      if (forget === this.#appliance.ssid) this.#leave();
    }
    if (connect === undefined) return;
    const { ssid, pwd } = readNetwork(connect);
    this.#leave();
    const ending = this.#appliance.nextJoin;
    this.#appliance.nextJoin = undefined;
    if (ending === 'silence') return;
    this.#after(JOINING_SEC, () => this.#arrive(ssid, pwd, ending && joinEndings[ending]));
  }

  forgetAll() {
    this.#saved.clear();
    this.#leave();
  }

  pass(seconds: number) {
    if (this.#appliance.situation.isOnWifi) this.#reason = reasons.lost;
    if (!this.#next) return;
    this.#next.leftSec -= seconds;
    if (this.#next.leftSec > 0) return;
    const { run } = this.#next;
    this.#next = undefined;
    run();
  }

  #after(leftSec: number, run: () => void) {
    this.#next = { leftSec, run };
  }

  #arrive(ssid: string, pwd?: string, ending: JoinEnding = {}) {
    this.#appliance.ssid = ssid;
    const network = findNetwork(ssid);
    const isOpen = network?.password === undefined || network.password === pwd;
    const isKnown = pwd === undefined && this.#saved.has(ssid);
    const obstacle = network ? !(isOpen || isKnown) && reasons.wrongPassword : reasons.notFound;
    const reason = ending.reason ?? obstacle;
    if (reason) {
      this.#reason = reason;
      return;
    }
    this.#saved.add(ssid);
    this.#isStranded = true;
    const cloudStatus =
      ending.cloudStatus ?? (network?.hasInternet ? cloudStates.accepted : cloudStates.noInternet);
    this.#after(ending.reachingSec ?? REACHING_SEC, () => {
      if (cloudStatus !== cloudStates.accepted) {
        this.#cloudStatus = cloudStatus;
        return;
      }
      this.#isStranded = false;
      this.#appliance.place({ isOnWifi: true });
    });
  }

  #leave() {
    this.#next = undefined;
    this.#reason = reasons.asked;
    this.#isStranded = false;
    this.#cloudStatus = cloudStates.connecting;
    if (this.#appliance.situation.isOnWifi) this.#appliance.place({ isOnWifi: false });
  }
}
