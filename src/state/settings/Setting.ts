import { setUserAttribute } from '@/platform/analytics';
import { storage } from '@/platform/keyValue';

/** The choice that follows the phone. */
export const DEVICE = 'device';

export interface SettingOptions<Data> {
  /** Where the choice is kept in the key-value store. */
  storageKey: string;
  /** The analytics attribute that mirrors the effective value. */
  userAttributeKey: string;
  /** What belongs to each value. */
  dataMap: Readonly<Record<string, Data>>;
  getDeviceValue(): string;
  onAppValueChange?(value: string): void;
}

/** A choice of the person's that lives beside the state: a value of its own, or whatever the phone is set to. */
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

  /** What was chosen: "device" or a value. */
  get settingValue(): string {
    return this.chosen;
  }

  /** The value in effect. */
  get appValue(): string {
    return this.effective;
  }

  /** Absent when a value is stored that this version of the app doesn't know. */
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
