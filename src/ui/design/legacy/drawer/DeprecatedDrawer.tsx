import { memo, Suspense, useState } from 'react';
import { DialogRoot } from '@/ui/design/controls/drawer/DialogRoot';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { lazyView } from '@/ui/design/controls/lazyView';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import type { DrawerPanelProps } from './DrawerPanel';
import { useFlagWhenActive } from './useFlagWhenActive';

export interface DrawerProps extends Omit<DrawerPanelProps, 'isOpen'> {
  isOpen?: boolean;
  /** Despite its name, renders the drawer within its screen instead of above all screens. */
  isGlobal?: boolean;
  /** Whether the drawer opened automatically, not because of a press. */
  isAutoOpened?: boolean;
}

/** Loaded separately, because it needs the gesture and animation libraries. */
const DrawerPanel = lazyView(() => import('./DrawerPanel'));

/**
 * The older drawer of a screen. The screen opens and closes it with `isOpen`. After `onClosed` the screen must set
 * `isOpen` to false. New code uses `Drawer`.
 */
export const DeprecatedDrawer = memo(function DeprecatedDrawer({
  isGlobal = false,
  isAutoOpened,
  onClosed,
  ...props
}: DrawerProps) {
  const isOpen = useFlagWhenActive(props.isOpen ?? false);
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
      <DialogRoot
        isOnTop={isUp}
        onBack={leave}
        isAutoOpened={isAutoOpened}
        style={commonStyles.passesTouches}
      >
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
  return isGlobal ? panel : <Overlay isAutoOpened={isAutoOpened}>{panel}</Overlay>;
});
