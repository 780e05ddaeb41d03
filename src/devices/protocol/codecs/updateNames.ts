const alerts = ['system_notification', 'session_notification', 'cooking_state_notification'];

/** Answers to commands: the worker that sent the command waits for them. */
export const BT_COMMAND_RESPONSES: readonly string[] = [
  'thermometer_command_response',
  'ftp_command_response',
  'system_command_response',
];

/** Alerts of appliances and events of cooks. */
export const BT_NOTIFICATION_NOTIFY_LIST: readonly string[] = alerts;

/** Written values that are orders: they say nothing about how the appliance is afterwards. */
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

/** Notified values that don't belong in the appliance's record. */
export const BT_NOTIFY_BLACKLIST_UPDATE: readonly string[] = [
  'weight',
  'probe_data',
  'session_data',
  'session_probe_list',
  ...alerts,
  ...BT_COMMAND_RESPONSES,
];

/** Kept in the appliance's record as the addresses of the probes. */
export const BT_PROBE_LIST: readonly string[] = ['registered_list', 'registered_scan_list', 'docked_list'];

/** Read by the probes and cooks that they name, too. */
export const BT_UPDATE_PROBE_LIST: readonly string[] = [
  'registered_list',
  'docked_list',
  'probe_data',
  'session_probe_list',
];
