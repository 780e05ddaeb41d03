/*
 * Collects a name and, if the feature flag is on, a picture and notes, then posts them together
 * with the cook's settings. The form holds the name and notes, while the picture is separate local
 * state. Saving validates the form, dispatches the request, waits for the favourites to change,
 * reports the new ID and hides the drawer, in this order. The slice's `savingAppFave` blocks a
 * second request meanwhile and also decides whether the picture may be released.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { openImagePicker } from '@/platform/photos/imagePicker';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { savingAppFaveSelector } from '@/state/favorite/selectors';
import { useFlag } from '@/state/featureFlags/useFlag';
import { Button } from '@/ui/design/controls/Button';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { TextInput } from '@/ui/design/controls/TextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useForm } from '@/ui/shared/forms/useForm';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { awaitFavoritesChange } from './awaitFavoritesChange';
import { FAVORITE_NAME_MAX_CHAR, favoriteSchema } from './favoriteSchemas';

/**
 * Limits the input and appears in the counter below the field. Both count UTF-16 units, so an
 * emoji may count as two or more.
 */
const NOTES_MAX_CHAR = 500;
const PICTURE_SIZE = 80;

/** Saves a cook's settings as a favourite. Stays open until that has succeeded. */
export function SaveCookingSettingsDrawer({
  defaultName,
  defaultIcon,
  deviceId,
  favoriteData,
  onSaveSuccess,
}: DialogProps['SaveCookingSettingsDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'manualSetupFavoriteDrawer' });
  const { t: tSave } = useTranslation('portal', { keyPrefix: 'saveFavoriteDrawer' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const hide = useDialogHide();
  const hasMore = useFlag('cookControlRedesignFavorites');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { savingAppFave } = sliceState;
  // Starts with the given icon and is replaced if the user picks a photo. Without the feature flag
  // it can't be changed here, so the given icon is saved.
  const [picture, setPicture] = useState(defaultIcon);
  // Shorten the suggested name. If it were too long, the Save button would be disabled without an explanation.
  const form = useForm(favoriteSchema, {
    name: defaultName.slice(0, FAVORITE_NAME_MAX_CHAR).trim(),
    notes: '',
  });
  // Notes may be missing from the form's values, but the counter needs a string to read its
  // length.
  const { name, notes = '' } = form.values;

  // Keeps the full window overlay off as long as the drawer is mounted. Closing sets it to true,
  // whatever it was before.
  useEffect(() => {
    dialogs.setFullWindowOverlay(false);
    return () => dialogs.setFullWindowOverlay(true);
  }, []);

  // Only returns a cleanup, so nothing happens when a picture is set. The cleanup runs with the
  // old picture when another one replaces it, and with the current one when the drawer closes:
  // after picking A and then B, A is released at once and B on closing. The store is read inside
  // the cleanup, because `savingAppFave` from the render would be as old as the effect, which
  // doesn't run again when saving starts.
  useEffect(
    () => () => {
      // Free the browser's copy of the picture, unless the favourite is still being saved: the upload then needs it.
      if (picture && !savingAppFaveSelector(getStore().getState())) releasePhoto(picture);
    },
    [picture],
  );
  async function pickPicture() {
    // Without a photo, for example after cancelling, the current picture stays.
    const photo = await openImagePicker({});
    if (photo) setPicture(photo.path);
  }
  const save = () => {
    // The keyboard's submit key calls this as well, so the button's loading state alone wouldn't
    // prevent a second request.
    if (savingAppFave) return;
    form.submit(async (values) => {
      // The icon comes after the spread and so overrides one in `favoriteData`. Empty notes are
      // left out altogether, because spreading an empty string adds no key.
      sliceActions.postFavoriteCalculation({
        name: values.name,
        model_number: modelNumber,
        data: { ...favoriteData, icon: picture, ...(values.notes && { notes: values.notes }) },
      });
      // The request reports its outcome through the store, so wait for that here. On failure the
      // drawer stays open with the input kept, and the user can save again.
      const favorites = await awaitFavoritesChange();
      if (!favorites) return;
      // The first favourite in the list is taken as the new one, so this depends on the newest
      // coming first. If the list is empty, the drawer closes without reporting an ID.
      const [saved] = favorites;
      if (saved) onSaveSuccess(saved.favorite_calculation_id);
      hide();
    });
  };

  // The feature flag governs three parts: pressing the picture, the button below it and the notes.
  // The name field shows the full suggested name as its placeholder, although its initial value
  // may have been shortened. Cancelling hides the drawer even while a request is running.
  return (
    <DrawerComponent title={tSave('saveToFavorites')} avoidKeyboard={true}>
      <View style={styles.content}>
        <View style={styles.picture}>
          <PressableOpacity
            accessibilityLabel={hasMore ? t('editImage') : undefined}
            onPress={hasMore ? pickPicture : undefined}
            style={styles.plate}
          >
            {picture ? (
              <StyledImage
                source={{ uri: resizedImageUrl({ imageUrl: picture, size: '128' }) }}
                resizeMode="contain"
                style={styles.fill}
              />
            ) : (
              <Icon name="thermometer" size={32} />
            )}
          </PressableOpacity>
          {hasMore && (
            <Button variant="transparent" onPress={pickPicture}>
              {t('editImage')}
            </Button>
          )}
        </View>
        <TextInput
          caption={t('favoriteName')}
          accessibilityLabel={t('favoriteName')}
          placeholder={defaultName}
          value={name}
          onChangeText={(text) => form.setValue('name', text)}
          error={form.getError('name')}
          onSubmitEditing={save}
          autoCapitalize="sentences"
          autoCorrect={false}
          maxLength={FAVORITE_NAME_MAX_CHAR}
          showCharacterLimit={true}
          icon={name ? 'closeX' : undefined}
          iconLabel={getAccessibleName('clear')}
          onPressIcon={() => form.setValue('name', '')}
        />
        {hasMore && (
          <View>
            <TextInput
              caption={t('notes')}
              accessibilityLabel={t('notes')}
              placeholder={t('notesPlaceholder')}
              value={notes}
              onChangeText={(text) => form.setValue('notes', text)}
              autoCapitalize="sentences"
              multiline={true}
              maxLength={NOTES_MAX_CHAR}
              showCharacterLimit={false}
            />
            <View style={styles.underNotes}>
              <Typography variant="caption" color="textSecondary">
                {t('optional')}
              </Typography>
              <Typography variant="caption" color="textSecondary">
                {`${notes.length}/${NOTES_MAX_CHAR}`}
              </Typography>
            </View>
          </View>
        )}
        <View style={styles.buttons}>
          <LoadingButton
            variant="primary"
            size="large"
            isLoading={savingAppFave}
            disabled={!form.isValid}
            onPress={save}
          >
            {t('save')}
          </LoadingButton>
          <Button variant="transparent" size="large" onPress={hide}>
            {t('cancel')}
          </Button>
        </View>
      </View>
    </DrawerComponent>
  );
}

/**
 * A radius of half the size, 80 / 2 = 40, makes the plate a circle, and the hidden overflow clips
 * the picture to it.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  content: { gap: spacing.sm },
  picture: { alignItems: 'center', gap: spacing.s },
  plate: {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    borderRadius: PICTURE_SIZE / 2,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfacePrimaryBackground,
  },
  fill: { width: '100%', height: '100%' },
  underNotes: { flexDirection: 'row', justifyContent: 'space-between', paddingTop: spacing.s },
  buttons: { gap: spacing.s },
}));
