import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { ATTRIBUTE_DATA, type AttributeData, type AttributeEntry } from '@/base/catalogue/hubAttributes';
import type { Fields } from '../types';
import {
  type Bytes,
  byteFromInt,
  byteToInt,
  hexToBytes,
  macAddressToBytes,
  parseBytesData,
  stringifyJSON,
  textToBytes,
  writeBytesData,
} from './scalars';

export type Renames = Readonly<Record<string, string | undefined>>;
export type AttributeTable = Readonly<Record<string, AttributeEntry | undefined>>;

/** Bytes of an attribute's header: ID (2), data type (1) and length of the value (1). */
const HEADER_LENGTH = 4;
const LONGEST_VALUE = 255;

const attributes: Readonly<Record<number, AttributeData | undefined>> = ATTRIBUTE_DATA;

interface AttributeValue {
  data: unknown;
  /** Number of bytes that the value takes in the record. */
  size: number;
  type: DataTypeEnum;
}

export function writeAttributeData({ data, size, type }: AttributeValue): number[] {
  if (type === DataTypeEnum.String || type === DataTypeEnum.JSONString) return textToBytes(String(data));
  if (type === DataTypeEnum.MacAddress) return macAddressToBytes(String(data));
  if (type === DataTypeEnum.ByteArray) {
    const bytes = hexToBytes(String(data));
    return [...bytes, ...Array<number>(size - bytes.length).fill(0)];
  }
  const bytes = writeBytesData({ data, type });
  if (!bytes) throw new TypeError(`Values of the type ${type} can't be written`);
  return bytes;
}

/**
 * Shortens a text to the maximum length in a record, without cutting a character in half. Returns undefined if the text
 * would be useless when shortened.
 */
function shorten(text: number[], { name, whenTooLong }: AttributeData): number[] | undefined {
  if (text.length <= LONGEST_VALUE) return text;
  if (whenTooLong === 'leaveOut') return undefined;
  if (!whenTooLong) throw new RangeError(`${name} takes ${text.length} bytes, more than ${LONGEST_VALUE}`);
  const isStart = (byte: number) => (byte & 0xc0) !== 0x80;
  return text.slice(
    0,
    text.findLastIndex((byte, index) => index <= LONGEST_VALUE && isStart(byte)),
  );
}

const lengthInText = new Set<DataTypeEnum>([
  DataTypeEnum.String,
  DataTypeEnum.JSONString,
  DataTypeEnum.ByteArray,
]);

function writeRecord(field: string, value: unknown, entry: AttributeEntry | undefined): number[] {
  const attribute = entry && attributes[entry.attribute_id];
  if (!attribute) throw new TypeError(`The hub has no attribute for ${field}`);
  const { type } = attribute;
  const data = type === DataTypeEnum.JSONString ? stringifyJSON(value) : value;
  const size = lengthInText.has(type) ? textToBytes(String(data)).length : entry.size;
  const bytes = shorten(writeAttributeData({ data, size, type }), attribute);
  if (!bytes) return [];
  const id = byteFromInt(entry.attribute_id, DataTypeEnum.UnsignedInt16) ?? [];
  return [...id, type, bytes.length, ...bytes];
}

const isAbsent = (value: unknown) => value === undefined || value === null || Number.isNaN(value);

interface Written {
  values: readonly Fields[];
  nameToAttribute: AttributeTable;
  patchKey?: Renames;
}

export function writeAttributeRecords({ values, nameToAttribute, patchKey = {} }: Written): number[] {
  return values
    .flatMap((fields) => Object.entries(fields))
    .filter(([, value]) => !isAbsent(value))
    .flatMap(([field, value]) => writeRecord(field, value, nameToAttribute[patchKey[field] ?? field]));
}

interface ReadAttribute {
  attribute: AttributeData | undefined;
  value: unknown;
  end: number;
}

/**
 * Reads one attribute. The last one may be incomplete, because notifications are cut off where the packet ends. A
 * shortened description is still useful. A shortened ID or number could be mistaken for another one, so this throws,
 * and the whole notification is ignored.
 */
function readAttribute(bytes: Bytes, start: number): ReadAttribute {
  const header = bytes.slice(start, start + HEADER_LENGTH);
  if (header.length < HEADER_LENGTH) throw new RangeError('An attribute ends in its header');
  const [, , type = 0, length = 0] = header;
  const attribute = attributes[byteToInt(header, DataTypeEnum.UnsignedInt16)];
  const end = start + HEADER_LENGTH + length;
  if (!attribute) return { attribute, value: undefined, end };
  const value = bytes.slice(start + HEADER_LENGTH, end);
  if (value.length === length || attribute.whenTooLong === 'cut') {
    return { attribute, value: parseBytesData({ bytes: value, type }), end };
  }
  if (!attribute.whenTooLong)
    throw new RangeError(`${attribute.name} has ${value.length} of ${length} bytes`);
  return { attribute, value: undefined, end };
}

interface RecordList {
  bytes: Bytes;
  /** Name of a field that every record has. Records without it are dropped. */
  delimiter: string;
  option?: { patchKey?: Renames };
}

/** Splits a sequence of attributes into records. A new record begins where an attribute is repeated. */
export function processBLEData({ bytes, delimiter, option }: RecordList): Fields[] {
  const records: Fields[] = [];
  let current: Fields = {};
  for (let position = 0; position < bytes.length; ) {
    const { attribute, value, end } = readAttribute(bytes, position);
    position = end;
    if (!attribute || value === undefined) continue;
    const name = option?.patchKey?.[attribute.name] ?? attribute.name;
    if (current[name]) {
      records.push(current);
      current = {};
    }
    current[name] = value;
  }
  records.push(current);
  return records.filter((record) => record[delimiter]);
}
