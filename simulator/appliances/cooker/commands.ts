/*
 * Maps the names of the cooker's commands to functions that check the data and then read or change
 * the cooker. A refused command throws a `CommandFailure`. Commands that change something request
 * a report afterwards, either through `anything` or by themselves, while `get_object` returns the
 * groups it was asked for.
 */
import { FAVORITES_LIMIT } from '../../../src/base/catalogue/cookerCodes.ts';
import {
  answerCodes,
  type Command,
  CommandFailure,
  checkFields,
  command,
  type Fields,
} from '../appliance.ts';
import type { Cooker } from './cooker.ts';
import { operationCodes } from './programs.ts';

const groups = ['device_info', 'settings', 'state', 'status', 'favorites'];

const settingsShape = {
  device_name: 'text?',
  brightness: 'number?',
  temp_unit: 'number?',
  weight_unit: 'number?',
  sound_on: 'flag?',
  gc_link: 'flag?',
  ota_server_url: 'text?',
  user_id: 'text?',
  user_name: 'text?',
  client_id: 'text?',
  notification: 'text?',
} as const;

/** Creates a command whose data isn't checked here, but by the function that runs it. */
const anything = (run: (cooker: Cooker, data: Fields) => void): Command<Cooker> => ({
  // The report is requested only after `run` has succeeded, so a command that throws doesn't
  // request one here.
  run(cooker, data) {
    run(cooker, data);
    cooker.requestReport();
    return undefined;
  },
});

const operate: Record<number, (cooker: Cooker) => void> = {
  [operationCodes.start]: (cooker) => cooker.resume(),
  [operationCodes.stop]: (cooker) => cooker.stop(),
  [operationCodes.cancel]: (cooker) => {
    // Without this check, cancelling with no cook would be answered as a success.
    if (cooker.state === 'standby') throw new CommandFailure('There is nothing to end');
    cooker.cancel();
  },
};

/** The cooker's commands by name. The command's id has already been removed from their data. */
export const cookerCommands: Record<string, Command<Cooker>> = {
  cook: anything((cooker, cook) => cooker.takeCook(cook)),
  set_cooking_params: anything((cooker, changes) => cooker.changeCook(changes)),
  set_operation: command({ action: 'number' } as const, (cooker: Cooker, { action }) => {
    const known = operate[action];
    if (!known) throw new CommandFailure('There is no such operation', answerCodes.invalidFormat);
    known(cooker);
  }),
  get_object: command({ object: 'list' } as const, (cooker: Cooker, { object }) => {
    // One unknown name refuses the whole request, rather than returning the groups that are known.
    const unknown = object.find((name) => !groups.includes(name as string));
    if (unknown) throw new CommandFailure(`There is no group "${unknown}"`, answerCodes.invalidFormat);
    const all = cooker.reportGroups();
    return Object.fromEntries(
      groups.filter((name) => object.includes(name)).map((name) => [name, all[name]]),
    );
  }),
  set_setting: anything((cooker, data) => {
    // A cooking method marks the data as a cook, not as settings. It must be handled before the
    // check below, whose shape has no such field.
    if (data.cooking_method !== undefined) return cooker.replaceCook(data);
    const { gc_link, device_name, ...settings } = checkFields(data, settingsShape, 'settings');
    // The comparison with undefined matters, because 0 is a valid value that ends the link.
    if (gc_link !== undefined) cooker.isLinked = Boolean(gc_link);
    if (typeof device_name === 'string') cooker.name = device_name;
    // Settings that the command leaves out keep their values.
    cooker.settings = { ...cooker.settings, ...settings };
  }),
  set_favorite: command({ favorites: 'list' } as const, (cooker: Cooker, { favorites }) => {
    const added = favorites as Fields[];
    const isReplaced = ({ id }: Fields) => added.some((favorite) => favorite.id === id);
    // Favorites with the same id are removed before the new ones are added, so a full list still
    // accepts a replacement. The limit is checked before the assignment, so a refused command
    // leaves the list unchanged.
    const all = [...cooker.favorites.filter((favorite) => !isReplaced(favorite)), ...added];
    if (all.length > FAVORITES_LIMIT) throw new CommandFailure('There is no room for another favorite');
    cooker.favorites = all;
    cooker.requestReport();
  }),
  remove_favorite: command({ id: 'list' } as const, (cooker: Cooker, { id: ids }) => {
    // Ids that no favorite has are ignored, and the command still succeeds.
    cooker.favorites = cooker.favorites.filter(({ id }) => !ids.includes(id));
    cooker.requestReport();
  }),
  ota_update: anything((cooker, { version }) => cooker.updateFirmware(String(version))),
  factory_reset: anything((cooker) => cooker.reset()),
};
