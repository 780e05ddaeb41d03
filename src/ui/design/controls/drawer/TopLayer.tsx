import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';

interface Props {
  /**
   * Whether the layer is also above screens that open as a sheet on iOS. These screens are above the app's root view.
   */
  isOverWindow?: boolean;
  /** Whether the content is hidden for a while. It keeps its state. */
  isHidden?: boolean;
  /** Whether screen readers can't reach anything below. */
  isModal?: boolean;
  children: ReactNode;
}

/** A layer that fills the screen, above everything that is rendered before it. Render it only while it has content. */
export function TopLayer({ isOverWindow = true, isHidden = false, isModal = true, children }: Props) {
  const layer = (
    // Always create the native view. Otherwise phones would create it only when the layer is hidden, and then recreate
    // the content.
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
