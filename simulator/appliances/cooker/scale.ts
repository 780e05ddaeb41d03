/** Interval of the readings while no app follows the scale. */
const IDLE_INTERVAL_SEC = 5;

/** The cooker's scale. Its readings are in whole grams, and count from the last taring. */
export class Scale {
  /** Weight on the scale, in grams. */
  #loadGrams = 0;
  #tareGrams = 0;
  #netGrams = 0;
  #sinceReadingSec = 0;
  #isLive = false;
  /** Called with each new reading. */
  onReading = () => {};

  get load() {
    return this.#loadGrams;
  }

  set load(grams: number) {
    this.#loadGrams = grams;
    if (this.#isLive) this.#updateReading();
  }

  /** Whether an app follows the scale. If so, each change is read at once. */
  get isLive() {
    return this.#isLive;
  }

  set isLive(isLive: boolean) {
    this.#isLive = isLive;
    if (isLive) this.#updateReading();
  }

  get reading() {
    return this.#netGrams;
  }

  tare() {
    this.#tareGrams = this.#loadGrams;
    this.#updateReading();
  }

  simulate(seconds: number) {
    this.#sinceReadingSec += seconds;
    if (this.#sinceReadingSec >= IDLE_INTERVAL_SEC) this.#updateReading();
  }

  #updateReading() {
    this.#sinceReadingSec = 0;
    this.#netGrams = Math.round(this.#loadGrams - this.#tareGrams);
    this.onReading();
  }
}
