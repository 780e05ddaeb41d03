/** Nobody follows it: it says what lies on it now and then. */
const LAZY_SEC = 5;

/** The scale under the pot. It weighs in whole grams, from the weight with which it was zeroed. */
export class Scale {
  /** Grams that lie on it. */
  #load = 0;
  #zero = 0;
  #reading = 0;
  #restSec = 0;
  #isQuick = false;
  /** Called when there is a new reading to tell at once. */
  onReading = () => {};

  get load() {
    return this.#load;
  }

  set load(grams: number) {
    this.#load = grams;
    if (this.#isQuick) this.#read();
  }

  /** An app follows every change. */
  get isQuick() {
    return this.#isQuick;
  }

  set isQuick(isQuick: boolean) {
    this.#isQuick = isQuick;
    if (isQuick) this.#read();
  }

  get reading() {
    return this.#reading;
  }

  tare() {
    this.#zero = this.#load;
    this.#read();
  }

  live(seconds: number) {
    this.#restSec += seconds;
    if (this.#restSec >= LAZY_SEC) this.#read();
  }

  #read() {
    this.#restSec = 0;
    this.#reading = Math.round(this.#load - this.#zero);
    this.onReading();
  }
}
