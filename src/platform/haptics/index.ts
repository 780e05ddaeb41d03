import { ImpactFeedbackStyle, impactAsync } from 'expo-haptics';

/** A light knock that the finger feels. Where nothing can knock, nothing happens. */
export function impactLight(): void {
  impactAsync(ImpactFeedbackStyle.Light).catch(() => undefined);
}
