/*
 * Explains indirect heat in a scrollable dialog, with the same texts as the drawer. Both buttons
 * end in `leave`, which hands the checkbox's state to the caller and hides the dialog; the second
 * one calls `onProceed` first.
 */
import { ScrollView } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DontShowAgain } from '@/ui/shared/dialogs/DontShowAgain';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Older version of `IndirectHeatDrawer`, as a dialog without a video. */
export function IndirectHeatModal({ onProceed, onClosed }: DialogProps['IndirectHeatModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'presetIndirectHeatInfoModal' });
  const hide = useDialogHide();
  const { value: isChecked, toggle } = useBoolean();
  const styles = useStyles();
  // Runs for both buttons, so `onClosed` gets the tick whether or not the user goes on.
  const leave = () => {
    onClosed(isChecked);
    hide();
  };
  // The order is `onProceed`, `onClosed`, then hiding. A caller that needs the tick while
  // proceeding doesn't have it yet, because it arrives with `onClosed`.
  const proceed = () => {
    onProceed();
    leave();
  };
  return (
    <ModalComponent
      title={t('title')}
      buttons={[
        { text: t('button1'), onPress: leave },
        { text: t('button2'), color: 'primary', onPress: proceed },
      ]}
    >
      <ScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
        <Typography variant="body2" color="text" textAlign="center">
          {t('description')}
        </Typography>
        <DontShowAgain isChecked={isChecked} onPress={toggle} />
      </ScrollView>
    </ModalComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { gap: spacing.sm, paddingBottom: spacing.s } }));
