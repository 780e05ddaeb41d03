import type { Appliance } from '../appliance.ts';
import { encodeAnswer, frameErrorCodes, getErrorCode, readRequest } from './frames.ts';
import {
  type Characteristic,
  createMakerService,
  GattError,
  type GattServices,
  gattErrorCodes,
} from './gatt.ts';

const MAX_FILE_BYTES = 64 * 1024;

/** Receives a file in blocks. They follow a description that starts with the file's length. */
class FileReceiver {
  readonly #appliance: Appliance;
  #expectedBytes?: number;
  #receivedBytes = 0;

  constructor(appliance: Appliance) {
    this.#appliance = appliance;
  }

  /** Returns 0 or an error code, like `take` and `end`. */
  start(info: Buffer): number {
    if (info.length < 4) return frameErrorCodes.size;
    this.#expectedBytes = info.readUInt32LE(0);
    this.#receivedBytes = 0;
    return this.#expectedBytes > MAX_FILE_BYTES ? frameErrorCodes.size : 0;
  }

  take(block: Buffer): number {
    if (this.#expectedBytes === undefined) return frameErrorCodes.write;
    this.#receivedBytes += block.length;
    if (this.#receivedBytes === this.#expectedBytes) this.#appliance.fileCount += 1;
    return this.#receivedBytes > this.#expectedBytes ? frameErrorCodes.size : 0;
  }

  end(): number {
    const isWhole = this.#receivedBytes === this.#expectedBytes;
    this.#expectedBytes = undefined;
    return isWhole ? 0 : frameErrorCodes.digest;
  }
}

const SERVICE = 'F64000FD-6F49-4B5B-9BF8-76B3775D4D01';

/** File transfer by commands, for hubs and ovens. */
export function fileService(
  appliance: Appliance,
  notify: (characteristic: string, value: Buffer) => void,
): GattServices {
  const receiver = new FileReceiver(appliance);
  const steps: Record<number, (payload: Buffer) => number> = {
    1: (info) => receiver.start(info),
    2: (block) => receiver.take(block),
    3: () => receiver.end(),
  };
  const service = createMakerService(SERVICE, {
    FFF0: {
      write(frame) {
        const request = readRequest(frame);
        if (!request) return;
        let code = frameErrorCodes.unknownCommand;
        const run = () => {
          code = steps[request.commandId]?.(request.payload) ?? code;
          return undefined;
        };
        appliance.runAndRespond(run, (answer) =>
          notify(`F640FFF1${SERVICE.slice(8)}`, encodeAnswer(request, getErrorCode(answer) || code)),
        );
      },
    },
    FFF1: { notifies: true },
  });
  return service;
}

/** File transfer by plain writes, for cookers. */
export function fileCharacteristics(appliance: Appliance): Record<string, Characteristic> {
  const receiver = new FileReceiver(appliance);
  const check = (code: number) => {
    if (code < 0) throw new GattError(gattErrorCodes.rejected);
  };
  return {
    FFC0: { write: (info) => check(receiver.start(info)) },
    FFC1: { write: (block) => check(receiver.take(block)) },
  };
}
