/*
 * Holds the small dialogs behind the rows of the "more" list and picks one by the row's key.
 * Renaming, volume, firmware news and the update needed for sharing are separate components that
 * get just the device id and read the rest from the store. The two firmware dialogs share one
 * hook, which either starts the update or leads to the Wi-Fi set-up. Apart from the volume dialog,
 * whose slider needs no confirmation button, they close themselves after the chosen action.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { convertIosSmartPunctuation } from '@/base/text';
import { VolumeSlider } from '@/devices/settings/VolumeSlider';
import { CookControlMoreListEnum } from '@/devices/sharing/cookControlMoreList';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceCategoryIdSelector,
  deviceManifestSelector,
  deviceNameSelector,
  isWifiConnectedSelector,
} from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTextInput } from '@/ui/shared/forms/useTextInput';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

type Props = DialogProps['CookControlMoreModal'];

const useTexts = () => useTranslation('portal', { keyPrefix: 'cookControlMoreModal' }).t;

/** Dialog that a row of the "more" list opens. */
export const CookControlMoreModal = memo(function CookControlMoreModal({ variant, deviceId }: Props) {
  // The components come from a table outside the render, so a dialog keeps its type, and with it
  // the text typed so far, when this one renders again. The variant must be a key of that table.
  const Dialog = dialogs[variant];
  return <Dialog deviceId={deviceId} />;
});

interface DialogOfDevice {
  deviceId: string;
}

/**
 * Serves both the appliance and the thermometer row. The current name is shown as a placeholder
 * and isn't put into the field, so saving needs a newly typed name.
 */
function RenameDialog({ deviceId }: DialogOfDevice) {
  const t = useTexts();
  const hide = useDialogHide();
  const getAccessibleName = useAccessibilityNames();
  const { setDeviceName } = useSliceActions('Device');
  const currentName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const categoryId = useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }));
  const { text, setText, isNameValid, countText, countTextColor } = useTextInput();
  // Text shown under the field. Empty means that there is no error.
  const [error, setError] = useState('');
  const title = t('deviceName', { shortCode: getShortCode(categoryId) });

  // Blank text, including spaces alone, sets the error, and a valid name clears it. Text that is
  // invalid for another reason leaves the error as it was; the save button stays disabled for it.
  const validateName = () => {
    if (!text.trim()) setError(t('nameError'));
    else if (isNameValid) setError('');
  };
  // Typing can clear the error but never sets it, so a user who empties the field to start again
  // isn't warned until leaving it or submitting.
  const type = (next: string) => {
    setText(next);
    if (next.trim()) setError('');
  };
  const save = () => {
    // The button is disabled for an invalid name, but the keyboard's submit key calls this too.
    // Without the check, it would save an invalid name and close the dialog.
    if (!isNameValid) {
      validateName();
      return;
    }
    setDeviceName({ deviceId, name: convertIosSmartPunctuation(text) });
    hide();
  };
  return (
    <ModalComponent
      size="small"
      title={title}
      titleTextTransform="none"
      subTitle={countText}
      subTitleColor={countTextColor}
      buttons={[
        { text: t('cancel'), onPress: hide },
        { text: t('save'), color: 'primary', disabled: !isNameValid, onPress: save },
      ]}
    >
      <DeprecatedTextInput
        accessibilityLabel={title}
        placeholder={currentName}
        value={text}
        error={error}
        hasCaption={true}
        onChangeText={type}
        onBlur={validateName}
        onSubmitEditing={save}
        autoFocus={true}
        autoCorrect={false}
        icon="close"
        iconLabel={getAccessibleName('erase')}
        onPressIcon={() => setText('')}
      />
    </ModalComponent>
  );
}

function VolumeDialog({ deviceId }: DialogOfDevice) {
  const t = useTexts();
  const styles = useStyles();
  return (
    <ModalComponent size="small" title={t('adjustVolume')}>
      <View style={styles.centre}>
        <VolumeSlider deviceId={deviceId} />
      </View>
    </ModalComponent>
  );
}

/**
 * Time in ms to wait before asking the devices service about an update. The service learns of it slightly later than
 * the appliance.
 */
const STATUS_DELAY_MS = 1000;

/**
 * Returns a function that updates the firmware. Without Wi-Fi, it opens the screen for connecting the appliance
 * instead.
 */
function useFirmwareUpdate(deviceId: string) {
  const hide = useDialogHide();
  const { ota, getOtaStatus } = useSliceActions('Device');
  const isOnWifi = useAppSelector((state) => isWifiConnectedSelector(state, { deviceId }));
  return () => {
    if (isOnWifi) {
      ota({ deviceId });
      // The timer isn't tied to the dialog, which closes right away, so the request still goes out
      // a second later. The last argument is handed to getOtaStatus when the timer fires.
      setTimeout(getOtaStatus, STATUS_DELAY_MS, deviceId);
    } else {
      navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId });
    }
    // Runs in both cases, so the dialog doesn't stay open above the set-up screen.
    hide();
  };
}

function FirmwareDialog({ deviceId }: DialogOfDevice) {
  const t = useTexts();
  const hide = useDialogHide();
  // The update starts when the button is pressed; calling the hook merely prepares the function.
  const update = useFirmwareUpdate(deviceId);
  const manifest = useAppSelector((state) => deviceManifestSelector(state, { deviceId }));
  return (
    <ModalComponent
      size="large"
      title={t('whatsNew')}
      description={manifest?.description ?? ''}
      buttons={[
        { text: t('notNow'), onPress: hide },
        { text: t('update'), color: 'primary', onPress: update },
      ]}
    />
  );
}

/** Offers a firmware update, because older firmware doesn't support sharing. */
function UpdateToShareDialog({ deviceId }: DialogOfDevice) {
  // The texts come from another group than those of the other dialogs here, hence no useTexts.
  const { t } = useTranslation('portal', { keyPrefix: 'updateFirmwareModal' });
  const hide = useDialogHide();
  const update = useFirmwareUpdate(deviceId);
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={t('description')}
      buttons={[
        { text: t('cancel'), color: 'neutral', onPress: hide },
        { text: t('update'), color: 'primary', onPress: update },
      ]}
    />
  );
}

const { Rename, ThermometerRename, Volume, FirmwareUpdate, ShareAppliance } = CookControlMoreListEnum;

/**
 * Maps a row's key to its dialog. A new row that opens this modal needs an entry here, since the
 * lookup above has no fallback. Sharing appears because its row ends up here when a cooker's
 * firmware lacks the feature.
 */
const dialogs = {
  [Rename]: RenameDialog,
  [ThermometerRename]: RenameDialog,
  [Volume]: VolumeDialog,
  [FirmwareUpdate]: FirmwareDialog,
  [ShareAppliance]: UpdateToShareDialog,
};

const useStyles = makeStyles(() => ({ centre: { flex: 1, alignItems: 'center', justifyContent: 'center' } }));
