/*
 * Builds the frames of commands to the hub and decodes the frames of its responses. For a command,
 * a payload is made from the fields, by a different function for each service, and buildFrame puts
 * the command ID, the request ID and the payload length in front. For a response, readResponse
 * splits off the header, and the decoder of the service decides from the command ID whether the
 * data is decoded as well. The request ID is carried in both directions, so a response can be
 * matched with its command.
 */
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import {
  alertRuleFieldRenames,
  probeFieldRenames,
  sessionFieldRenames,
} from '@/base/catalogue/hubAttributes';
import {
  type CommandEntry,
  FTPCommandAPIEnum,
  SystemCommandAPIEnum,
  ThermometerCommandAPIEnum,
} from '@/base/catalogue/hubCommands';
import { systemLog } from '@/base/log';
import type { Fields } from '../types';
import { type AttributeTable, processBLEData, type Renames, writeAttributeRecords } from './attributeRecords';
import {
  type Bytes,
  byteFromInt,
  bytesToText,
  byteToInt,
  hexToBytes,
  textToBytes,
  writeBigInt64LE,
} from './scalars';

interface Command {
  commandType: CommandEntry;
  values?: readonly Fields[];
  requestId: number;
}

/**
 * The payload length is written as a signed integer of 16 bits, whose highest value is 32767.
 */
const LONGEST_PAYLOAD = 2 ** 15 - 1;

function buildFrame({ commandType, requestId }: Command, payload: Bytes): number[] {
  // Checked before the frame is built, because a longer payload would not fit into its length
  // field.
  if (payload.length > LONGEST_PAYLOAD) throw new RangeError(`A command can't carry ${payload.length} bytes`);
  // Seven bytes come before the payload: one for the command, four for the request and two for the
  // length. A payload of three bytes gives a frame of ten.
  return [
    commandType.command_id,
    ...(byteFromInt(requestId, DataTypeEnum.SignedInt32) ?? []),
    ...(byteFromInt(payload.length, DataTypeEnum.SignedInt16) ?? []),
    ...payload,
  ];
}

interface ThermometerCommand extends Command {
  nameToAttribute: AttributeTable;
  /** The hub's names for fields, keyed by the app's names. */
  option?: { patchKey?: Renames };
}

export function processAttributeToHex({ nameToAttribute, option, ...command }: ThermometerCommand): number[] {
  // The values stay in the command as well, but buildFrame ignores them and takes the payload from
  // its second argument.
  const { values = [] } = command;
  return buildFrame(command, writeAttributeRecords({ values, nameToAttribute, patchKey: option?.patchKey }));
}

/**
 * Commands other than these two are sent with an empty payload, even if fields were passed. A
 * missing or empty language also gives an empty payload.
 */
function getSystemPayload(commandId: number, { epochTime, language }: Fields): Bytes {
  if (commandId === SystemCommandAPIEnum.SetEpochTime) return writeBigInt64LE(Number(epochTime), true);
  if (commandId === SystemCommandAPIEnum.SetLanguage && language) return textToBytes(String(language));
  return [];
}

export function processSystemToHex(command: Command): number[] {
  // A system command has a single set of fields, so later entries of the list are ignored. Without
  // a list, an empty object keeps the destructuring from failing.
  return buildFrame(command, getSystemPayload(command.commandType.command_id, command.values?.[0] ?? {}));
}

/** Number of characters before the digits of each block. They aren't sent. */
const BLOCK_PREFIX_LENGTH = 2;

function getFilePayload(commandId: number, { fileInfoBuffer, dataBlock }: Fields): Bytes {
  // The file information already consists of bytes and is sent unchanged.
  if (commandId === FTPCommandAPIEnum.FileWriteStart) return (fileInfoBuffer as Bytes | undefined) ?? [];
  if (commandId !== FTPCommandAPIEnum.FileWriteTransfer || !dataBlock) return [];
  // For '0x0102ff' the digits '0102ff' are left, which make the bytes 1, 2 and 255.
  return hexToBytes(String(dataBlock).slice(BLOCK_PREFIX_LENGTH));
}

export function processFileTransferToHex(command: Command): number[] {
  return buildFrame(command, getFilePayload(command.commandType.command_id, command.values?.[0] ?? {}));
}

/** A decoded response to a command. Empty if no bytes were received. */
export interface CommandResponse {
  commandId?: number;
  requestId?: number;
  /** Result of the command. Below 0 if the command failed. */
  responseCode?: number;
  data?: unknown;
}

/** Bytes of a response's header: command ID (1), request ID (4), response code (1) and length of the data (2). */
const RESPONSE_HEADER_LENGTH = 8;

