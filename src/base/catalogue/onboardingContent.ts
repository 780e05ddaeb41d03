/*
 * Decides which progress bar, picture or animation an onboarding screen shows. ONBOARDING_CONTENT
 * is read first by screen and then by appliance category, and its bars are written as digit
 * strings that `bar` splits into step states. The three Wi-Fi screens share one object, so a
 * change to it affects all of them. The screens for accessories have an entry for thermometers
 * only, and the later screens have no reconnectProgress, so code that reads the table must cope
 * with both gaps. hubAnimationMap is separate and is read by hub model.
 */
import type { animations } from '@/assets/pictures/animations';
import type { TableOf } from '../tableOf';
import { type HubModel, SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from './appliances';

/** State of an onboarding step. Each state is one character, so that a progress bar can be written as a string. */
export const ProgressEnum = { Incomplete: '0', Active: '1', Fail: '2', Success: '3' } as const;
/**
 * The type has the same name as the constant above, which TypeScript allows because types and
 * values have separate namespaces; one import brings both. It is the union '0' | '1' | '2' | '3'.
 * A new state must also be a single character: a state '10' inside a bar would be split into '1'
 * and '0' and read as an active step followed by an incomplete one.
 */
export type ProgressEnum = (typeof ProgressEnum)[keyof typeof ProgressEnum];

/**
 * Spreading a string gives its characters, so each digit becomes one step, from left to right.
 * bar('3100') gives '3', '1', '0', '0': Bluetooth has succeeded, Wi-Fi is active, and firmware and
 * probes are still to come. bar('32') is a reconnection whose Wi-Fi step failed. The string's
 * length sets the number of steps: three for cookers, four for thermometers and two when
 * reconnecting. The cast tells the compiler to accept the characters without checking them, so a
 * wrong digit or a missing one compiles. Compare new strings with the neighbouring screens.
 */
const bar = (states: string) => [...states] as readonly ProgressEnum[];

/** Progress bars of the Wi-Fi screens. These screens have no picture, because they show lists and fields. */
const wifi = {
  [SMART_COOKER_CATEGORY]: { progress: bar('310'), reconnectProgress: bar('31') },
  [SMART_THERMOMETER_CATEGORY]: { progress: bar('3100'), reconnectProgress: bar('31') },
};

/**
 * What each onboarding screen shows, by appliance category. Ovens have their own screens.
 * The progress bar has the steps Bluetooth, Wi-Fi and firmware, and for thermometers also probes. If the user
 * reconnects an appliance, only Bluetooth and Wi-Fi are shown.
 */
export const ONBOARDING_CONTENT = {
  SetupDevice: {
    [SMART_COOKER_CATEGORY]: { progress: bar('100'), reconnectProgress: bar('10'), hasInfo: true },
    [SMART_THERMOMETER_CATEGORY]: {
      progress: bar('1000'),
      reconnectProgress: bar('10'),
      gif: 'doubleTapToPair',
    },
  },
  BluetoothPairing: {
    [SMART_COOKER_CATEGORY]: {
      progress: bar('100'),
      reconnectProgress: bar('10'),
      illustration: 'btConnecting',
    },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('1000'), reconnectProgress: bar('10'), gif: 'btPairing' },
  },
  BluetoothConnected: {
    [SMART_COOKER_CATEGORY]: {
      progress: bar('300'),
      reconnectProgress: bar('30'),
      illustration: 'btSuccess',
    },
    [SMART_THERMOMETER_CATEGORY]: {
      progress: bar('3000'),
      reconnectProgress: bar('30'),
      illustration: 'thermoSuccessBT',
    },
  },
  BluetoothFailed: {
    [SMART_COOKER_CATEGORY]: { progress: bar('200'), reconnectProgress: bar('20'), illustration: 'btError' },
    [SMART_THERMOMETER_CATEGORY]: {
      progress: bar('2000'),
      reconnectProgress: bar('20'),
      illustration: 'thermoErrorBT',
    },
  },
  CloudConnection: {
    [SMART_COOKER_CATEGORY]: {
      progress: bar('310'),
      reconnectProgress: bar('31'),
      illustration: 'smartsConnecting',
    },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3100'), reconnectProgress: bar('31'), gif: 'wifiPairing' },
  },
  CloudConnectionFailed: {
    [SMART_COOKER_CATEGORY]: {
      progress: bar('320'),
      reconnectProgress: bar('32'),
      illustration: 'smartsFailed',
    },
    [SMART_THERMOMETER_CATEGORY]: {
      progress: bar('3200'),
      reconnectProgress: bar('32'),
      illustration: 'thermoErrorWifi',
    },
  },
  CloudConnectionSuccess: {
    [SMART_COOKER_CATEGORY]: {
      progress: bar('330'),
      reconnectProgress: bar('33'),
      illustration: 'smartsConnecting',
    },
    [SMART_THERMOMETER_CATEGORY]: {
      progress: bar('3300'),
      reconnectProgress: bar('33'),
      illustration: 'thermoSuccessWifi',
    },
  },
  SelectWifi: wifi,
  UnlockWifi: wifi,
  OtherNetwork: wifi,
  ReadyToUpdate: {
    [SMART_COOKER_CATEGORY]: { progress: bar('331'), gif: 'fwReady' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3310'), gif: 'fwReady' },
  },
  FirmwareUpdate: {
    [SMART_COOKER_CATEGORY]: { progress: bar('331'), gif: 'fwUpdating' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3310'), gif: 'fwUpdating' },
  },
  FirmwareSuccess: {
    [SMART_COOKER_CATEGORY]: { progress: bar('333'), gif: 'fwSuccess' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3330'), gif: 'fwSuccess' },
  },
  FirmwareFailed: {
    [SMART_COOKER_CATEGORY]: { progress: bar('332'), illustration: 'fwFailed' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3320'), illustration: 'fwFailed' },
  },
  FirmwareUpToDate: {
    [SMART_COOKER_CATEGORY]: { progress: bar('333'), illustration: 'setupComplete' },
    // The last step is still incomplete: the hub's probes aren't registered yet.
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3330'), gif: 'fwSuccess' },
  },
  CheckingForUpdate: {
    [SMART_COOKER_CATEGORY]: { progress: bar('331') },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3310') },
  },
  NetworkRequestFailed: {
    [SMART_COOKER_CATEGORY]: { progress: bar('332') },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3320') },
  },
  SetupComplete: {
    [SMART_COOKER_CATEGORY]: { progress: bar('333'), illustration: 'setupComplete' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('3333'), gif: 'thermoFinished' },
  },
  AccessorySetup: { [SMART_THERMOMETER_CATEGORY]: { progress: bar('3331'), hasInfo: true } },
  AccessorySetupSuccess: { [SMART_THERMOMETER_CATEGORY]: { progress: bar('3331') } },
  AccessorySetupFailed: { [SMART_THERMOMETER_CATEGORY]: { progress: bar('3332') } },
  RegisteredToAnotherAccount: {
    [SMART_COOKER_CATEGORY]: { progress: bar('200'), illustration: 'illustration2' },
    [SMART_THERMOMETER_CATEGORY]: { progress: bar('2000'), illustration: 'illustration2' },
  },
} as const;

/** Animation of each hub while its probes are registered. */
export const hubAnimationMap: TableOf<HubModel, keyof typeof animations> = {
  'TV12-1-HUB': 'hubSingleV1',
  'TV12-1B-HUB': 'hubSingleV2',
  'TV12-2B-HUB': 'hubDoubleV2',
  'TV12-3B-HUB': 'hubTripleV2',
  'TV12-1C-HUB': 'hubSingleV3',
  'TV12-2C-HUB': 'hubDoubleV3',
  'TV12-3C-HUB': 'hubTripleV3',
  'TV12-4C-HUB': 'hubQuadV3',
  'TV12-1D-HUB': 'hubSingleV3',
  'TV12-2D-HUB': 'hubDoubleV3',
  'TV12-3D-HUB': 'hubTripleV3',
  'TV12-4D-HUB': 'hubQuadV3',
};
