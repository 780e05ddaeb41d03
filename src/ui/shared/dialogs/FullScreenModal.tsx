import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DialogFrame } from '@/ui/shared/modal/DialogFrame';

interface Props {
  isOpen: boolean;
  /** Called for the phone's back button and the Escape key. */
  onClose: () => void;
  children: ReactNode;
}

/** Covers all screens with a page of its own, without navigating. Fades in and out. */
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
