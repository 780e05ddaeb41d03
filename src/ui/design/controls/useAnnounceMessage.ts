import { useEffect } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';

/** Announces a message on iPhones, which don't support `aria-live`. */
export function useAnnounceMessage(text: string | undefined): void {
  useEffect(() => {
    if (Platform.OS !== 'ios' || !text) return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);
}
