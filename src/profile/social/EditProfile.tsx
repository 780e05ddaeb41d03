import { type NavigationAction, usePreventRemove } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { GetProfilesDocument, UpdateUserProfileDocument } from '@/cloud/graphql/documents/profiles';
import { useMutation, useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import type { ProfileImage } from '@/state/profile/actions';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { EditableAvatar } from './EditableAvatar';
import { BioField, UsernameField } from './fields';
import { useProfileSave } from './useProfileSave';
import { canSaveUsername, findUsernameCharacterError, findUsernameLengthError } from './username';

export function EditProfile() {
  const { t } = useTranslation('screens', { keyPrefix: 'editProfile' });
  const { t: tError } = useTranslation('common', { keyPrefix: 'profileError' });
  const { t: tDialog } = useTranslation('portal', { keyPrefix: 'editProfileModal' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const userId = useAppSelector(userIdSelector) ?? '';
  const query = useQuery(GetProfilesDocument, { freshness: 'current' });
  const { data, error } = query;
  const failure = useQueryFailure(query);
  const stored = data?.profiles?.[0];
  // Texts that the user has typed. They take precedence over the stored values, which may still be loading.
  const [typed, setTyped] = useState<{ username?: string; bio?: string }>({});
  const [isLeaving, setLeaving] = useState(false);
  const closeWithView = useCloseDialogWithView();
  const isDialogOpen = useRef(false);
  /** Navigation that waits until the user has decided whether to save. */
  const pendingNavigation = useRef<NavigationAction>(undefined);
  const { username = stored?.username ?? '', bio = stored?.bio ?? '' } = typed;

  const [updateProfile, request] = useMutation(UpdateUserProfileDocument, {
    refetchQueries: [{ query: GetProfilesDocument }],
    onError: () => undefined,
    onCompleted() {
      logEvent('user.profile.update', { picture_type: shown.type });
      discard();
    },
  });
  const isLoaded = Boolean(data?.profiles);
  const profile = useProfileSave({
    username,
    bio,
    existingPicture: stored?.picture ?? undefined,
    send: (input) => updateProfile({ variables: { user_id: userId, profile: input } }),
    request,
    otherError: isLoaded && error,
  });
  const shown: Pick<ProfileImage, 'type' | 'uri'> = profile.picture ?? {
    type: stored?.use_default_picture ? 'default' : 'upload',
    uri: stored?.pictureSource.uri ?? '',
  };

  const isChanged =
    username !== (stored?.username ?? '') || bio !== (stored?.bio ?? '') || profile.isPictureChanged;

  /** Does nothing until the profile has loaded. Otherwise unknown fields would be saved as empty. */
  function save() {
    if (isLoaded) profile.save();
  }
  function discard() {
    profile.choosePicture(undefined);
    setLeaving(true);
  }
  function confirmLeaving(action?: NavigationAction) {
    const leaveAfter = (choice: () => void) => () => {
      pendingNavigation.current = action;
      choice();
    };
    // A user who is signed out can't save, so let them leave.
    if (!isAuthenticated()) return leaveAfter(discard)();
    if (isDialogOpen.current) return;
    isDialogOpen.current = true;
    const question = modalPortal.show('InfoModal', {
      title: tDialog('title'),
      description: tDialog('description'),
      buttons: [
        { text: tDialog('button1'), color: 'textPrimary', closeOnPress: true, onPress: leaveAfter(discard) },
        { text: tDialog('button2'), color: 'textAccent', closeOnPress: true, onPress: leaveAfter(save) },
      ],
    });
    // Saving may end while the dialog is open. The dialog then closes together with the page.
    closeWithView(question).promise.then(() => {
      isDialogOpen.current = false;
    });
  }
  // Also ask if the user leaves with the phone's own back button or gesture.
  usePreventRemove(isChanged && !isLeaving, ({ data: { action } }) => confirmLeaving(action));
  // As soon as `isLeaving` is true, leaving is no longer prevented. Continue the interrupted navigation then, even if
  // another page is open above this one.
  const leave = useEffectEvent(
    () => pendingNavigation.current && navigation.dispatch(pendingNavigation.current),
  );
  useEffect(() => {
    if (isLeaving) leave();
  }, [isLeaving]);
  useContinueWhenFocused(isLeaving, () => {
    if (!pendingNavigation.current) navigation.navigate(SCREENS.PROFILE_PAGE);
  });
  const goBack = () => (isChanged ? confirmLeaving() : discard());

  const wrong = findUsernameLengthError(username) ?? findUsernameCharacterError(username);
  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} onBackButtonPress={goBack} />}
      title={{ label: t('title') }}
      error={profile.error}
      footer={[
        {
          children: t('button1'),
          disabled: !isLoaded || !canSaveUsername(username),
          loading: profile.isBusy,
          onPress: save,
        },
        { children: t('button2'), color: 'neutral', variant: 'text', onPress: goBack },
      ]}
    >
      {failure && !isLoaded ? (
        // Show the failure instead of empty fields, which would look like a profile without a name.
        <LoadFailure {...failure} />
      ) : (
        <View style={styles.fields}>
          <EditableAvatar
            uri={shown.uri}
            onPress={() => !profile.isBusy && navigation.navigate(SCREENS.UPDATE_PROFILE_PICTURE)}
          />
          <UsernameField
            value={username}
            onChangeText={(text) => {
              setTyped({ ...typed, username: text });
              profile.clearErrors();
            }}
            error={
              (stored || typed.username !== undefined) && wrong
                ? tError(wrong)
                : (profile.usernameError ?? '')
            }
          />
          <BioField value={bio} onChangeText={(text) => setTyped({ ...typed, bio: text })} />
        </View>
      )}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  fields: { gap: spacing.m, paddingVertical: spacing.s },
}));
