import { setUserAttribute } from '@/platform/analytics';
import { storage } from '@/platform/keyValue';

/** Value that makes a setting follow the phone's own setting. */
export const DEVICE = 'device';

export interface SettingOptions<Data> {
  /** Key under which the user's choice is stored on the phone. */
  storageKey: string;
  /** Name of the analytics attribute that contains the setting's effective value. */
  userAttributeKey: string;
  /** Data for each value, such as its label. */
  dataMap: Readonly<Record<string, Data>>;
  getDeviceValue(): string;
  onAppValueChange?(value: string): void;
}

/** A setting that is stored outside the state. The user chooses a value, or "device" to use the phone's own setting. */
export class Setting<Data = unknown> {
  private readonly options: SettingOptions<Data>;
  private readonly listeners = new Set<() => void>();
  private deviceValue = '';
  private chosen = DEVICE;
  private effective = '';

  constructor(options: SettingOptions<Data>) {
    this.options = options;
    this.init();
  }

  /** What the user has chosen: "device" or a value. */
  get settingValue(): string {
    return this.chosen;
  }

  /** The effective value. If the user has chosen "device", this is the phone's value. */
  get appValue(): string {
    return this.effective;
  }

  /** The entry of `dataMap` for the effective value. Undefined if this version of the app doesn't know the value. */
  get data(): Data | undefined {
    const { dataMap } = this.options;
    return Object.hasOwn(dataMap, this.effective) ? dataMap[this.effective] : undefined;
  }

  init(): void {
    this.deviceValue = this.options.getDeviceValue();
    this.chosen = storage.getString(this.options.storageKey) || this.chosen;
    this.setAppValue(this.chosen);
  }

  setAppValue(value: string): void {
    this.effective = value === DEVICE ? this.deviceValue : value;
    setUserAttribute(this.options.userAttributeKey, this.effective);
    this.options.onAppValueChange?.(this.effective);
  }

  setSetting(value: string): void {
    storage.set(this.options.storageKey, value);
    this.chosen = value;
    this.setAppValue(value);
    for (const listener of this.listeners) listener();
  }

  onChange(listener: () => void): { remove(): void } {
    this.listeners.add(listener);
    return { remove: () => void this.listeners.delete(listener) };
  }
}
