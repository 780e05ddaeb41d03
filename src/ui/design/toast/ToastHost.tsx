import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { Animated, Platform, View } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CustomToast } from '@/ui/design/toast/CustomToast';
import { type ShownToast, toasts } from '@/ui/design/toast/toasts';

/** Draws the current toast at the top, over every screen and dialog. The app's root has the only one. */
export function ToastHost() {
  const toast = useSyncExternalStore(toasts.subscribe, toasts.getShown, toasts.getShown);
  const styles = useStyles();
  const { drawn, style } = useFade(toast);

  const layer = (
    <View collapsable={false} aria-live="polite" style={styles.layer}>
      {drawn && (
        <Animated.View key={drawn.id} style={style}>
          <CustomToast toast={drawn} />
        </Animated.View>
      )}
    </View>
  );
  if (Platform.OS !== 'ios') return layer;
  // On iOS, dialogs lie over the window too. The layer that came last is on top, so each toast brings a new one.
  return (
    drawn && (
      <FullWindowOverlay key={drawn.id} unstable_accessibilityContainerViewIsModal={false}>
        {layer}
      </FullWindowOverlay>
    )
  );
}

const FADE_MS = 250;
const SLIDE = 24;

/** Lets a toast slide in from above, and keeps it drawn until it has slid out again. */
function useFade(toast: ShownToast | undefined) {
  const [drawn, setDrawn] = useState(toast);
  const presence = useRef(new Animated.Value(0)).current;
  if (toast && toast !== drawn) setDrawn(toast);

  useEffect(() => {
    const fade = timing(presence, {
      toValue: toast ? 1 : 0,
      duration: FADE_MS,
      useNativeDriver: Platform.OS !== 'web',
    });
    fade.start(({ finished }) => {
      if (finished && !toast) setDrawn(undefined);
    });
    return () => fade.stop();
  }, [toast, presence]);

  const translateY = presence.interpolate({ inputRange: [0, 1], outputRange: [-SLIDE, 0] });
  return { drawn, style: { opacity: presence, transform: [{ translateY }] } };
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
