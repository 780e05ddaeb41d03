import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';

interface Props {
  title: string;
  description?: string;
  /** The wheel, and further controls if the setting needs them. */
  children: ReactNode;
  /** Why the appliance didn't accept the last choice. */
  error?: string;
  /** Text of the left button, which closes the dialog. */
  cancelText: string;
  onCancel?: () => void;
  setText: string;
  isBusy?: boolean;
  onSet: () => void;
}

/** Dialog with a wheel for one setting of a cook. The parent closes it once the setting is accepted. */
export function WheelModal({
  title,
  description,
  children,
  error,
  cancelText,
  onCancel,
  setText,
  isBusy = false,
  onSet,
}: Props) {
  const hide = useDialogHide();
  const styles = useStyles();
  const set = usePressAfterRender(onSet);
  const cancel = () => {
    onCancel?.();
    hide();
  };
  return (
    <ModalComponent
      size={description ? 'xLarge' : 'large'}
      title={title}
      error={error}
      buttons={[
        { text: cancelText, onPress: cancel },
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
