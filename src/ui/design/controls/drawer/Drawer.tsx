import { memo, Suspense, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lazyView } from '@/ui/design/controls/lazyView';
import { Overlay } from './Overlay';
import type { SheetProps } from './Sheet';

export interface DrawerProps extends SheetProps {
  isOpen?: boolean;
  /** Called when the user has closed the sheet. The owner then clears `isOpen`. */
  onClose?: () => void;
}

const Sheet = lazyView(() => import('./Sheet'));

/** The bottom sheet of a screen, which opens and closes it. It lies over all screens. */
export const Drawer = memo(function Drawer({ isOpen = false, onClose, ...rest }: DrawerProps) {
  // A closed sheet stays until it has gone down.
  const [isShown, setShown] = useState(isOpen);
  if (isOpen && !isShown) setShown(true);
  if (!isShown) return null;

  const onClosed = () => {
    setShown(false);
    if (isOpen) onClose?.();
  };
  return (
    <Overlay>
      <View role="dialog" aria-modal={true} style={styles.dialog}>
        <Suspense>
          <Sheet {...rest} isOpen={isOpen} onClosed={onClosed} />
        </Suspense>
      </View>
    </Overlay>
  );
});

const styles = StyleSheet.create({ dialog: { flex: 1, pointerEvents: 'box-none' } });
