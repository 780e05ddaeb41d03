import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { fadeElement } from '@/ui/shared/fadeElement';
import type * as OnPhones from './Fade';

const duration = 300;

export const FadeIn: typeof OnPhones.FadeIn = ({ children }) => {
  const view = useRef<ViewInstance>(null);
  useLayoutEffect(() => void fadeElement(view.current, [0, 1], { duration }), []);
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
    const going = fadeElement(view.current, [1, 0], { duration, fill: 'forwards' });
    if (!going) return setDrawn(false);
    going.onfinish = () => setDrawn(false);
    return () => going.cancel();
  }, [isShown]);

  if (!isShown && !isDrawn) return null;
  return (
    <View
      ref={view}
      {...outOfSight(!isShown)}
      pointerEvents={isShown ? 'auto' : 'none'}
      style={isShown ? commonStyles.flex1 : StyleSheet.absoluteFill}
    >
      {children}
    </View>
  );
};
