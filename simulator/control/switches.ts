/** What a switch does to an answer of the cloud. Tests and developers set switches to cause faults and delays. */
export interface SwitchEffects {
  /**
   * Answers with this status instead of handling the request. `code` and `message` are included in the service's own
   * format.
   */
  status?: number;
  code?: string;
  message?: string;
  /** Answers with this JSON instead of handling the request. The status is 200 unless `status` is set. */
  body?: unknown;
  delayMs?: number;
  /** Delays the answer until the promise resolves. */
  until?: Promise<void>;
  /**
   * What happens instead of an answer:
   * - "hang" never answers.
   * - "drop" closes the connection.
   * - "lose" handles the request and then closes the connection. If `status` is set, it answers with that status
   *   instead.
   */
  silence?: 'hang' | 'drop' | 'lose';
  /** How far the answer's Date header is ahead of the cloud's time. */
  clockOffsetMs?: number;
  /** Closes the connection after this number of chunks of a streamed answer. */
  breakAfter?: number;
}

export interface Switch extends SwitchEffects {
  /** Applies to this path and all paths below it. "/" applies to everything that the app requests. */
  path: string;
  method?: string;
  /** Number of answers to change. Without it, the switch works until it is removed. */
  times?: number;
}

export class Switches {
  #switches: Switch[] = [];

  add(added: Switch) {
    this.#switches.push({ ...added });
  }

  /**
   * Holds back the next answer until the returned function is called. Unlike a fixed delay, this also works on a slow
   * machine.
   */
  hold(heldSwitch: Switch): () => void {
    const { promise, resolve } = Promise.withResolvers<void>();
    this.add({ times: 1, ...heldSwitch, until: promise });
    return resolve;
  }

  list(): readonly Switch[] {
    return this.#switches;
  }

  clear() {
    this.#switches = [];
  }

  /**
   * Returns the effects for one answer. Switches with the same effect apply in turn, in the order in which they were
   * added: a 401 and a 500 change two answers. Different effects apply together, such as a 401 and a delay.
   */
  take(method: string, path: string): SwitchEffects {
    const combined: SwitchEffects = {};
    for (const candidate of this.#switches) {
      const { path: prefix, method: wanted, times, ...effects } = candidate;
      const isMatch =
        (wanted ?? method) === method && `${path}/`.startsWith(prefix.endsWith('/') ? prefix : `${prefix}/`);
      if (!isMatch || Object.keys(effects).some((name) => name in combined)) continue;
      Object.assign(combined, effects);
      if (times !== undefined) candidate.times = times - 1;
    }
    this.#switches = this.#switches.filter(({ times }) => times === undefined || times > 0);
    return combined;
  }
}
