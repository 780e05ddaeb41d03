/*
 * Shows a confirmation dialog for a choice in the preset tree and continues only if the user
 * agrees. The parent opens it by setting a prompt and closes it by removing the prompt. Proceeding
 * stores the wish not to be asked again, if ticked, and then passes the node's id back through
 * onProceed.
 */
import { useRef, useState } from 'react';
import { ScrollView } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { CheckBox } from '@/ui/design/legacy/CheckBox';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { type CalculatorCardModalType, getCalculatorCardModalData } from './cardPrompt';

export interface CardPrompt {
  /**
   * Selects the dialog's texts and is also the key under which "don't show again" is stored.
   */
  type: CalculatorCardModalType;
  /** The choice that needs the user's confirmation. */
  nodeId: string;
}

interface Props {
  prompt: CardPrompt | undefined;
  closeModal: () => void;
  onProceed: (nodeId: string) => void;
}

/** Asks for confirmation before a choice that needs special equipment. */
export function CalculatorCardModal({ prompt, closeModal, onProceed }: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'calculatorCardModal' });
  const styles = useStyles();
  const { setDoNotShowAgain } = useSliceActions('Calculator');
  // Keep the text while the dialog closes.
  const [shown, setShown] = useState(prompt);
  // Setting state during rendering makes React render again at once, so a new prompt never appears
  // with the previous text. An undefined prompt is skipped.
  if (prompt && prompt !== shown) setShown(prompt);
  // A ref is enough, because nothing drawn here depends on it.
  const isTicked = useRef(false);

  const { hasDoNotShowAgain, description, ...data } =
    getCalculatorCardModalData({
      type: shown?.type,
      onCancel: closeModal,
      onNextStep() {
        // While the dialog closes, its buttons are still there but the prompt is gone. A late
        // press must not proceed a second time.
        if (!prompt) return;
        if (isTicked.current) setDoNotShowAgain(prompt.type);
        onProceed(prompt.nodeId);
        closeModal();
      },
    }) ?? {};
  return (
    <DeprecatedModal
      {...data}
      size="large"
      isOpen={!!prompt}
      onBackdropPress={closeModal}
      onModalHide={() => {
        // Without this, a tick from a cancelled prompt would count for the next one.
        isTicked.current = false;
      }}
    >
      <ScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
        <Typography variant="body2" color="text" textAlign="center">
          {description}
        </Typography>
        {hasDoNotShowAgain && (
          <CheckBox
            isContentClickable={true}
            onChange={(isChecked) => {
              isTicked.current = isChecked;
            }}
          >
            <Typography variant="caption" color="text">
              {t('dontShow')}
            </Typography>
          </CheckBox>
        )}
      </ScrollView>
    </DeprecatedModal>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { flexGrow: 1, justifyContent: 'space-between', gap: spacing.sm },
}));
