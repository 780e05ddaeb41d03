import { smartCookerTypes } from '@/base/catalogue/appliances';
import { settings } from '@/base/catalogue/settings';
import type { PromiseError } from '@/base/errors';
import { ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { type ApplianceSettings, readSettings, type SettingName, type SwitchName } from './applianceSettings';
import { showSettingFailure } from './showSettingFailure';

/** By then every command has ended. What hasn't never will: somebody has signed out meanwhile. */
const END_MS = ORDER_LIMIT_MS + 5000;

/** While a person tries a switch, nothing is sent until it rests. */
const REST_MS = 500;
/** What is heard is sent first, and rests only before it is sent again. */
const AT_ONCE: readonly SettingName[] = ['volume'];

type Value = ApplianceSettings[SettingName];

interface Sent {
  value: Value;
  requestId: RequestId;
  /** The appliance has taken the change, and its report is a moment behind: this is what it still said. */
  answered?: { reported: Value };
}

interface Changes {
  /** Chosen by the user and not sent yet. */
  chosen: Partial<ApplianceSettings>;
  /** The last command of each setting. */
  sent: Partial<Record<SettingName, Sent>>;
}

const NOTHING: Changes = { chosen: {}, sent: {} };

/** What the appliance has, as far as the app can know: its report, and what it was told since. */
function getKnown(reported: ApplianceSettings, { sent }: Changes): ApplianceSettings {
  const told = Object.entries(sent).map(([name, { value }]) => [name, value]);
  return { ...reported, ...Object.fromEntries(told) };
}

/** What the controls show. */
export const getShown = (reported: ApplianceSettings, changes: Changes): ApplianceSettings => ({
  ...getKnown(reported, changes),
  ...changes.chosen,
});

function without<Fields extends object>(fields: Fields, name: keyof Fields): Fields {
  const { [name]: _, ...others } = fields;
  return others as Fields;
}

/**
 * What a person changes in an appliance's settings. All views of the appliance show it at once; the command follows, and
 * when the appliance refuses it, its own value is back. That holds for what was changed just before a view closed, too.
 */
class SettingChanges {
  readonly #deviceId: string;
  #changes = NOTHING;
  readonly #views = new Set<() => void>();
  readonly #timers = new Map<SettingName, ReturnType<typeof setTimeout>>();
  #stopWatching: (() => void) | undefined;

  constructor(deviceId: string) {
    this.#deviceId = deviceId;
  }

  readonly getSnapshot = () => this.#changes;

  readonly subscribe = (view: () => void) => {
    this.#views.add(view);
    return () => {
      this.#views.delete(view);
      if (this.#views.size === 0) this.#leave();
    };
  };

  /** Shows a value, and sends most when the user has left the setting alone for a moment. */
  readonly set = <Name extends SettingName>(name: Name, value: ApplianceSettings[Name]): void => {
    this.#update({ chosen: { ...this.#changes.chosen, [name]: value } });
    const isResting = this.#timers.has(name);
    clearTimeout(this.#timers.get(name));
    if (AT_ONCE.includes(name) && !isResting) this.#send(name);
    this.#timers.set(
      name,
      setTimeout(() => this.#send(name), REST_MS),
    );
  };

  /** Sets what follows from the value that shows now. */
  change<Name extends SettingName>(
    name: Name,
    next: (value: ApplianceSettings[Name]) => ApplianceSettings[Name],
  ): void {
    this.set(name, next(getShown(this.#readReported(), this.#changes)[name]));
  }

  readonly flip = (name: SwitchName): void => this.change(name, (isOn) => !isOn);

  #readReported = () => readSettings(deviceSelector(getStore().getState(), { deviceId: this.#deviceId }));

  #update(changes: Partial<Changes>): void {
    this.#changes = { ...this.#changes, ...changes };
    for (const view of this.#views) view();
  }

  #send(name: SettingName): void {
    this.#timers.delete(name);
    if (!(name in this.#changes.chosen)) return;
    const props = { deviceId: this.#deviceId };
    const store = getStore();
    const state = store.getState();
    const value = this.#changes.chosen[name];
    // The control keeps what the user chose, and the appliance hears of it once it is back.
    if (!isReachableSelector(state, props)) {
      this.#watch();
      return;
    }
    const known = getKnown(this.#readReported(), this.#changes)[name];
    const chosen = without(this.#changes.chosen, name);
    if (known === value) {
      this.#update({ chosen });
      return;
    }
    const modelNumber = modelNumberSelector(state, props);
    const requestId = getRequestId(createProtocol(modelNumber).protocolVersion);
    // A cooker's record shows its settings at once, and loses them again when they are refused.
    const isFollowed = !smartCookerTypes.includes(modelNumber);
    const sent = isFollowed ? { ...this.#changes.sent, [name]: { value, requestId } } : this.#changes.sent;
    if (isFollowed) {
      this.#watch();
      setTimeout(() => this.#forget(name, requestId), END_MS);
    }
    this.#update({ chosen, sent });
    const { updateHaptic, updateSystem } = deviceActionCreators;
    store.dispatch(
      name === 'haptic'
        ? updateHaptic({ ...props, data: { sound: value, vibration: value }, requestId })
        : updateSystem({
            ...props,
            payload: { [name]: value },
            requestId,
            command: settings[name].group,
          }),
    );
  }

  #watch(): void {
    this.#stopWatching ??= getStore().subscribeToEach(() => {
      this.#sendOwed();
      this.#followCommands();
    });
  }

  /** What was chosen while the appliance was out of reach. */
  #sendOwed(): void {
    const names = Object.keys(this.#changes.chosen) as SettingName[];
    const owed = names.filter((name) => !this.#timers.has(name));
    if (owed.length === 0 || !isReachableSelector(getStore().getState(), { deviceId: this.#deviceId }))
      return;
    for (const name of owed) this.#send(name);
    this.#rest();
  }

  /** Each command holds until the appliance has refused it or reports anew. */
  #followCommands(): void {
    const state = getStore().getState();
    const reported = this.#readReported();
    let { sent } = this.#changes;
    let failure: PromiseError | undefined;
    for (const [key, command] of Object.entries(sent)) {
      const name = key as SettingName;
      const { value, requestId, answered } = command;
      const outcome = deviceCommandResponseSelector(state, { requestId, deviceId: this.#deviceId });
      if (answered) {
        if (answered.reported !== reported[name]) sent = without(sent, name);
      } else if (outcome?.error) {
        // An answer may get lost, while the report says that the change was made.
        if (reported[name] !== value) failure ??= outcome.error;
        sent = without(sent, name);
      } else if (outcome && !outcome.loading) {
        const isReported = reported[name] === value;
        sent = isReported
          ? without(sent, name)
          : { ...sent, [name]: { ...command, answered: { reported: reported[name] } } };
      }
    }
    if (sent === this.#changes.sent) return;
    this.#update({ sent });
    this.#rest();
    if (failure) showSettingFailure(failure);
  }

  #forget(name: SettingName, requestId: RequestId): void {
    const command = this.#changes.sent[name];
    if (command?.requestId !== requestId || command.answered) return;
    this.#update({ sent: without(this.#changes.sent, name) });
    this.#rest();
  }

  /** Ends the watching when nothing is owed or awaited. Without a view only the outcomes still matter. */
  #rest(): void {
    const { chosen, sent } = this.#changes;
    const commands = Object.values(sent);
    const isOver = this.#views.size === 0 && commands.every(({ answered }) => answered);
    if (isOver) this.#changes = NOTHING;
    if (!isOver && commands.length + Object.keys(chosen).length > 0) return;
    this.#stopWatching?.();
    this.#stopWatching = undefined;
  }

  #leave(): void {
    for (const [name, timer] of [...this.#timers]) {
      clearTimeout(timer);
      this.#send(name);
    }
    // What couldn't be sent is the appliance's own again when it is looked at next.
    this.#update({ chosen: {} });
    this.#rest();
  }
}

const byDevice = new Map<string, SettingChanges>();

export function getSettingChanges(deviceId: string): SettingChanges {
  let changes = byDevice.get(deviceId);
  if (!changes) {
    changes = new SettingChanges(deviceId);
    byDevice.set(deviceId, changes);
  }
  return changes;
}
