import { approachTemperature, Food, type FoodKind, ROOM_TEMPERATURE } from '../heat.ts';

/**
 * Places for a probe, with their temperatures in °F. In the mini oven, the probe gets the oven's current temperature
 * instead.
 */
const places = {
  dock: ROOM_TEMPERATURE,
  counter: ROOM_TEMPERATURE,
  pan: 300,
  oven: 350,
  grill: 425,
  'mini oven': ROOM_TEMPERATURE,
};
type PlaceName = keyof typeof places;
export const placeNames = Object.keys(places) as PlaceName[];

export const probeFaults = ['lost', 'sensor', 'overheat'] as const;
type ProbeFault = (typeof probeFaults)[number];

/** Codes of a hub's warnings during a cook. */
const warnings = { none: 0, lost: 11, sensor: 12, overheat: 13, battery: 14, insertion: 15 };

/** Seconds until a hub warns that a probe isn't in food. */
const foodWarningDelays = { 'at once': 0, 'after 5 s': 5, 'after 20 s': 20 };
type FoodWarningDelay = keyof typeof foodWarningDelays;
export const foodWarningDelayNames = Object.keys(foodWarningDelays) as FoodWarningDelay[];

/** A broken sensor reports this temperature or more. */
const SENSOR_FAILURE = 30_000;
const TOO_HOT = 600;
const LOW_BATTERY = 5;
const RUN_SEC = 24 * 3600;
const CHARGE_SEC = 1800;
const AIR_INERTIA_SEC = 45;
/** Seconds in which the tip comes about two thirds of the way to the temperature of new food. */
const TIP_INERTIA_SEC = 15;
/**
 * Seconds in which a tip outside food comes about two thirds of the way to the temperature of the air. That is slower
 * than in food, but faster than the sensor for the air.
 */
const BARE_INERTIA_SEC = 30;

/** Depths of the tip's four sensors in the food if the probe is inserted well, from 0 (core) to 1 (outside). */
const depths = { tip1: 0.35, tip2: 0, tip3: 0.3, tip4: 0.6 };

interface ProbeHardware {
  address: string;
  serial_number: string;
  number: number;
  size: string;
  color: string;
}

export class Probe {
  readonly hardware: ProbeHardware;
  name: string;
  isRegistered = true;
  place: PlaceName = 'dock';
  food?: Food;
  /** The food that the probe was in last. The probe can be put back into the same piece. */
  #lastFood?: Food;
  fault?: ProbeFault;
  battery = 100;
  surroundings = ROOM_TEMPERATURE;
  /** Id of the last mini oven that has cooked with this probe. */
  oven?: string;
  /** How soon the hub warns that the probe isn't in food. */
  warns: FoodWarningDelay = 'at once';
  #outsideFoodSec = 0;
  #airTemperature = ROOM_TEMPERATURE;
  /** Temperature of the tip while it isn't in food. */
  #bareTipTemperature = ROOM_TEMPERATURE;
  /**
   * How much warmer the tip of the probe still is than its food. Right after the probe was put into cold food, it shows
   * too high a temperature.
   */
  #excessTemperature = 0;

  constructor(hardware: ProbeHardware, name: string) {
    this.hardware = hardware;
    this.name = name;
  }

  get address() {
    return this.hardware.address;
  }

  /** Whether the hub receives readings from the probe. */
  get isActive() {
    return this.place !== 'dock' && this.fault !== 'lost' && this.battery > 0;
  }

  get ambient() {
    return this.fault === 'overheat' ? TOO_HOT : this.#airTemperature;
  }

  get internal() {
    return this.#getTipTemperature(depths.tip2);
  }

  get warning() {
    // A docked probe isn't in use, so it never causes a warning.
    if (this.place === 'dock') return warnings.none;
    if (!this.isActive) return warnings.lost;
    if (this.fault === 'sensor') return warnings.sensor;
    if (this.fault === 'overheat') return warnings.overheat;
    if (!this.food && this.#outsideFoodSec >= foodWarningDelays[this.warns]) return warnings.insertion;
    return this.battery <= LOW_BATTERY ? warnings.battery : warnings.none;
  }

  /**
   * Moves the probe. Another kind of `food` is a new piece, '' takes the probe out of the food, and 'same' puts it
   * back.
   */
  move({ place, food }: { place?: PlaceName; food?: FoodKind | 'same' | '' }) {
    // Move the probe from the dock to the counter if it gets food, which can't be in the dock.
    const newPlace = place ?? (food && this.place === 'dock' ? 'counter' : this.place);
    if (newPlace !== this.place) {
      this.place = newPlace;
      this.surroundings = places[newPlace];
    }
    const before = this.internal;
    this.#lastFood = this.food ?? this.#lastFood;
    if (food === '' || newPlace === 'dock') this.food = undefined;
    else if (food === 'same') this.food = this.#lastFood;
    else if (food && food !== this.food?.kind) this.food = new Food(food);
    this.#bareTipTemperature = before;
    this.#excessTemperature = this.food ? this.#excessTemperature + before - this.internal : 0;
  }

  pass(seconds: number) {
    this.#outsideFoodSec = this.food || this.place === 'dock' ? 0 : this.#outsideFoodSec + seconds;
    this.#airTemperature = approachTemperature(
      this.#airTemperature,
      this.surroundings,
      seconds,
      AIR_INERTIA_SEC,
    );
    this.#bareTipTemperature = approachTemperature(
      this.#bareTipTemperature,
      this.surroundings,
      seconds,
      BARE_INERTIA_SEC,
    );
    this.#excessTemperature = approachTemperature(this.#excessTemperature, 0, seconds, TIP_INERTIA_SEC);
    (this.food ?? this.#lastFood)?.pass(seconds, this.surroundings);
    const change = this.place === 'dock' ? seconds / CHARGE_SEC : -seconds / RUN_SEC;
    this.battery = Math.min(100, Math.max(0, this.battery + 100 * change));
  }

  /**
   * Estimated time until the food has this temperature. Undefined if the food isn't heating up or the probe has no
   * readings.
   */
  secondsUntil = (temperature: number) =>
    this.isActive ? this.food?.secondsUntil(temperature, this.surroundings) : undefined;

  /** Returns the probe's part of the hub's report. */
  report(nowSec: number): Record<string, unknown> {
    return {
      ...this.hardware,
      name: this.name,
      type: 0,
      fw_version: '2.1.0',
      hw_version: '1.0',
      registered: Number(this.isRegistered),
      is_active: Number(this.isActive),
      is_incompatible: 0,
      dock_number: this.place === 'dock' ? this.hardware.number : 0,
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
      tip1_temp: reading(this.#getTipTemperature(depths.tip1)),
      tip2_temp: reading(this.#getTipTemperature(depths.tip2)),
      tip3_temp: reading(this.#getTipTemperature(depths.tip3)),
      tip4_temp: reading(this.#getTipTemperature(depths.tip4)),
    };
  }

  #getTipTemperature = (depth: number) =>
    (this.food?.at(depth) ?? this.#bareTipTemperature) + this.#excessTemperature;
}
