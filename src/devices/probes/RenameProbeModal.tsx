/*
 * Lets the user type a name, sends it and waits until the answer confirms it. The field is shown
 * while the probe is docked; otherwise a request to insert the probe takes its place. Errors have
 * two sources, the check of the typed text and the outcome of the command. Both write to the same
 * error state, but just the failures of the command are passed on to onError.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRecord } from '@/base/isRecord';
import { convertIosSmartPunctuation } from '@/base/text';
import { useHubCommandOutcome } from '@/devices/management/useHubCommandOutcome';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { isDockedSelector } from '@/state/device/docks';
import { deviceDockedListSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useTextInput } from '@/ui/shared/forms/useTextInput';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { ProbeSearchRow } from './ProbeSearchRow';

/**
 * Whether the response confirms the new name. Responses through the cloud contain the name, those over Bluetooth don't.
 */
function confirmsName(data: unknown, name: string): boolean {
  // The answer may come alone or in an array, of which the first entry counts. For the name
  // 'Beef', [{ name: 'Beef' }] confirms, { name: 'Pork' } doesn't, and an answer without a name
  // does.
  const [answer] = [data].flat();
  return !isRecord(answer) || answer.name === undefined || answer.name === name;
}

/** Renames a probe while it sits in its hub. */
export function RenameProbeModal(props: DialogProps['RenameProbeModal']) {
  const { deviceId, probe, onRenameSuccess, onError } = props;
  const { address = '', name: currentName = '' } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'renameProbe' });
  const styles = useStyles();
  const hide = useDialogHide();
  const getAccessibleName = useAccessibilityNames();
  const { updateProbeName } = useDevice({ deviceId }).deviceFunctions;
  const isDocked = useAppSelector((state) => isDockedSelector(state, { deviceId, probeAddress: address }));
  // This matters while the probe itself isn't docked. An address in the list then belongs to
  // another probe.
  const isOtherDocked = useAppSelector((state) => deviceDockedListSelector(state, { deviceId }).length > 0);
  const { text, setText, isNameValid, countText, countTextColor } = useTextInput({ variant: 'probe' });
  const [error, setError] = useState('');

  // Holds the name as it was sent. The conversion in save can make it differ from the typed text,
  // so the answer is compared with this one.
  const sentName = useRef('');
  const answer = useHubCommandOutcome({
    deviceId,
    isDone: (data) => confirmsName(data, sentName.current),
    onDone: onRenameSuccess,
  });
  // Starts as the empty text that stands for no failure, so the first run of the effect ends
  // early. Otherwise, opening the dialog would call onError with an empty text and could wipe an
  // error that the caller still shows.
  const lastFailure = useRef('');
  const showFailure = useEffectEvent((failure: string) => {
    if (failure === lastFailure.current) return;
    lastFailure.current = failure;
    setError(failure);
    onError?.(failure);
  });
  // Runs again when the outcome's error changes, also back to none, which clears the message here
  // and at the caller.
  useEffect(() => showFailure(answer.error ?? ''), [answer.error]);

  const validateName = () => {
    // Show an error only for an empty name. If the name is too long, a text above the field already says so.
    if (!text.trim()) setError(t('nameError'));
    else if (isNameValid) setError('');
  };
  // Blank input leaves an existing error in place, as does the icon that erases the text, because
  // it calls setText directly.
  function type(next: string) {
    setText(next);
    // Remove the error when the user types another name.
    if (next.trim()) setError('');
  }
  // Submitting from the keyboard gets here without the button, so its disabled state doesn't help
  // and the busy and invalid cases are checked again. The validation runs before the return, so
  // that a blank name gets its message.
  function save() {
    if (answer.isBusy) return;
    validateName();
    if (!isNameValid) return;
    const name = convertIosSmartPunctuation(text);
    // Must be set before the command goes out, because isDone compares the answer with it.
    sentName.current = name;
    updateProbeName({ address, name, requestId: answer.makeRequestId() });
  }

  return (
    <ModalComponent
      title={currentName}
      titleTextTransform="none"
      subTitle={isDocked ? countText : undefined}
      subTitleColor={countTextColor}
      buttons={[
        { text: t('cancel'), onPress: hide },
        {
          text: t('save'),
          color: 'primary',
          disabled: !isDocked || !isNameValid || answer.isBusy,
          loading: answer.isBusy,
          onPress: save,
        },
      ]}
    >
      <View style={styles.content}>
        <Typography variant="caption" color="text" textAlign="center">
          {t(isDocked ? 'leaveProbe' : 'insertProbe')}
        </Typography>
        {isDocked ? (
          <DeprecatedTextInput
            accessibilityLabel={t('title')}
            placeholder={currentName}
            value={text}
            error={error}
            hasCaption={true}
            maxCaptionLines={2}
            editable={!answer.isBusy}
            onChangeText={type}
            onBlur={validateName}
            onSubmitEditing={save}
            autoFocus={true}
            autoCorrect={false}
            icon="close"
            iconLabel={getAccessibleName('erase')}
            onPressIcon={() => setText('')}
          />
        ) : (
          <>
            {isOtherDocked && (
              <Typography variant="body2" color="text" textAlign="center">
                {t('probeNotFound')}
              </Typography>
            )}
            <ProbeSearchRow />
          </>
        )}
      </View>
    </ModalComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { gap: spacing.s } }));
