import { answerCodes, type CommandAnswer } from '../appliance.ts';

export interface FrameRequest {
  commandId: number;
  requestId: number;
  payload: Buffer;
}

const HEADER_BYTES = 7;

/** Error codes of the hub's answers over Bluetooth. */
export const frameErrorCodes = { failed: -1, unknownCommand: -2, digest: -5, size: -6, write: -7 };

/** Decodes a request. Undefined if the frame is incomplete, because then it can't be answered. */
export function readRequest(frame: Buffer): FrameRequest | undefined {
  if (frame.length < HEADER_BYTES || frame.readInt16LE(5) !== frame.length - HEADER_BYTES) return undefined;
  const payload = frame.subarray(HEADER_BYTES);
  return { commandId: frame.readUInt8(0), requestId: frame.readInt32LE(1), payload };
}

export function encodeAnswer(
  { commandId, requestId }: FrameRequest,
  code: number,
  data: Buffer = Buffer.alloc(0),
): Buffer {
  const header = Buffer.alloc(8);
  header.writeUInt8(commandId, 0);
  header.writeUInt32LE(requestId, 1);
  header.writeInt8(code, 5);
  header.writeUInt16LE(data.length, 6);
  return Buffer.concat([header, data]);
}

export function getErrorCode({ code }: CommandAnswer): number {
  if (code === answerCodes.ok) return 0;
  return code === answerCodes.notSupported ? frameErrorCodes.unknownCommand : frameErrorCodes.failed;
}
