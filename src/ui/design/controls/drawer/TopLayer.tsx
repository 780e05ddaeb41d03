import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';

interface Props {
  /** On iOS, screens that open as a sheet lie above the app's root view; over the window means over them. */
  isOverWindow?: boolean;
  /** Out of sight for a while; what is in it stays as it is. */
  isHidden?: boolean;
  /** A screen reader finds nothing of what lies below. */
  isModal?: boolean;
  children: ReactNode;
}

/** Fills the screen above everything that is drawn before it. Draw it only while there is something in it. */
export function TopLayer({ isOverWindow = true, isHidden = false, isModal = true, children }: Props) {
  const layer = (
    // Else a phone would make a view of it only when it is hidden, and rebuild all that stands in it.
    <View collapsable={false} style={[styles.layer, isHidden && styles.hidden]}>
      {children}
    </View>
  );
  if (Platform.OS !== 'ios' || !isOverWindow) return layer;
  return <FullWindowOverlay unstable_accessibilityContainerViewIsModal={isModal}>{layer}</FullWindowOverlay>;
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  hidden: { display: 'none' },
});