/**
 * Expects a complete header. The length is read as unsigned here, unlike in commands, and the code
 * as signed, so that 0xff becomes -1. Bytes after the announced length are cut off; if fewer
 * arrived, the data is simply shorter.
 */
function readResponse(bytes: Bytes) {
  const length = byteToInt(bytes.slice(6), DataTypeEnum.UnsignedInt16);
  return {
    header: {
      commandId: byteToInt(bytes.slice(0, 1)),
      requestId: byteToInt(bytes.slice(1), DataTypeEnum.UnsignedInt32),
      responseCode: byteToInt(bytes.slice(5), DataTypeEnum.SignedChar),
    },
    length,
    data: bytes.slice(RESPONSE_HEADER_LENGTH, RESPONSE_HEADER_LENGTH + length),
  };
}

/**
 * The delimiter is the field that begins a new record. It has to be the name after renaming, as
 * with 'address' for probes.
 */
type RecordRule = readonly [delimiter: string, patchKey?: Renames];

const probes: RecordRule = ['address', probeFieldRenames];
const notificationIds: RecordRule = ['notification_id'];
const alertRules: RecordRule = ['notification_id', alertRuleFieldRenames];

/**
 * Rules for splitting the data of a response into records, keyed by the command's ID. Other responses contain no
 * records.
 */
const responseRecords: Readonly<Record<number, RecordRule | undefined>> = {
  [ThermometerCommandAPIEnum.GetProbeAttributes]: probes,
  [ThermometerCommandAPIEnum.RegisterProbe]: probes,
  [ThermometerCommandAPIEnum.DeregisterProbe]: probes,
  [ThermometerCommandAPIEnum.GetSessionAttributes]: ['session_id', sessionFieldRenames],
  [ThermometerCommandAPIEnum.StartSession]: ['session_id'],
  [ThermometerCommandAPIEnum.CancelSession]: ['session_id'],
  [ThermometerCommandAPIEnum.GetCookingStateNotificationIds]: notificationIds,
  [ThermometerCommandAPIEnum.GetSessionNotificationIds]: notificationIds,
  [ThermometerCommandAPIEnum.GetCookingStateNotification]: alertRules,
  [ThermometerCommandAPIEnum.GetSessionNotification]: alertRules,
  [ThermometerCommandAPIEnum.GetSessionNotificationStatus]: alertRules,
};

export function processThermometerServiceResponse(bytes?: Bytes): CommandResponse {
  if (!bytes?.length) return {};
  const { header, length, data } = readResponse(bytes);
  const rule = responseRecords[header.commandId];
  // An error or an empty response leaves out the data field altogether, so callers can tell it
  // from a list of records. Codes above 0 don't count as errors.
  if (!rule || header.responseCode < 0 || length === 0) return header;
  const [delimiter, patchKey] = rule;
  return { ...header, data: processBLEData({ bytes: data, delimiter, option: { patchKey } }) };
}

export function processSystemServiceResponse(bytes?: Bytes): CommandResponse {
  if (!bytes?.length) return {};
  const { header, data } = readResponse(bytes);
  // Of the system commands, GetLanguage alone has its data decoded; its data is the bare text
  // without an attribute header.
  if (header.commandId !== SystemCommandAPIEnum.GetLanguage) return header;
  return { ...header, data: { language: bytesToText(data) } };
}

export function processFtpServiceResponse(bytes?: Bytes): CommandResponse {
  if (!bytes?.length) return {};
  // The data of file responses isn't returned. Its length is just logged, except for the end of a
  // transfer.
  const { header, length } = readResponse(bytes);
  if (header.commandId !== FTPCommandAPIEnum.FileWriteEnd)
    systemLog.debug('File transfer, data length:', length);
  return header;
}

type ResponseDecoder = (bytes?: Bytes) => CommandResponse;

/**
 * Fills the table for types that aren't responses, so that a lookup with one of them still finds a
 * function. The entries for real responses must come after these defaults, or they would be
 * overwritten.
 */
export const defaultResponseData: ResponseDecoder = () => ({
  commandId: undefined,
  requestId: undefined,
  responseCode: undefined,
});

/**
 * Decoders of responses, keyed by the data type of the characteristic. Only the last three types are responses to
 * commands.
 */
export const processServiceResponse: Readonly<Record<number, ResponseDecoder>> = {
  ...Object.fromEntries(Object.values(DataTypeEnum).map((type) => [type, defaultResponseData])),
  [DataTypeEnum.ThermometerCommandResponse]: processThermometerServiceResponse,
  [DataTypeEnum.SystemCommandResponse]: processSystemServiceResponse,
  [DataTypeEnum.FtpCommandResponse]: processFtpServiceResponse,
};
