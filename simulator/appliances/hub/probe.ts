import { approach, Food, type FoodKind, ROOM } from '../heat.ts';

/** Where a probe can lie, and how hot it is there; the mini oven says so itself. */
const places = { dock: ROOM, counter: ROOM, pan: 300, oven: 350, grill: 425, 'mini oven': ROOM };
type PlaceName = keyof typeof places;
export const placeNames = Object.keys(places) as PlaceName[];

export const probeFaults = ['lost', 'sensor', 'overheat'] as const;
type ProbeFault = (typeof probeFaults)[number];

/** What a hub warns of during a cook. */
const warnings = { none: 0, lost: 11, sensor: 12, overheat: 13, battery: 14, insertion: 15 };

/** After how many seconds a hub warns of a probe that is in no food. */
const hesitations = { 'at once': 0, 'after 5 s': 5, 'after 20 s': 20 };
type Hesitation = keyof typeof hesitations;
export const hesitationNames = Object.keys(hesitations) as Hesitation[];

/** A broken sensor reports this or more. */
const SENSOR_FAILURE = 30_000;
const TOO_HOT = 600;
const LOW_BATTERY = 5;
const RUN_SEC = 24 * 3600;
const CHARGE_SEC = 1800;
const AIR_INERTIA_SEC = 45;
/** After a minute a hot tip is as cold as the next steak. */
const TIP_INERTIA_SEC = 15;
/** In no food the thin tip takes longer, and less than the sensor for the air. */
const BARE_INERTIA_SEC = 30;

/** How deep in the food the four sensors of the tip lie, when the probe sits well. */
const depths = { tip1: 0.35, tip2: 0, tip3: 0.3, tip4: 0.6 };

interface ProbeMake {
  address: string;
  serial_number: string;
  number: number;
  size: string;
  color: string;
}

export class Probe {
  readonly make: ProbeMake;
  name: string;
  isRegistered = true;
  place: PlaceName = 'dock';
  food?: Food;
  /** What it was in, and may slip back into. */
  #last?: Food;
  fault?: ProbeFault;
  battery = 100;
  surroundings = ROOM;
  /** The mini oven that has cooked by it last. */
  oven?: string;
  /** When its hub sees that it is in no food. */
  warns: Hesitation = 'at once';
  #bareSec = 0;
  #air = ROOM;
  /** How hot the tip is while it is in no food. */
  #tip = ROOM;
  /** By how much its tip is still warmer than what it has come into. */
  #excess = 0;

  constructor(make: ProbeMake, name: string) {
    this.make = make;
    this.name = name;
  }

  get address() {
    return this.make.address;
  }

  /** Its readings arrive at the hub. */
  get isActive() {
    return this.place !== 'dock' && this.fault !== 'lost' && this.battery > 0;
  }

  get ambient() {
    return this.fault === 'overheat' ? TOO_HOT : this.#air;
  }

  get internal() {
    return this.#tipAt(depths.tip2);
  }

  get warning() {
    // In its dock it is in good hands, and only waits.
    if (this.place === 'dock') return warnings.none;
    if (!this.isActive) return warnings.lost;
    if (this.fault === 'sensor') return warnings.sensor;
    if (this.fault === 'overheat') return warnings.overheat;
    if (!this.food && this.#bareSec >= hesitations[this.warns]) return warnings.insertion;
    return this.battery <= LOW_BATTERY ? warnings.battery : warnings.none;
  }

  /** Puts the probe somewhere else; into a fresh piece when `food` is another kind, out of it when it is empty, and back with "same". */
  put({ place, food }: { place?: PlaceName; food?: FoodKind | 'same' | '' }) {
    // Nobody pushes food into the dock.
    const wanted = place ?? (food && this.place === 'dock' ? 'counter' : this.place);
    if (wanted !== this.place) {
      this.place = wanted;
      this.surroundings = places[wanted];
    }
    const before = this.internal;
    this.#last = this.food ?? this.#last;
    if (food === '' || wanted === 'dock') this.food = undefined;
    else if (food === 'same') this.food = this.#last;
    else if (food && food !== this.food?.kind) this.food = new Food(food);
    this.#tip = before;
    this.#excess = this.food ? this.#excess + before - this.internal : 0;
  }

  pass(seconds: number) {
    this.#bareSec = this.food || this.place === 'dock' ? 0 : this.#bareSec + seconds;
    this.#air = approach(this.#air, this.surroundings, seconds, AIR_INERTIA_SEC);
    this.#tip = approach(this.#tip, this.surroundings, seconds, BARE_INERTIA_SEC);
    this.#excess = approach(this.#excess, 0, seconds, TIP_INERTIA_SEC);
    (this.food ?? this.#last)?.pass(seconds, this.surroundings);
    const change = this.place === 'dock' ? seconds / CHARGE_SEC : -seconds / RUN_SEC;
    this.battery = Math.min(100, Math.max(0, this.battery + 100 * change));
  }

  /** Nothing while it can't be told: out of the heat, or without a reading. */
  secondsUntil = (temperature: number) =>
    this.isActive ? this.food?.secondsUntil(temperature, this.surroundings) : undefined;

  /** As the hub reports it. */
  report(nowSec: number): Record<string, unknown> {
    return {
      ...this.make,
      name: this.name,
      type: 0,
      fw_version: '2.1.0',
      hw_version: '1.0',
      registered: Number(this.isRegistered),
      is_active: Number(this.isActive),
      is_incompatible: 0,
      dock_number: this.place === 'dock' ? this.make.number : 0,
      battery_level: Math.round(this.battery),
      rssi: -48,
      ...this.readings(),
      time_stamp: nowSec,
    };
  }

  readings() {
    const isBroken = this.fault === 'sensor';
    const reading = (temperature: number) => (isBroken ? SENSOR_FAILURE : Math.round(temperature * 10) / 10);
    return {
      internal_temp: reading(this.internal),
      ambient_temp: reading(this.ambient),
      ic_temp: reading((this.internal + this.ambient) / 2),
      tip1_temp: reading(this.#tipAt(depths.tip1)),
      tip2_temp: reading(this.#tipAt(depths.tip2)),
      tip3_temp: reading(this.#tipAt(depths.tip3)),
      tip4_temp: reading(this.#tipAt(depths.tip4)),
    };
  }

  #tipAt = (depth: number) => (this.food?.at(depth) ?? this.#tip) + this.#excess;
}
