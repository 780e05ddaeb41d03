import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import type * as OnPhones from './Fade';

/** The browser does so by itself, also while the page is busy with what follows: that held up what was to be seen first. */
const fade = (view: ViewInstance | null, opacity: [number, number], fill?: FillMode) =>
  (view as unknown as HTMLElement | null)?.animate({ opacity }, { duration: 300, fill });

export const FadeIn: typeof OnPhones.FadeIn = ({ children }) => {
  const view = useRef<ViewInstance>(null);
  useLayoutEffect(() => void fade(view.current, [0, 1]), []);
  return (
    <View ref={view} style={commonStyles.flex1}>
      {children}
    </View>
  );
};

export const FadeOut: typeof OnPhones.FadeOut = ({ isShown, children }) => {
  const view = useRef<ViewInstance>(null);
  const [isDrawn, setDrawn] = useState(isShown);
  useLayoutEffect(() => {
    if (isShown) return setDrawn(true);
    const going = fade(view.current, [1, 0], 'forwards');
    if (!going) return;
    going.onfinish = () => setDrawn(false);
    return () => going.cancel();
  }, [isShown]);

  if (!isShown && !isDrawn) return null;
  return (
    <View
      ref={view}
      aria-hidden={!isShown}
      pointerEvents={isShown ? 'auto' : 'none'}
      style={isShown ? commonStyles.flex1 : StyleSheet.absoluteFill}
    >
      {children}
    </View>
  );
};
