import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

const VISIBILITY_MS = 10_000;
/** Something heats, and its cook has left the screen. */
const DANGER_VISIBILITY_MS = 30_000;

type Text = 'ovenCommandFailure' | 'ovenInUse' | 'stopByHand';

function show(text: Text, deviceName: string, visibilityTime: number, isUrgent?: boolean) {
  toasts.show({
    type: 'custom',
    text1: i18n.t(`error.${text}Title`),
    text2: i18n.t(`error.${text}Body`, { deviceName }),
    visibilityTime,
    isUrgent,
    props: { type: 'error', icon: 'caution' },
  });
}

/** Says that an appliance didn't do what it was told. */
export function showCommandFailure(deviceName: string, visibilityTime = VISIBILITY_MS): void {
  show('ovenCommandFailure', deviceName, visibilityTime);
}

/** The appliance has done it since. A person who reads on that it failed would press once more. */
export function takeBackCommandFailure(deviceName: string): void {
  const text = i18n.t('error.ovenCommandFailureBody', { deviceName });
  if (toasts.getShown()?.text2 === text) toasts.hide();
}

/** Says that an oven won't take a cook because it has one. */
export function showOvenInUse(deviceName: string, visibilityTime = VISIBILITY_MS): void {
  show('ovenInUse', deviceName, visibilityTime);
}

/** Says that an appliance may go on cooking until somebody stops it there. */
export function showStopByHand(deviceName: string): void {
  show('stopByHand', deviceName, DANGER_VISIBILITY_MS, true);
}
