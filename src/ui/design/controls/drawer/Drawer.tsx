import { memo, Suspense, useState } from 'react';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { DialogRoot } from './DialogRoot';
import { LateSheet } from './lateSheet';
import { Overlay } from './Overlay';
import type { SheetProps } from './Sheet';

export interface DrawerProps extends SheetProps {
  isOpen?: boolean;
  /** Called when the user has closed the sheet. The owner then clears `isOpen`. */
  onClose?: () => void;
}

/** The bottom sheet of a screen, which opens and closes it. It lies over all screens. */
export const Drawer = memo(function Drawer({ isOpen = false, onClose, ...rest }: DrawerProps) {
  // A closed sheet stays until it has gone down.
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
        <DialogRoot isOnTop={isUp} onBack={leave} style={commonStyles.letsThrough}>
          <LateSheet {...rest} isOpen={isUp} onClosed={onClosed} />
        </DialogRoot>
      </Suspense>
    </Overlay>
  );
});
