import type { Probe } from './hub/probe.ts';

const INTERVAL_SEC = 5;

export interface TemperatureSample {
  /** Time of the measurement, in ms. */
  at: number;
  values: Record<string, number>;
}

/** Temperatures that a probe has measured during a cook, for the cloud's graph. */
export class TemperatureRecording {
  readonly probe: Probe;
  readonly samples: TemperatureSample[] = [];
  readonly #now: () => number;
  #elapsedSec = 0;
  #nextSampleSec = 0;

  constructor(probe: Probe, now: () => number) {
    this.probe = probe;
    this.#now = now;
  }

  pass(seconds: number, isReceived: boolean) {
    if (isReceived && this.#elapsedSec >= this.#nextSampleSec) {
      this.#nextSampleSec = (Math.floor(this.#elapsedSec / INTERVAL_SEC) + 1) * INTERVAL_SEC;
      const values = { total_elapsed_time: Math.round(this.#elapsedSec), ...this.probe.readings() };
      this.samples.push({ at: this.#now() * 1000, values });
    }
    this.#elapsedSec += seconds;
  }
}
