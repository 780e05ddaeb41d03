import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { usePressWithChoice } from '@/ui/shared/usePressWithChoice';

interface Props {
  title: string;
  description?: string;
  /** A wheel, and what belongs to it. */
  children: ReactNode;
  /** Why the appliance hasn't taken the last choice. */
  error?: string;
  /** What the left button says. It closes the dialog. */
  leaveText: string;
  onLeave?: () => void;
  setText: string;
  isBusy?: boolean;
  onSet: () => void;
}

/** The dialog in which one setting of a cook is chosen on a wheel. Its owner closes it when the setting has been taken. */
export function WheelModal({
  title,
  description,
  children,
  error,
  leaveText,
  onLeave,
  setText,
  isBusy = false,
  onSet,
}: Props) {
  const hide = useDialogHide();
  const styles = useStyles();
  const set = usePressWithChoice(onSet);
  const leave = () => {
    onLeave?.();
    hide();
  };
  return (
    <ModalComponent
      size={description ? 'xLarge' : 'large'}
      title={title}
      error={error}
      buttons={[
        { text: leaveText, onPress: leave },
        { text: setText, color: 'primary', onPress: set, disabled: isBusy, loading: isBusy },
      ]}
    >
      <ScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
        {description ? (
          <Typography variant="body2" color="text" textAlign="center">
            {description}
          </Typography>
        ) : null}
        {children}
      </ScrollView>
    </ModalComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { flexGrow: 1, justifyContent: 'center', gap: spacing.sm, paddingBottom: spacing.s },
}));
