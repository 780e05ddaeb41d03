import type { Fields } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import {
  button,
  deviceInformationService,
  jsonCharacteristic,
  nameCharacteristic,
  networkCharacteristic,
  ownerCharacteristic,
  type ServiceOptions,
  wifiModeCharacteristic,
} from './commonServices.ts';
import { fileCharacteristics } from './fileReceiver.ts';
import {
  type Characteristic,
  GattError,
  type GattServices,
  gattErrorCodes,
  textCharacteristic,
  withNotifications,
} from './gatt.ts';
import { valueKinds } from './values.ts';

/**
 * Creates the Bluetooth services of a cooker or dehydrator. One service contains everything that only these appliances
 * have, with texts as values.
 */
export function createCookerServices(parts: ServiceOptions<Cooker>): GattServices {
  const { appliance: cooker, station, signature, updatePercent, notify } = parts;
  const weight = () => String(cooker.scale.reading);
  cooker.scale.onReading = () => notify('F012', Buffer.from(weight()));

  const reading = (get: () => unknown) => withNotifications(textCharacteristic(get));
  const stateOf = (field: string) => reading(() => cooker.reportState()[field] ?? 0);
  const settingOf = (field: string) =>
    withNotifications(
      textCharacteristic(
        () => cooker.settings[field] ?? 0,
        (text) => {
          cooker.settings = { ...cooker.settings, [field]: Number(text) };
          cooker.requestReport();
        },
      ),
    );
  const commandOf = (name: string): Characteristic => ({
    write(value) {
      let code = 0;
      cooker.take(name, valueKinds.json.read(value) as Fields, (answer) => {
        code = answer.code;
      });
      if (code !== 0) throw new GattError(gattErrorCodes.rejected);
    },
  });
  const cook = jsonCharacteristic(() => cooker.cook);

  return {
    ...deviceInformationService(cooker),
    '00FF': {
      F001: withNotifications(cook),
      F002: withNotifications(
        jsonCharacteristic(() => ({ operating_state: cooker.reportState().operating_state })),
      ),
      F003: stateOf('session_id'),
      F004: reading(() => cooker.error),
      F005: reading(() => cooker.warning),
      F010: stateOf('state_elapsed_time'),
      F011: reading(() => (cooker.state === 'keepWarm' ? cooker.reportState().state_elapsed_time : 0)),
      F012: reading(weight),
      F013: reading(updatePercent),
      F014: reading(() => (cooker.reportGroups().status as Fields).lid_status),
      F020: stateOf('cooking_time'),
      F021: stateOf('delay_time'),
      F022: stateOf('temp_level'),
      F023: stateOf('pres_level'),
      F024: stateOf('pres_release'),
      F025: stateOf('keep_warm'),
      F030: commandOf('set_operation'),
      F031: { ...cook, ...commandOf('set_cooking_params') },
      F032: { ...cook, ...commandOf('cook') },
      F040: settingOf('weight_unit'),
      F041: button(() => cooker.scale.tare()),
      F042: textCharacteristic(
        () => Number(cooker.scale.isLive),
        (text) => {
          cooker.scale.isLive = text === '1';
        },
      ),
      F050: reading(() => station.cloudStatus),
      F051: settingOf('brightness'),
      F052: stateOf('gc_link'),
      F053: settingOf('sound_on'),
      FF80: ownerCharacteristic(cooker, 'user_name'),
      FF81: nameCharacteristic(cooker),
      FF82: reading(() => 0),
      FF83: ownerCharacteristic(cooker, 'user_id'),
      FF84: reading(updatePercent),
      FF85: textCharacteristic(() => cooker.hardware.generation),
      FFA0: withNotifications(jsonCharacteristic(() => station.info)),
      FFA1: jsonCharacteristic(() => station.scanned),
      FFA2: jsonCharacteristic(() => station.saved),
      FFA3: networkCharacteristic(station),
      FFA4: wifiModeCharacteristic(station),
      FFB0: textCharacteristic(() => signature),
      ...fileCharacteristics(cooker),
      FFF0: button(() => cooker.reset()),
      FFF1: button(() => cooker.restart()),
    },
  };
}
