/**
 * How a value is written in bytes. Those below 256 are also what stands in the type byte of an attribute record,
 * so their numbers are the hub's.
 */
export const DataTypeEnum = {
  Boolean: 1,
  SignedChar: 2,
  UnsignedChar: 3,
  SignedInt16: 4,
  UnsignedInt16: 5,
  SignedInt32: 6,
  UnsignedInt32: 7,
  SignedInt64: 8,
  UnsignedInt64: 9,
  SingleFloat: 10,
  DoubleFloat: 11,
  String: 12,
  JSONString: 13,
  ByteArray: 14,
  MacAddress: 15,

  /** Only whole characteristics have these. */
  Hex: 256,
  Buffer: 257,
  Notification: 258,
  ProbeData: 259,
  SessionData: 260,
  ThermometerCommandRequest: 261,
  ThermometerCommandResponse: 262,
  SystemCommandRequest: 263,
  SystemCommandResponse: 264,
  FtpCommandRequest: 265,
  FtpCommandResponse: 266,
} as const;
export type DataTypeEnum = (typeof DataTypeEnum)[keyof typeof DataTypeEnum];
