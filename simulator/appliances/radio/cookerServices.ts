import type { Fields } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import {
  button,
  deviceInformation,
  jsonOf,
  nameOf,
  networkTaker,
  ownerOf,
  type Parts,
  wifiModeOf,
} from './commonServices.ts';
import { fileCharacteristics } from './fileReceiver.ts';
import { type Characteristic, GattRefusal, notifying, refusals, type Services, textOf } from './gatt.ts';
import { kinds } from './values.ts';

/** Cookers and dehydrators keep all that is theirs in one service, as texts. */
export function serveCooker(parts: Parts<Cooker>): Services {
  const { appliance: cooker, station, signature, updatePercent, notify } = parts;
  const weight = () => String(cooker.scale.reading);
  cooker.scale.onReading = () => notify('F012', Buffer.from(weight()));

  const reading = (get: () => unknown) => notifying(textOf(get));
  const stateOf = (field: string) => reading(() => cooker.reportState()[field] ?? 0);
  const settingOf = (field: string) =>
    notifying(
      textOf(
        () => cooker.settings[field] ?? 0,
        (text) => {
          cooker.settings = { ...cooker.settings, [field]: Number(text) };
          cooker.changed();
        },
      ),
    );
  const commandOf = (name: string): Characteristic => ({
    write(value) {
      let code = 0;
      cooker.take(name, kinds.json.read(value) as Fields, (answer) => {
        code = answer.code;
      });
      if (code !== 0) throw new GattRefusal(refusals.rejected);
    },
  });
  const cook = jsonOf(() => cooker.cook);

  return {
    ...deviceInformation(cooker),
    '00FF': {
      F001: notifying(cook),
      F002: notifying(jsonOf(() => ({ operating_state: cooker.reportState().operating_state }))),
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
      F042: textOf(
        () => Number(cooker.scale.isQuick),
        (text) => {
          cooker.scale.isQuick = text === '1';
        },
      ),
      F050: reading(() => station.cloudStatus),
      F051: settingOf('brightness'),
      F052: stateOf('gc_link'),
      F053: settingOf('sound_on'),
      FF80: ownerOf(cooker, 'user_name'),
      FF81: nameOf(cooker),
      FF82: reading(() => 0),
      FF83: ownerOf(cooker, 'user_id'),
      FF84: reading(updatePercent),
      FF85: textOf(() => cooker.make.generation),
      FFA0: notifying(jsonOf(() => station.info)),
      FFA1: jsonOf(() => station.scanned),
      FFA2: jsonOf(() => station.saved),
      FFA3: networkTaker(station),
      FFA4: wifiModeOf(station),
      FFB0: textOf(() => signature),
      ...fileCharacteristics(cooker),
      FFF0: button(() => cooker.reset()),
      FFF1: button(() => cooker.restart()),
    },
  };
}
