/*
 * Translates between the raw bytes of a Bluetooth characteristic and the values that the app works
 * with, choosing the codec by data type. Reading goes through convertFromHex, which hands probe,
 * session and command data to the record and frame decoders and leaves plain values to
 * parseBytesData. Writing goes through convertToHex, which filters out missing values, then tries
 * the scalar encoders and finally the command builders. The helpers in between report a failure as
 * undefined, and convertToHex turns that into an error.
 */
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { commandFieldRenames, probeFieldRenames, sessionFieldRenames } from '@/base/catalogue/hubAttributes';
import type { CommandEntry } from '@/base/catalogue/hubCommands';
import type { Fields } from '../types';
import { type AttributeTable, processBLEData } from './attributeRecords';
import {
  processAttributeToHex,
  processFileTransferToHex,
  processServiceResponse,
  processSystemToHex,
} from './frames';
import {
  type Bytes,
  bytesToText,
  hexToBytes,
  parseBytesData,
  parseJSONRecord,
  stringifyJSON,
  textToBytes,
  writeBytesData,
} from './scalars';

/** Decodes the bytes of a characteristic. Throws if they don't match its type. */
export function convertFromHex(bytes: Bytes | undefined, type?: DataTypeEnum): unknown {
  switch (type) {
    // Without a type the bytes can't be interpreted, so the result is an empty list and not
    // undefined.
    case undefined:
      return [];
    case DataTypeEnum.ProbeData:
      return processBLEData({
        bytes: bytes ?? [],
        delimiter: 'address',
        option: { patchKey: probeFieldRenames },
      });
    case DataTypeEnum.SessionData:
      return processBLEData({
        bytes: bytes ?? [],
        delimiter: 'session_id',
        option: { patchKey: sessionFieldRenames },
      });
    case DataTypeEnum.Notification:
      return parseJSONRecord(bytesToText(bytes ?? []));
    case DataTypeEnum.ThermometerCommandResponse:
    case DataTypeEnum.SystemCommandResponse:
    case DataTypeEnum.FtpCommandResponse:
      // These decoders accept missing bytes and return an empty object for them.
      return processServiceResponse[type]?.(bytes);
    default: {
      // Return undefined for a value without bytes, unless it is a text. Only texts can be empty.
      const isReadable = bytes && (bytes.length > 0 || type === DataTypeEnum.String);
      return isReadable ? parseBytesData({ bytes, type }) : undefined;
    }
  }
}

interface WrittenValue {
  data: unknown;
  type?: DataTypeEnum;
  /** Needed only for commands to hubs, like the next two fields. */
  commandType?: CommandEntry;
  nameToAttribute?: AttributeTable;
  requestId?: number;
}

function buildCommand(
  type: DataTypeEnum,
  { data, commandType, nameToAttribute, requestId }: WrittenValue,
): number[] | undefined {
  // A request ID of 0 counts as missing too. The undefined returned here makes convertToHex throw,
  // so an incomplete command is never sent as an empty one.
  if (!commandType || !nameToAttribute || !requestId) return undefined;
  const command = { commandType, requestId, values: data as readonly Fields[] };
  if (type === DataTypeEnum.FtpCommandRequest) return processFileTransferToHex(command);
  if (type === DataTypeEnum.SystemCommandRequest) return processSystemToHex(command);
  if (type !== DataTypeEnum.ThermometerCommandRequest) return undefined;
  return processAttributeToHex({ ...command, nameToAttribute, option: { patchKey: commandFieldRenames } });
}

function writeValue(type: DataTypeEnum, value: WrittenValue): number[] | undefined {
  switch (type) {
    case DataTypeEnum.Hex:
      return hexToBytes(String(value.data));
    case DataTypeEnum.String:
      return textToBytes(String(value.data));
    case DataTypeEnum.Buffer:
      return [...(value.data as Bytes)];
    default:
      // Command types are reached only if writeBytesData returns undefined or null. An empty list
      // from it is a valid result and is kept.
      return writeBytesData({ data: value.data, type }) ?? buildCommand(type, value);
  }
}

/** Returns the bytes to write. The list is empty if there is no value. Throws if the value can't be encoded. */
export function convertToHex(value: WrittenValue): number[] {
  const { data, type } = value;
  // The values 0, false and '' pass this check and are encoded. A command without fields needs an
  // empty list as its data, because with undefined nothing would be written.
  if (data === undefined || data === null || Number.isNaN(data) || !type) return [];
  const bytes = writeValue(type, value);
  // An empty list is truthy, so an empty text, for example, doesn't end up here.
  if (!bytes) throw new TypeError(`Nothing to write for the type ${type}`);
  return bytes;
}

/**
 * Values of these updates are turned into JSON text before they are sent. Values of other updates
 * are passed on unchanged.
 */
const writtenAsJSON = new Set(['cook', 'set_cooking_params', 'set_operation', 'set_wifi_network']);

export const processBtSendData = (update: string, value: unknown): unknown =>
  writtenAsJSON.has(update) ? stringifyJSON(value) : value;
