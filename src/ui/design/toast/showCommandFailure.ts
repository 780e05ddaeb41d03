import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

const VISIBILITY_MS = 10_000;
/**
 * Time in ms for which a warning is shown if an appliance may still be heating although its cook has disappeared from
 * the screen.
 */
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

/** Tells the user that an appliance didn't execute a command. */
export function showCommandFailure(deviceName: string, visibilityTime = VISIBILITY_MS): void {
  show('ovenCommandFailure', deviceName, visibilityTime);
}

/**
 * Hides the failure message if the appliance has executed the command after all. Otherwise the user might repeat the
 * command.
 */
export function hideCommandFailure(deviceName: string): void {
  const text = i18n.t('error.ovenCommandFailureBody', { deviceName });
  if (toasts.getShown()?.text2 === text) toasts.hide();
}

/** Tells the user that an oven can't start a cook because another one is running. */
export function showOvenInUse(deviceName: string, visibilityTime = VISIBILITY_MS): void {
  show('ovenInUse', deviceName, visibilityTime);
}

/** Tells the user that an appliance may continue cooking until it is stopped at the appliance itself. */
export function showManualStopWarning(deviceName: string): void {
  show('stopByHand', deviceName, DANGER_VISIBILITY_MS, true);
}
