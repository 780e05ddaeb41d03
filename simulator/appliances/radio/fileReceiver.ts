import type { Appliance } from '../appliance.ts';
import { codeOf, failures, readRequest, writeAnswer } from './frames.ts';
import { type Characteristic, GattRefusal, ownService, refusals, type Services } from './gatt.ts';

const MAX_FILE_BYTES = 64 * 1024;

/** Takes a file in blocks, after a description that begins with its length. */
class FileReceiver {
  readonly #appliance: Appliance;
  #expected?: number;
  #received = 0;

  constructor(appliance: Appliance) {
    this.#appliance = appliance;
  }

  /** Each answers 0 or what is wrong. */
  start(info: Buffer): number {
    if (info.length < 4) return failures.size;
    this.#expected = info.readUInt32LE(0);
    this.#received = 0;
    return this.#expected > MAX_FILE_BYTES ? failures.size : 0;
  }

  take(block: Buffer): number {
    if (this.#expected === undefined) return failures.write;
    this.#received += block.length;
    if (this.#received === this.#expected) this.#appliance.fileCount += 1;
    return this.#received > this.#expected ? failures.size : 0;
  }

  end(): number {
    const isWhole = this.#received === this.#expected;
    this.#expected = undefined;
    return isWhole ? 0 : failures.digest;
  }
}

const SERVICE = 'F64000FD-6F49-4B5B-9BF8-76B3775D4D01';

/** Files by commands, as hubs and ovens take them. */
export function fileService(
  appliance: Appliance,
  notify: (characteristic: string, value: Buffer) => void,
): Services {
  const receiver = new FileReceiver(appliance);
  const steps: Record<number, (payload: Buffer) => number> = {
    1: (info) => receiver.start(info),
    2: (block) => receiver.take(block),
    3: () => receiver.end(),
  };
  const service = ownService(SERVICE, {
    FFF0: {
      write(frame) {
        const request = readRequest(frame);
        if (!request) return;
        let code = failures.unknownCommand;
        const run = () => {
          code = steps[request.commandId]?.(request.payload) ?? code;
          return undefined;
        };
        appliance.attend(run, (answer) =>
          notify(`F640FFF1${SERVICE.slice(8)}`, writeAnswer(request, codeOf(answer) || code)),
        );
      },
    },
    FFF1: { notifies: true },
  });
  return service;
}

/** Files by plain writes, as cookers take them. */
export function fileCharacteristics(appliance: Appliance): Record<string, Characteristic> {
  const receiver = new FileReceiver(appliance);
  const check = (code: number) => {
    if (code < 0) throw new GattRefusal(refusals.rejected);
  };
  return {
    FFC0: { write: (info) => check(receiver.start(info)) },
    FFC1: { write: (block) => check(receiver.take(block)) },
  };
}
