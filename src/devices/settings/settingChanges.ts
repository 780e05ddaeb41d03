import { smartCookerTypes } from '@/base/catalogue/appliances';
import { settings } from '@/base/catalogue/settings';
import type { PromiseError } from '@/base/errors';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import {
  type ApplianceSettings,
  readSettings,
  type SettingName,
  type SwitchSettingName,
} from './applianceSettings';
import { showSettingFailure } from './showSettingFailure';

/**
 * Time after which the value of a command is no longer shown, in ms. All commands have an outcome by then, unless the
 * user has signed out.
 */
const END_MS = COMMAND_LIMIT_MS + 5000;

/** Time in ms after the user's last change of a setting until it is sent. */
const REST_MS = 500;
/** Settings whose effect the user can hear. Their first change is sent at once, and only further ones are delayed. */
const AT_ONCE: readonly SettingName[] = ['volume'];

type Value = ApplianceSettings[SettingName];

interface Sent {
  value: Value;
  requestId: RequestId;
  /**
   * Set when the appliance has accepted the change, but not reported it yet. `reported` is the old value from its last
   * report.
   */
  answered?: { reported: Value };
}

interface Changes {
  /** Values that the user has chosen and that haven't been sent yet, keyed by setting. */
  chosen: Partial<ApplianceSettings>;
  /** The last command for each setting. */
  sent: Partial<Record<SettingName, Sent>>;
}

const NOTHING: Changes = { chosen: {}, sent: {} };

/**
 * Returns the settings that the appliance should have now: those in its last report, with the values that were sent
 * since.
 */
function getKnown(reported: ApplianceSettings, { sent }: Changes): ApplianceSettings {
  const sentValues = Object.entries(sent).map(([name, { value }]) => [name, value]);
  return { ...reported, ...Object.fromEntries(sentValues) };
}

export const getShownSettings = (reported: ApplianceSettings, changes: Changes): ApplianceSettings => ({
  ...getKnown(reported, changes),
  ...changes.chosen,
});

function without<Fields extends object>(fields: Fields, name: keyof Fields): Fields {
  const { [name]: _, ...others } = fields;
  return others as Fields;
}

/**
 * The user's changes to the settings of an appliance. All views show a change at once. Then it is sent, and reverted if
 * the appliance refuses it. A change made just before the view closes is sent, too.
 */
class SettingChanges {
  readonly #deviceId: string;
  #changes = NOTHING;
  readonly #viewListeners = new Set<() => void>();
  readonly #sendTimers = new Map<SettingName, ReturnType<typeof setTimeout>>();
  #stopWatchingState: (() => void) | undefined;

  constructor(deviceId: string) {
    this.#deviceId = deviceId;
  }

  readonly getSnapshot = () => this.#changes;

