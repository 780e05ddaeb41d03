import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRecord } from '@/base/isRecord';
import { convertIosSmartPunctuation } from '@/base/text';
import { useHubAnswer } from '@/devices/management/useHubAnswer';
import { useSpokenNames } from '@/i18n/useSpokenNames';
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
import { SearchingRow } from './SearchingRow';

/** The cloud repeats the name that was sent; over Bluetooth hubs confirm it without one. */
function confirmsName(data: unknown, name: string): boolean {
  const [answer] = [data].flat();
  return !isRecord(answer) || answer.name === undefined || answer.name === name;
}

/** Gives a probe a new name while it sits in its hub. */
export function RenameProbeModal(props: DialogProps['RenameProbeModal']) {
  const { deviceId, probe, onRenameSuccess, onError } = props;
  const { address = '', name: currentName = '' } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'renameProbe' });
  const styles = useStyles();
  const hide = useDialogHide();
  const speak = useSpokenNames();
  const { updateProbeName } = useDevice({ deviceId }).deviceFunctions;
  const isDocked = useAppSelector((state) => isDockedSelector(state, { deviceId, probeAddress: address }));
  const isOtherDocked = useAppSelector((state) => deviceDockedListSelector(state, { deviceId }).length > 0);
  const { text, setText, isNameValid, countText, countTextColor } = useTextInput({ variant: 'probe' });
  const [error, setError] = useState('');

  const sentName = useRef('');
  const answer = useHubAnswer({
    deviceId,
    isDone: (data) => confirmsName(data, sentName.current),
    onDone: onRenameSuccess,
  });
  const lastFailure = useRef('');
  const tellFailure = useEffectEvent((failure: string) => {
    if (failure === lastFailure.current) return;
    lastFailure.current = failure;
    setError(failure);
    onError?.(failure);
  });
  useEffect(() => tellFailure(answer.error ?? ''), [answer.error]);

  const judge = () => {
    // What is too long is said above the field.
    if (!text.trim()) setError(t('nameError'));
    else if (isNameValid) setError('');
  };
  function type(next: string) {
    setText(next);
    // The error was about the name before.
    if (next.trim()) setError('');
  }
  function save() {
    if (answer.isBusy) return;
    judge();
    if (!isNameValid) return;
    const name = convertIosSmartPunctuation(text);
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
            onBlur={judge}
            onSubmitEditing={save}
            autoFocus={true}
            autoCorrect={false}
            icon="close"
            iconLabel={speak('erase')}
            onPressIcon={() => setText('')}
          />
        ) : (
          <>
            {isOtherDocked && (
              <Typography variant="body2" color="text" textAlign="center">
                {t('probeNotFound')}
              </Typography>
            )}
            <SearchingRow />
          </>
        )}
      </View>
    </ModalComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { gap: spacing.s } }));
