/*
 * Asks for a new name for an appliance, stores it in the device state and goes back.
 * `useTextInput` holds the text and judges it, and its result controls the button, the error and
 * whether `confirm` does something.
 */
import { View } from 'react-native';
import { convertIosSmartPunctuation } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { TextInput } from '@/ui/design/controls/TextInput';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useTextInput } from '@/ui/shared/forms/useTextInput';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { SettingsProps } from './SettingsPage';

/** Renames an appliance. */
export function UpdateAppliance({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'updateAppliance' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const { setDeviceName } = useSliceActions('Device');
  const currentName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  // The field doesn't start with the current name, which only appears as the placeholder. The user
  // types the new name from scratch.
  const { text, setText, isNameValid, isLimitExceed, countText } = useTextInput();
  useCloseScreenWithAppliance(deviceId);

  // Called by the footer button and by the submit key of the keyboard. The button is disabled for
  // an invalid name but the key isn't, so the check is needed here too.
  function confirm() {
    if (!isNameValid) return;
    // iOS can replace typed quotes and dashes with typographic ones, so the text is converted
    // before it is stored. The validity check has run on the text as typed.
    setDeviceName({ deviceId, name: convertIosSmartPunctuation(text) });
    navigation.goBack();
  }

  // The count is shown below the field as a caption. Once the limit is exceeded, the same text is
  // passed as the error too.
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" />}
      footer={[{ children: t('button'), disabled: !isNameValid, onPress: confirm }]}
    >
      <View style={styles.form}>
        <Typography textAlign="center">{t('description')}</Typography>
        <TextInput
          accessibilityLabel={t('title')}
          placeholder={currentName}
          value={text}
          caption={countText}
          isCaptionBelow={true}
          error={isLimitExceed ? countText : undefined}
          onChangeText={setText}
          onSubmitEditing={confirm}
          autoFocus={true}
          autoCorrect={false}
        />
      </View>
    </ViewWrapper>
  );
}

/**
 * `flexGrow` lets the form fill the free height, so that `justifyContent` can centre it
 * vertically.
 */
const useStyles = makeStyles(({ spacing }) => ({
  form: { flexGrow: 1, justifyContent: 'center', gap: spacing.sm },
}));
