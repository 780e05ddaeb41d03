import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { Animated, Platform, View } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CustomToast } from '@/ui/design/toast/CustomToast';
import { type ShownToast, toasts } from '@/ui/design/toast/toasts';

/** Shows the current toast at the top, above all screens and dialogs. Only the app's root renders it. */
export function ToastHost() {
  const toast = useSyncExternalStore(toasts.subscribe, toasts.getShown, toasts.getShown);
  const styles = useStyles();
  const { renderedToast, style } = useFade(toast);

  const layer = (
    <View collapsable={false} aria-live="polite" style={styles.layer}>
      {renderedToast && (
        <Animated.View key={renderedToast.id} style={style}>
          <CustomToast toast={renderedToast} />
        </Animated.View>
      )}
    </View>
  );
  if (Platform.OS !== 'ios') return layer;
  // Show each toast in a new window layer on iOS. Dialogs are above the app's window there, and the newest layer is on
  // top.
  return (
    renderedToast && (
      <FullWindowOverlay key={renderedToast.id} unstable_accessibilityContainerViewIsModal={false}>
        {layer}
      </FullWindowOverlay>
    )
  );
}

const FADE_MS = 250;
const SLIDE = 24;

/** Moves a toast in from above and out again. Returns the toast to render, which stays until it has moved out. */
function useFade(toast: ShownToast | undefined) {
  const [renderedToast, setRenderedToast] = useState(toast);
  const presence = useRef(new Animated.Value(0)).current;
  if (toast && toast !== renderedToast) setRenderedToast(toast);

  useEffect(() => {
    const fade = timing(presence, {
      toValue: toast ? 1 : 0,
      duration: FADE_MS,
      useNativeDriver: Platform.OS !== 'web',
    });
    fade.start(({ finished }) => {
      if (finished && !toast) setRenderedToast(undefined);
    });
    return () => fade.stop();
  }, [toast, presence]);

  const translateY = presence.interpolate({ inputRange: [0, 1], outputRange: [-SLIDE, 0] });
  return { renderedToast, style: { opacity: presence, transform: [{ translateY }] } };
}

const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  layer: {
    position: 'absolute',
    top: safeAreaInsets.top + spacing.s,
    left: 0,
    right: 0,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
}));
