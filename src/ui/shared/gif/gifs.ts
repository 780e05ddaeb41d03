import type { AnimationName } from '@/ui/design/controls/animation/Animation';

/** Files of the animations, keyed by the names that screens use. Their colours are visible in both themes. */
const gifs = {
  btPairing: 'hubPairingLoop',
  connecting: 'connecting',
  doubleTapToPair: 'doubleTapToPair',
  hubSingle: 'hubSingleV2',
  hubDouble: 'hubDoubleV2',
  hubTriple: 'hubTripleV2',
  scFinished: 'scFinished',
  fwReady: 'fwUpdateAvailable',
  fwSuccess: 'fwUpdateSuccess',
  fwUpdating: 'fwUpdatingLoop',
  probeMeasurement: 'probeMeasurement',
  thermoFinished: 'thermoFinished',
  insertProbe: 'insertProbe',
  wifiPairing: 'hubWifiLoop',
  hubProximityNotification: 'hubProbeConnectivity',
} as const satisfies Record<string, AnimationName>;

export default gifs;
export type GifName = keyof typeof gifs;
