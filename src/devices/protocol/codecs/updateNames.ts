const alerts = ['system_notification', 'session_notification', 'cooking_state_notification'];

/** Responses to commands. The worker that sent the command waits for them. */
export const BT_COMMAND_RESPONSES: readonly string[] = [
  'thermometer_command_response',
  'ftp_command_response',
  'system_command_response',
];

/** Alerts of appliances and events of cooks. */
export const BT_NOTIFICATION_NOTIFY_LIST: readonly string[] = alerts;

/** Names of written values that are commands. They aren't stored, because they don't describe the appliance's state. */
export const BT_UPDATE_BLACKLIST: readonly string[] = [
  'set_operation',
  'set_wifi_network',
  'tare_scale',
  'quick_scale_update',
  'file_transfer_start',
  'file_transfer_data',
  'factory_reset',
  'reboot_device',
  'set_command',
  ...BT_COMMAND_RESPONSES,
];

/** Reported values that aren't stored in the appliance's record. */
export const BT_NOTIFY_BLACKLIST_UPDATE: readonly string[] = [
  'weight',
  'probe_data',
  'session_data',
  'session_probe_list',
  ...alerts,
  ...BT_COMMAND_RESPONSES,
];

/** Names of the lists of probes. The appliance's record stores only the addresses of their entries. */
export const BT_PROBE_LIST: readonly string[] = ['registered_list', 'registered_scan_list', 'docked_list'];

/** Names of the lists and reports whose entries also update the records of probes and cooks. */
export const BT_UPDATE_PROBE_LIST: readonly string[] = [
  'registered_list',
  'docked_list',
  'probe_data',
  'session_probe_list',
];
