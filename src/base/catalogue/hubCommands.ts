/** Command ids of the hub, one byte each. Its three command services number their commands separately. */
export const ThermometerCommandAPIEnum = {
  GetVersion: 1,
  RegisterProbe: 2,
  DeregisterProbe: 3,
  UpdateProbe: 4,
  StartSession: 5,
  GetProbeAttributes: 6,
  GetSessionAttributes: 7,
  UpdateSession: 8,
  CancelSession: 9,
  EndSession: 10,
  GetCookingStateNotificationIds: 11,
  GetCookingStateNotification: 12,
  SetCookingStateNotification: 13,
  StartCookingStateNotification: 14,
  UpdateCookingStateNotification: 15,
  DeleteCookingStateNotification: 16,
  GetSessionNotificationIds: 17,
  GetSessionNotification: 18,
  SetSessionNotification: 19,
  UpdateSessionNotification: 20,
  DeleteSessionNotification: 21,
  GetSessionNotificationStatus: 22,
} as const;

/**
 * These ids start again at 1, so an id has a meaning only together with the characteristic it is
 * written to. The byte 5 is SetLocalTimeZone here, but StartSession among the thermometer
 * commands. The key FactoryVersion is used by the entry 'factory-reset' in TV12CommandRequest, so
 * look for that name when you trace a reset.
 */
export const SystemCommandAPIEnum = {
  GetVersion: 1,
  /** Resets the hub to its factory settings. */
  FactoryVersion: 2,
  AppReboot: 3,
  SetEpochTime: 4,
  SetLocalTimeZone: 5,
  SetLanguage: 6,
  GetEpochTime: 7,
  GetLocalTimeZone: 8,
  GetLanguage: 9,
} as const;

/**
 * The file commands also count from 1, so their ids 1 to 3 overlap with those of the other two
 * services. In TV12CommandRequest their names are written with underscores, such as
 * file_write_start, while the names in the other two groups use hyphens. A lookup has to use the
 * exact spelling of its group.
 */
export const FTPCommandAPIEnum = { FileWriteStart: 1, FileWriteTransfer: 2, FileWriteEnd: 3 } as const;

/** Error codes in a hub's response. Codes from 0 on mean success. */
export const CommandAPIResponse = {
  FAIL: -1,
  ERR_INVALID_COMMAND: -2,
  ERR_HEAP_ALLOC: -3,
  ERR_PARTITION: -4,
  ERR_DIGEST: -5,
  ERR_SIZE: -6,
  ERR_WRITE: -7,
} as const;

/**
 * The shape that each entry of TV12CommandRequest is checked against. The table uses `satisfies`
 * instead of a type annotation, so an entry without a numeric id fails to compile, while the exact
 * characteristic and command names stay in the table's type. With an annotation of Record<string,
 * ...>, a misspelled command name would be accepted as a key.
 */
export interface CommandEntry {
  /**
   * The type allows any number, so the compiler doesn't notice an id that is too large or used
   * twice. hubTables.test.ts checks that the ids of a characteristic differ and lie between 0 and
   * 255. For example, 'end-session' leads to EndSession and so to 10, which fits.
   */
  command_id: number;
}

/** The hub's commands, keyed by the characteristic that accepts them. */
export const TV12CommandRequest = {
  thermometer_command_request: {
    'get-version': { command_id: ThermometerCommandAPIEnum.GetVersion },
    'register-probe': { command_id: ThermometerCommandAPIEnum.RegisterProbe },
    'deregister-probe': { command_id: ThermometerCommandAPIEnum.DeregisterProbe },
    'update-probe': { command_id: ThermometerCommandAPIEnum.UpdateProbe },
    'start-session': { command_id: ThermometerCommandAPIEnum.StartSession },
    'get-probe-attributes': { command_id: ThermometerCommandAPIEnum.GetProbeAttributes },
    'get-session-attributes': { command_id: ThermometerCommandAPIEnum.GetSessionAttributes },
    'update-session': { command_id: ThermometerCommandAPIEnum.UpdateSession },
    'cancel-session': { command_id: ThermometerCommandAPIEnum.CancelSession },
    'end-session': { command_id: ThermometerCommandAPIEnum.EndSession },
    'get-notification-ids/cooking-state': {
      command_id: ThermometerCommandAPIEnum.GetCookingStateNotificationIds,
    },
    'get-notification/cooking-state': { command_id: ThermometerCommandAPIEnum.GetCookingStateNotification },
    'set-notification/cooking-state': { command_id: ThermometerCommandAPIEnum.SetCookingStateNotification },
    'start-notification/cooking-state': {
      command_id: ThermometerCommandAPIEnum.StartCookingStateNotification,
    },
    'update-notification/cooking-state': {
      command_id: ThermometerCommandAPIEnum.UpdateCookingStateNotification,
    },
    'delete-notification/cooking-state': {
      command_id: ThermometerCommandAPIEnum.DeleteCookingStateNotification,
    },
    'get-notification-ids/session': { command_id: ThermometerCommandAPIEnum.GetSessionNotificationIds },
    'get-notification/session': { command_id: ThermometerCommandAPIEnum.GetSessionNotification },
    'set-notification/session': { command_id: ThermometerCommandAPIEnum.SetSessionNotification },
    'update-notification/session': { command_id: ThermometerCommandAPIEnum.UpdateSessionNotification },
    'delete-notification/session': { command_id: ThermometerCommandAPIEnum.DeleteSessionNotification },
    'get-session-notification-status': {
      command_id: ThermometerCommandAPIEnum.GetSessionNotificationStatus,
    },
  },
  system_command_request: {
    'get-version': { command_id: SystemCommandAPIEnum.GetVersion },
    'factory-reset': { command_id: SystemCommandAPIEnum.FactoryVersion },
    'app-reboot': { command_id: SystemCommandAPIEnum.AppReboot },
    'set-epoch-time': { command_id: SystemCommandAPIEnum.SetEpochTime },
    'set-timezone': { command_id: SystemCommandAPIEnum.SetLocalTimeZone },
    'set-language': { command_id: SystemCommandAPIEnum.SetLanguage },
    'get-epoch-time': { command_id: SystemCommandAPIEnum.GetEpochTime },
    'get-timezone': { command_id: SystemCommandAPIEnum.GetLocalTimeZone },
    'get-language': { command_id: SystemCommandAPIEnum.GetLanguage },
  },
  ftp_command_request: {
    file_write_start: { command_id: FTPCommandAPIEnum.FileWriteStart },
    file_write_transfer: { command_id: FTPCommandAPIEnum.FileWriteTransfer },
    file_write_end: { command_id: FTPCommandAPIEnum.FileWriteEnd },
  },
} as const satisfies Record<string, Record<string, CommandEntry>>;

/** For each command service, the characteristics for requests and responses. */
export const commandServiceMap = {
  thermometer: {
    commandRequest: 'thermometer_command_request',
    commandResponse: 'thermometer_command_response',
  },
  ftp: { commandRequest: 'ftp_command_request', commandResponse: 'ftp_command_response' },
  system: { commandRequest: 'system_command_request', commandResponse: 'system_command_response' },
} as const;
/**
 * The union 'thermometer' | 'ftp' | 'system', taken from the map's keys, so a service added to the
 * map extends it automatically. The names in the map link the tables: 'system' gives
 * 'system_command_request', which is a key of both TV12CommandRequest and hubCharacteristics. In
 * the first, 'set-epoch-time' then gives the id 4; in the second, the same key gives the
 * characteristic to write to. Rename a characteristic in all of these places together.
 */
export type CommandService = keyof typeof commandServiceMap;
