import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DialogFrame } from '@/ui/shared/modal/DialogFrame';

interface Props {
  isOpen: boolean;
  /** The phone's back button, or Escape. */
  onClose: () => void;
  children: ReactNode;
}

/** A page that a view opens over all screens without leaving its own. It fades in and out. */
export function FullScreenModal({ isOpen, onClose, children }: Props) {
  const styles = useStyles();
  const [isMounted, setMounted] = useState(isOpen);
  if (isOpen && !isMounted) setMounted(true);
  if (!isMounted) return null;
  return (
    <Overlay>
      <DialogFrame
        isOpen={isOpen}
        isCustom={true}
        entering="fade"
        exiting="fade"
        onClose={onClose}
        onHidden={() => setMounted(false)}
      >
        <View style={styles.page}>{children}</View>
      </DialogFrame>
    </Overlay>
  );
}

const useStyles = makeStyles(({ colors }) => ({ page: { flex: 1, backgroundColor: colors.bgMain } }));
