import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { systemLog } from '@/base/log';
import { removeColon, toMacAddressFormat } from '@/base/text';

/** Numbers from 0 to 255, as they are sent over Bluetooth. */
export type Bytes = readonly number[];

const encoder = new TextEncoder();
const decoder = new TextDecoder();

export const textToBytes = (text: string): number[] => [...encoder.encode(text)];
export const bytesToText = (bytes: Bytes): string => decoder.decode(Uint8Array.from(bytes));

export const byteToHex = (bytes: Bytes): string =>
  bytes.map((byte) => byte.toString(16).padStart(2, '0')).join('');

/** Converts hexadecimal text to bytes, two digits for each. A single last digit is ignored. */
export function hexToBytes(text: string): number[] {
  const pairs = text.match(/../gs) ?? [];
  if (!pairs.every((pair) => /^[\da-f]{2}$/i.test(pair))) throw new TypeError('Not a hexadecimal text');
  return pairs.map((pair) => Number.parseInt(pair, 16));
}

export function macAddressToBytes(address: string): number[] {
  const bytes = hexToBytes(removeColon(address));
  if (bytes.length !== 6) throw new TypeError('Not a Bluetooth address');
  return bytes;
}

interface Integer {
  width: 1 | 2 | 4;
  isSigned: boolean;
}

const integers: Partial<Record<DataTypeEnum, Integer>> = {
  [DataTypeEnum.SignedChar]: { width: 1, isSigned: true },
  [DataTypeEnum.UnsignedChar]: { width: 1, isSigned: false },
  [DataTypeEnum.SignedInt16]: { width: 2, isSigned: true },
  [DataTypeEnum.UnsignedInt16]: { width: 2, isSigned: false },
  [DataTypeEnum.SignedInt32]: { width: 4, isSigned: true },
  [DataTypeEnum.UnsignedInt32]: { width: 4, isSigned: false },
};

const otherNumbers = new Set<DataTypeEnum>([
  DataTypeEnum.SignedInt64,
  DataTypeEnum.UnsignedInt64,
  DataTypeEnum.SingleFloat,
]);

/** Reads a little-endian number of the type's width. Without an integer type, all bytes are one big-endian number. */
export function byteToInt(bytes: Bytes, type?: DataTypeEnum): number {
  const integer = type && integers[type];
  if (!integer) return bytes.reduce((total, byte) => total * 256 + byte, 0);
  const { width, isSigned } = integer;
  if (bytes.length < width) throw new RangeError(`${bytes.length} bytes where ${width} were expected`);
  const value = bytes.slice(0, width).reduceRight((total, byte) => total * 256 + byte, 0);
  const range = 256 ** width;
  return isSigned && value >= range / 2 ? value - range : value;
}

/** Returns the nearest integer that the type can hold: a slightly wrong time must not make the command fail. */
function toNearest(value: number, width: number, isSigned: boolean): number {
  if (!Number.isFinite(value)) throw new TypeError('Not a number');
  const range = 256 ** width;
  const lowest = isSigned ? -range / 2 : 0;
  return Math.min(Math.max(Math.round(value), lowest), lowest + range - 1);
}

/** Returns the bytes of an integer, the lowest first. For a negative number they are its two's complement. */
function toLittleEndian(value: number, width: number): number[] {
  let rest = value;
  return Array.from({ length: width }, () => {
    const quotient = Math.floor(rest / 256);
    const byte = rest - quotient * 256;
    rest = quotient;
    return byte;
  });
}

export function writeBigInt64LE(value: number, isUnsigned: boolean): number[] {
  // Limit the value to the range in which JavaScript's numbers are exact. That is enough for any time.
  const exact = Math.min(Math.max(value, Number.MIN_SAFE_INTEGER), Number.MAX_SAFE_INTEGER);
  return toLittleEndian(toNearest(exact, 8, !isUnsigned), 8);
}

export function byteFromInt(value: number, type?: DataTypeEnum): number[] | undefined {
  if (!type) return undefined;
  if (type === DataTypeEnum.SignedInt64 || type === DataTypeEnum.UnsignedInt64) {
    return writeBigInt64LE(value, type === DataTypeEnum.UnsignedInt64);
  }
  if (type === DataTypeEnum.SingleFloat) {
    if (!Number.isFinite(value)) throw new TypeError('Not a number');
    const view = new DataView(new ArrayBuffer(4));
    view.setFloat32(0, value, true);
    return [...new Uint8Array(view.buffer)];
  }
  const integer = integers[type];
  if (!integer) return [];
  return toLittleEndian(toNearest(value, integer.width, integer.isSigned), integer.width);
}

/**
 * Encodes a number or a boolean. Returns undefined for texts, lists of bytes and frames, which are encoded elsewhere.
 */
export function writeBytesData({ data, type }: { data: unknown; type: DataTypeEnum }): number[] | undefined {
  if (type === DataTypeEnum.Boolean) return [data ? 1 : 0];
  if (!(type in integers) && !otherNumbers.has(type)) return undefined;
  const isBlank = typeof data === 'string' && !data.trim();
  return byteFromInt(isBlank ? Number.NaN : Number(data), type);
}

function readFloat(bytes: Bytes): number | undefined {
  const value = new DataView(Uint8Array.from(bytes).buffer).getFloat32(0, true);
  // Return undefined for NaN, which a sensor without a reading sends.
  return Number.isFinite(value) ? Math.round(value * 100) / 100 : undefined;
}

/** Returns undefined for types that can't be read. */
export function parseBytesData({ bytes, type }: { bytes: Bytes; type: number }): unknown {
  switch (type) {
    case DataTypeEnum.Boolean:
      return bytes.some((byte) => byte !== 0);
    case DataTypeEnum.String:
      return bytesToText(bytes);
    case DataTypeEnum.JSONString:
      return parseJSON(bytesToText(bytes));
    case DataTypeEnum.ByteArray:
      return byteToHex(bytes);
    case DataTypeEnum.MacAddress:
      return toMacAddressFormat(byteToHex(bytes));
    case DataTypeEnum.SingleFloat:
      return readFloat(bytes);
    default:
      return type in integers ? byteToInt(bytes, type as DataTypeEnum) : undefined;
  }
}

/** Parses JSON. The log and the error never contain the text, which may include a Wi-Fi password. */
export function parseJSON(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // Throw a new error, because that of the JavaScript engine would quote the text.
    const error = new SyntaxError(`Not JSON (${text.length} characters)`);
    systemLog.error('utils::helpers::devices::tools::parseJSON -> failed to parse JSON string: ', error);
    throw error;
  }
}

/**
 * Parses a JSON object. Throws for a list or a plain value, which would replace a whole group of the appliance's
 * record.
 */
export function parseJSONRecord(text: string): object {
  const value = parseJSON(text);
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    throw new SyntaxError('JSON without a record');
  }
  return value;
}

export function stringifyJSON(value: unknown): string {
  try {
    const text: string | undefined = JSON.stringify(value);
    if (text === undefined) throw new TypeError(`JSON has no ${typeof value}`);
    return text;
  } catch (error) {
    systemLog.error('utils::helpers::devices::tools::stringifyJSON -> failed to stringify JSON: ', error);
    throw error;
  }
}
