import { useEffect } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';

/** Says a message when it comes, for a text with `aria-live`: iOS has no live regions. */
export function useSpokenMessage(text: string | undefined): void {
  useEffect(() => {
    if (Platform.OS !== 'ios' || !text) return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);
}
