/** What a switch does to an answer. */
export interface Effects {
  /** Answers with this status instead of doing the work, with `code` and `message` in the service's own form. */
  status?: number;
  code?: string;
  message?: string;
  /** Answers with this JSON instead of doing the work; `status` is then 200 unless given. */
  body?: unknown;
  delayMs?: number;
  /** Answers only then. */
  until?: Promise<void>;
  /**
   * "hang" never answers; "drop" breaks the connection, and "lose" does so after the work: only the answer is lost. With a
   * `status`, that is what is answered after the work.
   */
  silence?: 'hang' | 'drop' | 'lose';
  /** How far the Date header runs ahead. */
  clockOffsetMs?: number;
  /** Breaks the connection after so many pieces of an answer that comes bit by bit. */
  breakAfter?: number;
}

export interface Switch extends Effects {
  /** The path it is about and all below; "/" is everything that the app asks. */
  path: string;
  method?: string;
  /** For so many answers; without it until switched off. */
  times?: number;
}

/** Faults that a person or a test wants to see. */
export class Switches {
  #switches: Switch[] = [];

  add(added: Switch) {
    this.#switches.push({ ...added });
  }

  /** Keeps the next answers back until the function is called that this gives. Unlike a delay, a busy machine can't outlast it. */
  hold(held: Switch): () => void {
    const { promise, resolve } = Promise.withResolvers<void>();
    this.add({ times: 1, ...held, until: promise });
    return resolve;
  }

  list(): readonly Switch[] {
    return this.#switches;
  }

  clear() {
    this.#switches = [];
  }

  /**
   * The effects for one answer. Switches of one kind take turns in the order they were added: a 401 and then a 500
   * meet two requests, while a delay meets both.
   */
  take(method: string, path: string): Effects {
    const taken: Effects = {};
    for (const candidate of this.#switches) {
      const { path: prefix, method: wanted, times, ...effects } = candidate;
      const isMeant =
        (wanted ?? method) === method && `${path}/`.startsWith(prefix.endsWith('/') ? prefix : `${prefix}/`);
      if (!isMeant || Object.keys(effects).some((name) => name in taken)) continue;
      Object.assign(taken, effects);
      if (times !== undefined) candidate.times = times - 1;
    }
    this.#switches = this.#switches.filter(({ times }) => times === undefined || times > 0);
    return taken;
  }
}