  readonly subscribe = (listener: () => void) => {
    this.#viewListeners.add(listener);
    return () => {
      this.#viewListeners.delete(listener);
      if (this.#viewListeners.size === 0) this.#handleLastViewClosed();
    };
  };

  /** Shows a value at once. Most settings are sent when the user hasn't changed them for a moment. */
  readonly set = <Name extends SettingName>(name: Name, value: ApplianceSettings[Name]): void => {
    this.#update({ chosen: { ...this.#changes.chosen, [name]: value } });
    const isResting = this.#sendTimers.has(name);
    clearTimeout(this.#sendTimers.get(name));
    if (AT_ONCE.includes(name) && !isResting) this.#send(name);
    this.#sendTimers.set(
      name,
      setTimeout(() => this.#send(name), REST_MS),
    );
  };

  /** Sets a value that depends on the current one, for example to switch a setting on or off. */
  change<Name extends SettingName>(
    name: Name,
    next: (value: ApplianceSettings[Name]) => ApplianceSettings[Name],
  ): void {
    this.set(name, next(getShownSettings(this.#getReportedSettings(), this.#changes)[name]));
  }

  readonly flip = (name: SwitchSettingName): void => this.change(name, (isOn) => !isOn);

  #getReportedSettings = () =>
    readSettings(deviceSelector(getStore().getState(), { deviceId: this.#deviceId }));

  #update(changes: Partial<Changes>): void {
    this.#changes = { ...this.#changes, ...changes };
    for (const notify of this.#viewListeners) notify();
  }

  #send(name: SettingName): void {
    this.#sendTimers.delete(name);
    if (!(name in this.#changes.chosen)) return;
    const props = { deviceId: this.#deviceId };
    const store = getStore();
    const state = store.getState();
    const value = this.#changes.chosen[name];
    // Keep the user's choice if the appliance is disconnected. It is sent when the appliance is connected again.
    if (!isReachableSelector(state, props)) {
      this.#watchState();
      return;
    }
    const known = getKnown(this.#getReportedSettings(), this.#changes)[name];
    const chosen = without(this.#changes.chosen, name);
    if (known === value) {
      this.#update({ chosen });
      return;
    }
    const modelNumber = modelNumberSelector(state, props);
    const requestId = getRequestId(createProtocol(modelNumber).protocolVersion);
    // Don't track the command to a cooker. The cooker's record shows new settings at once, and reverts them if they are
    // refused.
    const isFollowed = !smartCookerTypes.includes(modelNumber);
    const sent = isFollowed ? { ...this.#changes.sent, [name]: { value, requestId } } : this.#changes.sent;
    if (isFollowed) {
      this.#watchState();
      setTimeout(() => this.#expireCommand(name, requestId), END_MS);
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

  #watchState(): void {
    this.#stopWatchingState ??= getStore().subscribeToEach(() => {
      this.#sendPending();
      this.#handleCommandOutcomes();
    });
  }

  /** Sends what the user has chosen while the appliance was disconnected. */
  #sendPending(): void {
    const names = Object.keys(this.#changes.chosen) as SettingName[];
    const unsentNames = names.filter((name) => !this.#sendTimers.has(name));
    if (unsentNames.length === 0 || !isReachableSelector(getStore().getState(), { deviceId: this.#deviceId }))
      return;
    for (const name of unsentNames) this.#send(name);
    this.#stopWatchingIfIdle();
  }

  /**
   * Updates the shown values after each change of the state. The value of a command is shown until the appliance
   * refuses it or sends a new report.
   */
  #handleCommandOutcomes(): void {
    const state = getStore().getState();
    const reported = this.#getReportedSettings();
    let { sent } = this.#changes;
    let failure: PromiseError | undefined;
    for (const [key, command] of Object.entries(sent)) {
      const name = key as SettingName;
      const { value, requestId, answered } = command;
      const outcome = deviceCommandResponseSelector(state, { requestId, deviceId: this.#deviceId });
      if (answered) {
        if (answered.reported !== reported[name]) sent = without(sent, name);
      } else if (outcome?.error) {
        // Report a failure only if the appliance hasn't reported the new value. The response may just have been lost.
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
    this.#stopWatchingIfIdle();
    if (failure) showSettingFailure(failure);
  }

  #expireCommand(name: SettingName, requestId: RequestId): void {
    const command = this.#changes.sent[name];
    if (command?.requestId !== requestId || command.answered) return;
    this.#update({ sent: without(this.#changes.sent, name) });
    this.#stopWatchingIfIdle();
  }

  /**
   * Stops watching the state when there is nothing left to send or to wait for. If no view shows the settings, only the
   * outcomes of commands still matter.
   */
  #stopWatchingIfIdle(): void {
    const { chosen, sent } = this.#changes;
    const commands = Object.values(sent);
    const isOver = this.#viewListeners.size === 0 && commands.every(({ answered }) => answered);
    if (isOver) this.#changes = NOTHING;
    if (!isOver && commands.length + Object.keys(chosen).length > 0) return;
    this.#stopWatchingState?.();
    this.#stopWatchingState = undefined;
  }

  #handleLastViewClosed(): void {
    for (const [name, timer] of [...this.#sendTimers]) {
      clearTimeout(timer);
      this.#send(name);
    }
    // When the last view closes, discard what couldn't be sent. The next view then shows the appliance's own values.
    this.#update({ chosen: {} });
    this.#stopWatchingIfIdle();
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
