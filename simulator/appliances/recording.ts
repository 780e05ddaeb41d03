import type { Probe } from './hub/probe.ts';

const INTERVAL_SEC = 5;

/** What a probe measures during a cook, for the graph that the cloud keeps. */
export class Recording {
  readonly probe: Probe;
  /** In ms. */
  readonly startedAt: number;
  readonly samples: Record<string, number>[] = [];
  #elapsedSec = 0;

  constructor(probe: Probe, startedAtSec: number) {
    this.probe = probe;
    this.startedAt = startedAtSec * 1000;
  }

  pass(seconds: number) {
    if (this.#elapsedSec >= this.samples.length * INTERVAL_SEC) {
      this.samples.push({ total_elapsed_time: Math.round(this.#elapsedSec), ...this.probe.readings() });
    }
    this.#elapsedSec += seconds;
  }
}
