import { memo, Suspense, useState } from 'react';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { DialogRoot } from './DialogRoot';
import { LazySheet } from './lazySheet';
import { Overlay } from './Overlay';
import type { SheetProps } from './Sheet';

export interface DrawerProps extends SheetProps {
  isOpen?: boolean;
  /** Called when the user has closed the drawer. The screen must then set `isOpen` to false. */
  onClose?: () => void;
}

/** A drawer that belongs to a screen, but covers all screens. The screen opens and closes it with `isOpen`. */
export const Drawer = memo(function Drawer({ isOpen = false, onClose, ...rest }: DrawerProps) {
  // Keep rendering the drawer until its closing animation has ended.
  const [isShown, setShown] = useState(isOpen);
  if (isOpen && !isShown) setShown(true);
  const [isLeaving, setLeaving] = useState(false);
  const isUp = isOpen && !isLeaving;
  const leave = () => setLeaving(rest.enablePanDownToClose ?? true);
  if (!isShown) return null;

  const onClosed = () => {
    setShown(false);
    setLeaving(false);
    if (isOpen) onClose?.();
  };
  return (
    <Overlay>
      <Suspense>
        <DialogRoot isOnTop={isUp} onBack={leave} style={commonStyles.passesTouches}>
          <LazySheet {...rest} isOpen={isUp} onClosed={onClosed} />
        </DialogRoot>
      </Suspense>
    </Overlay>
  );
});
