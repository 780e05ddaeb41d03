/**
 * How a value is encoded in bytes. The numbers below 256 are the hub's own: attribute records use them as type byte.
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

  /**
   * Encodings of a whole characteristic. Attribute records never use them, so these numbers needn't fit into a byte.
   */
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
