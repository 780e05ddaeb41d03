import { memo, Suspense, useState } from 'react';
import { View } from 'react-native';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { lazyView } from '@/ui/design/controls/lazyView';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import type { DrawerPanelProps } from './DrawerPanel';
import { useWhileActive } from './useWhileActive';

export interface DrawerProps extends Omit<DrawerPanelProps, 'isOpen'> {
  isOpen?: boolean;
  /** The drawer lies in its screen instead of over all screens. */
  isGlobal?: boolean;
}

/** It brings the gesture and animation libraries. */
const DrawerPanel = lazyView(() => import('./DrawerPanel'));

/**
 * The older drawer of a screen, which opens and closes it. When the user closes it, the screen hears of it by
 * `onClosed` and clears `isOpen`. New code takes `Drawer`.
 */
export const DeprecatedDrawer = memo(function Drawer({ isGlobal = false, onClosed, ...props }: DrawerProps) {
  const isOpen = useWhileActive(props.isOpen ?? false);
  const [wasOpen, setWasOpen] = useState(false);
  const [isShown, setShown] = useState(false);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setShown(true);
  }
  if (!isShown) return null;

  const panel = (
    <View role="dialog" aria-modal={true} style={[commonStyles.flex1, { pointerEvents: 'box-none' }]}>
      <Suspense>
        <DrawerPanel
          {...props}
          isOpen={isOpen}
          closesByBackButton={true}
          onClosed={() => {
            setShown(false);
            onClosed?.();
          }}
        />
      </Suspense>
    </View>
  );
  return isGlobal ? panel : <Overlay>{panel}</Overlay>;
});
