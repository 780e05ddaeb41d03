import { type Appliance, CommandFailure, checkFields, type Fields } from '../appliance.ts';
import { findNetwork, networks } from '../networks.ts';
import { type WifiJoinOutcome, wifiJoinOutcomes } from '../wifiJoinOutcomes.ts';

const JOINING_SEC = 2;
/** Time from joining a network to reaching the cloud. */
const REACHING_SEC = 2;

/** The firmware's limits for names and passwords. */
const LONGEST_SSID = 31;
const LONGEST_PASSWORD_BYTES = 63;

const reasons = { requested: 0, wrongPassword: 15, lost: 200, notFound: 201 };
const cloudStates = { accepted: 1, connecting: 0, noInternet: -23 };

const commandShape = { connect: 'record?', forget: 'text?' } as const;
const networkShape = { ssid: 'text', pwd: 'text?', auth: 'number?', rssi: 'number?' } as const;

/** Reads which network to join. For a saved network, `connect` is only its name. */
function readNetwork(connect: unknown): { ssid: string; pwd?: string } {
  if (typeof connect === 'string') return { ssid: connect };
  const network = checkFields(connect, networkShape, 'network') as { ssid: string; pwd?: string };
  if (network.ssid.length > LONGEST_SSID || Buffer.byteLength(network.pwd ?? '') > LONGEST_PASSWORD_BYTES) {
    throw new CommandFailure('The name or the password of the network is too long');
  }
  return network;
}

/** An appliance's Wi-Fi, as it is set up over Bluetooth. */
export class WifiStation {
  #mode = '1';
  readonly #appliance: Appliance;
  readonly #savedSsids = new Set<string>();
  #disconnectReason = reasons.requested;
  /** The next step of joining a network, and the seconds until it runs. */
  #nextStep?: { leftSec: number; run(): void };
  /** Whether the appliance is on a network, but not connected to the cloud. */
  #isWithoutCloud = false;
  #cloudStatus = cloudStates.connecting;

  constructor(appliance: Appliance) {
    this.#appliance = appliance;
    if (appliance.connectivity.isOnWifi) this.#savedSsids.add(appliance.ssid);
  }

  /** "0" is off, "1" on. When switched on again, the appliance joins its last network. */
  get mode() {
    return this.#mode;
  }

  set mode(mode: string) {
    if (mode === this.#mode) return;
    this.#mode = mode;
    const { connectivity, ssid } = this.#appliance;
    if (connectivity.isOnWifi) this.#savedSsids.add(ssid);
    if (mode === '0') this.#leaveNetwork();
    else if (this.#savedSsids.has(ssid)) this.#scheduleStep(JOINING_SEC, () => this.#joinNetwork(ssid));
  }

  /** The current network, or why the appliance isn't connected to one. */
  get info(): Fields {
    const mac = this.#appliance.id.slice(-12).replace(/..(?!$)/g, '$&:');
    const isJoined = this.#appliance.connectivity.isOnWifi || this.#isWithoutCloud;
    const { ssid } = this.#appliance;
    const { auth, rssi } = findNetwork(ssid) ?? {};
    return {
      ssid,
      mac,
      ...(isJoined ? { connected: 1, auth, rssi } : { connected: 0, reason: this.#disconnectReason }),
    };
  }

  get scanned(): Fields {
    return { scanned: networks.map(({ ssid, auth, rssi }) => ({ ssid, auth, rssi })) };
  }

  get saved(): Fields {
    return { saved: [...this.#savedSsids] };
  }

  get cloudStatus() {
    return this.#appliance.isConnected ? cloudStates.accepted : this.#cloudStatus;
  }

  /**
   * Joins or forgets a network: `{"connect": {"ssid": …, "pwd": …}}`, `{"connect": "Kitchen"}` for a saved network, or
   * `{"forget": "Kitchen"}`.
   */
  changeNetwork(command: Fields) {
    const { connect, forget } = command;
    if (typeof connect !== 'string') checkFields(command, commandShape, 'command');
    if (typeof forget === 'string') {
      this.#savedSsids.delete(forget);
      if (forget === this.#appliance.ssid) this.#leaveNetwork();
    }
    if (connect === undefined) return;
    const { ssid, pwd } = readNetwork(connect);
    this.#leaveNetwork();
    const ending = this.#appliance.nextJoin;
    this.#appliance.nextJoin = undefined;
    if (ending === 'silence') return;
    this.#scheduleStep(JOINING_SEC, () => this.#joinNetwork(ssid, pwd, ending && wifiJoinOutcomes[ending]));
  }

  forgetAll() {
    this.#savedSsids.clear();
    this.#leaveNetwork();
  }

  pass(seconds: number) {
    if (this.#appliance.connectivity.isOnWifi) this.#disconnectReason = reasons.lost;
    if (!this.#nextStep) return;
    this.#nextStep.leftSec -= seconds;
    if (this.#nextStep.leftSec > 0) return;
    const { run } = this.#nextStep;
    this.#nextStep = undefined;
    run();
  }

  #scheduleStep(leftSec: number, run: () => void) {
    this.#nextStep = { leftSec, run };
  }

  #joinNetwork(ssid: string, pwd?: string, ending: WifiJoinOutcome = {}) {
    this.#appliance.ssid = ssid;
    const network = findNetwork(ssid);
    const isOpen = network?.password === undefined || network.password === pwd;
    const isKnown = pwd === undefined && this.#savedSsids.has(ssid);
    const obstacle = network ? !(isOpen || isKnown) && reasons.wrongPassword : reasons.notFound;
    const reason = ending.reason ?? obstacle;
    if (reason) {
      this.#disconnectReason = reason;
      return;
    }
    this.#savedSsids.add(ssid);
    this.#isWithoutCloud = true;
    const cloudStatus =
      ending.cloudStatus ?? (network?.hasInternet ? cloudStates.accepted : cloudStates.noInternet);
    this.#scheduleStep(ending.reachingSec ?? REACHING_SEC, () => {
      if (cloudStatus !== cloudStates.accepted) {
        this.#cloudStatus = cloudStatus;
        return;
      }
      this.#isWithoutCloud = false;
      this.#appliance.setConnectivity({ isOnWifi: true });
    });
  }

  #leaveNetwork() {
    this.#nextStep = undefined;
    this.#disconnectReason = reasons.requested;
    this.#isWithoutCloud = false;
    this.#cloudStatus = cloudStates.connecting;
    if (this.#appliance.connectivity.isOnWifi) this.#appliance.setConnectivity({ isOnWifi: false });
  }
}
