import { eventNames } from './eventNames';

const renamed = {
  'user.account.sign_up_success': 'sign_up',
  'user.account.log_in_success': 'login',
  'device.bluetooth.connect_success': 'bluetooth_connected',
  'device.wifi.connect_success': 'wifi_connected',
  'device.ota.update_started': 'ota_update',
  'device.ota.update_success': 'ota_update_success',
  'device.ota.update_failed': 'ota_update_failed',
  'device.scale.used': 'scale_connected',
  'times_temps.result.opened': 'calculator_open_results',
  'times_temps.result.set_cook': 'calculator_used_appliance',
  'times_temps.result.saved': 'favorite_saved_to_app',
  'times_temps.favorite.updated': 'update_favorite',
  'times_temps.favorite.deleted': 'delete_favorite',
};

type Names = Readonly<Record<string, string | undefined>>;

/** Maps the app's event names to those in app analytics, which allows no dots. Some events keep an older name there. */
export const firebaseEventsNameMap: Names = {
  ...Object.fromEntries(eventNames.map((name) => [name, name.replaceAll('.', '_')])),
  ...renamed,
};

/**
 * Parameters of certain events in app analytics, with their names there. These events send only the listed parameters,
 * all others send every parameter.
 */
export const firebaseEventsParamMap: Readonly<Record<string, Readonly<Record<string, string>> | undefined>> =
  {
    ota_update: { screen_name: 'screen_location' },
    ota_update_success: { screen_name: 'screen_location' },
    ota_update_failed: { screen_name: 'screen_location' },
    scale_connected: { context: 'type' },
  };
