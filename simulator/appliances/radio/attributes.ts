/*
 * Translates between records of named fields and the hub's binary attributes. An attribute is a
 * four-byte header (id in two bytes, low byte first, then the kind's code and the value's length)
 * followed by the value. The tables give the id, kind and name of each field, and `valueKinds`
 * does the conversion of the values. Encoding picks the table of one group, whereas decoding looks
 * ids up across all groups.
 */
import { answerCodes, CommandFailure, type Fields } from '../appliance.ts';
import { valueKinds } from './values.ts';

type Row = readonly [id: number, kind: keyof typeof valueKinds, field: string];

const common: Row[] = [
  [1, 'uint32', 'time_stamp'],
  [2, 'flag', 'is_active'],
  [3, 'flag', 'registered'],
  [4, 'text', 'name'],
];

/**
 * Ids, types and names of the attributes in the hub's firmware. Each record starts with the first attribute of its
 * group.
 */
const groups = {
  probe: [
    [16, 'address', 'address'],
    ...common,
    [17, 'uint8', 'type'],
    [19, 'float', 'internal_temp'],
    [20, 'float', 'ambient_temp'],
    [21, 'uint16', 'service_config'],
    [22, 'float', 'ic_temp'],
    [23, 'float', 'tip1_temp'],
    [24, 'float', 'tip2_temp'],
    [25, 'float', 'tip3_temp'],
    [26, 'float', 'tip4_temp'],
    [27, 'int8', 'rssi'],
    [28, 'uint8', 'dock_number'],
    [29, 'uint8', 'battery_level'],
    [30, 'flag', 'is_incompatible'],
    [31, 'uint8', 'number'],
    [32, 'text', 'serial_number'],
    [33, 'text', 'size'],
    [34, 'text', 'color'],
    [35, 'text', 'fw_version'],
    [36, 'text', 'hw_version'],
  ],
  session: [
    [64, 'text', 'session_id'],
    [16, 'address', 'probe_address'],
    ...common,
    [65, 'uint32', 'cooking_time'],
    [66, 'uint32', 'estimated_cooking_time'],
    [67, 'float', 'target_temp'],
    [68, 'text', 'guided_id'],
    [69, 'text', 'recipe_id'],
    [70, 'uint8', 'cooking_category'],
    [71, 'uint8', 'cooking_method'],
    [72, 'text', 'icon'],
    [73, 'text', 'image'],
    [75, 'text', 'notification_key'],
    [76, 'flag', 'auto_cancel'],
    [77, 'uint32', 'session_idle_timeout'],
    [78, 'float', 'internal_temp'],
    [79, 'float', 'ambient_temp'],
    [80, 'uint32', 'remaining_cooking_time'],
    [81, 'uint32', 'total_elapsed_time'],
    [82, 'uint8', 'operating_warning'],
    [83, 'text', 'cooking_state_notification_id'],
    [84, 'flag', 'cooking_state_is_running'],
    [85, 'uint32', 'remaining_time'],
  ],
  rule: [
    [128, 'text', 'notification_id'],
    [129, 'uint8', 'notification_category'],
    [130, 'text', 'description'],
    [131, 'uint8', 'step_index'],
    [132, 'uint32', 'reminder'],
    [133, 'uint32', 'trigger_start'],
    [134, 'uint32', 'timer'],
    [135, 'json', 'audio_clips'],
    [136, 'json', 'condition'],
    [137, 'uint32', 'estimated_time'],
    [138, 'uint32', 'trigger_cancel'],
    [139, 'flag', 'ignore_on_start'],
    [140, 'flag', 'condition_status'],
    [141, 'uint32', 'condition_met_count'],
    [84, 'flag', 'is_running'],
  ],
} satisfies Record<string, Row[]>;

export type AttributeGroup = keyof typeof groups;

/**
 * The header holds the length in a single byte, so a longer value could not be described.
 */
const MAX_VALUE_BYTES = 255;

/** Attributes that commands may contain, by id. Commands call a probe's address `probe_address`, whatever the group. */
const known = new Map<number, Row>(
  [...groups.probe, ...groups.rule, ...groups.session].map((row) => [row[0], row]),
);

const invalid = (message: string) => new CommandFailure(message, answerCodes.invalidFormat);

/**
 * Reads attributes one after another until the bytes are used up. Empty input gives an empty
 * record, and if a field occurs twice, the later value wins. Any malformed attribute rejects the
 * whole input with a `CommandFailure`.
 */
export function decodeAttributes(bytes: Buffer): Fields {
  const fields: Fields = {};
  for (let at = 0; at < bytes.length; ) {
    if (at + 4 > bytes.length) throw invalid('An attribute is incomplete');
    // Ids 16 and 84 occur in two groups. The session rows come last in `known` and replace the
    // earlier ones, so these ids decode as `probe_address` and `cooking_state_is_running`.
    const [, kindName, field] = known.get(bytes.readUInt16LE(at)) ?? [];
    if (!kindName || !field) throw invalid(`There is no attribute ${bytes.readUInt16LE(at)}`);
    const kind = valueKinds[kindName];
    const length = bytes[at + 3] ?? 0;
    // `subarray` stops at the end of the buffer without an error, so a truncated value shows up
    // only as a length mismatch in the next check.
    const value = bytes.subarray(at + 4, at + 4 + length);
    const fits = bytes[at + 2] === kind.code && value.length === length;
    // Kinds with a fixed width must match it exactly, before `read` gets the bytes. Kinds without
    // `width` accept any length.
    if (!fits || ('width' in kind && kind.width !== length)) throw invalid(`"${field}" has the wrong type`);
    fields[field] = kind.read(value);
    // An attribute with a four-byte value moves the position by 8, to the next header.
    at += 4 + length;
  }
  return fields;
}

/**
 * Encodes a record with the named fields, or with all fields of the group. Values that are too long for an attribute
 * are left out.
 */
export function encodeAttributes(group: AttributeGroup, fields: Fields, names?: readonly string[]): Buffer {
  // The rows are written in table order, whatever the order of `fields` or `names`, so the
  // attribute that starts a record stays first.
  const rows = groups[group] as Row[];
  const attributes = rows.flatMap(([id, kindName, field]) => {
    const value = fields[field];
    // Only missing and null values are skipped; 0, false and an empty text are still written.
    if (value === undefined || value === null || (names && !names.includes(field))) return [];
    const kind = valueKinds[kindName];
    const bytes = kind.write(value);
    if (bytes.length > MAX_VALUE_BYTES) return [];
    // The low byte of the id goes first, to match `readUInt16LE` in the decoder: id 128 becomes
    // 0x80, 0x00.
    return [Buffer.from([id & 0xff, id >> 8, kind.code, bytes.length]), bytes];
  });
  return Buffer.concat(attributes);
}
