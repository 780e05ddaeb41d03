import {
  ImpactFeedbackStyle,
  impactAsync,
  NotificationFeedbackType,
  notificationAsync,
  selectionAsync,
} from 'expo-haptics';

// What the finger feels. Where nothing can knock, nothing happens.

const ignore = () => undefined;

export function impactLight(): void {
  impactAsync(ImpactFeedbackStyle.Light).catch(ignore);
}

export function impactMedium(): void {
  impactAsync(ImpactFeedbackStyle.Medium).catch(ignore);
}

export function notificationSuccess(): void {
  notificationAsync(NotificationFeedbackType.Success).catch(ignore);
}

export function notificationError(): void {
  notificationAsync(NotificationFeedbackType.Error).catch(ignore);
}

/** A choice moves on by one. */
export function selectionTick(): void {
  selectionAsync().catch(ignore);
}
