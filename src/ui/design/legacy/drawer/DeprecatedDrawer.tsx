import { memo, Suspense, useState } from 'react';
import { DialogRoot } from '@/ui/design/controls/drawer/DialogRoot';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { lazyView } from '@/ui/design/controls/lazyView';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import type { DrawerPanelProps } from './DrawerPanel';
import { useWhileActive } from './useWhileActive';

export interface DrawerProps extends Omit<DrawerPanelProps, 'isOpen'> {
  isOpen?: boolean;
  /** The drawer lies in its screen instead of over all screens. */
  isGlobal?: boolean;
  /** Nobody has opened it: it comes by itself. */
  isUnasked?: boolean;
}

/** It brings the gesture and animation libraries. */
const DrawerPanel = lazyView(() => import('./DrawerPanel'));

/**
 * The older drawer of a screen, which opens and closes it. When the user closes it, the screen hears of it by
 * `onClosed` and clears `isOpen`. New code takes `Drawer`.
 */
export const DeprecatedDrawer = memo(function DeprecatedDrawer({
  isGlobal = false,
  isUnasked,
  onClosed,
  ...props
}: DrawerProps) {
  const isOpen = useWhileActive(props.isOpen ?? false);
  const [wasOpen, setWasOpen] = useState(false);
  const [isShown, setShown] = useState(false);
  const [isLeaving, setLeaving] = useState(false);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setShown(true);
  }
  const isUp = isOpen && !isLeaving;
  const leave = () => setLeaving(true);
  if (!isShown) return null;

  const panel = (
    <Suspense>
      <DialogRoot isOnTop={isUp} onBack={leave} isUnasked={isUnasked} style={commonStyles.letsThrough}>
        <DrawerPanel
          {...props}
          isOpen={isUp}
          onClosed={() => {
            setShown(false);
            setLeaving(false);
            onClosed?.();
          }}
        />
      </DialogRoot>
    </Suspense>
  );
  return isGlobal ? panel : <Overlay isUnasked={isUnasked}>{panel}</Overlay>;
});
