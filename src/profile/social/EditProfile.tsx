import { type NavigationAction, usePreventRemove } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { GetProfilesDocument, UpdateUserProfileDocument } from '@/cloud/graphql/documents/profiles';
import { useMutation, useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useGoOn } from '@/navigation/useGoOn';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import type { ProfileImage } from '@/state/profile/actions';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { EditableAvatar } from './EditableAvatar';
import { BioField, UsernameField } from './fields';
import { useProfileSave } from './useProfileSave';
import { canSaveUsername, findCharacterMessage, findLengthMessage } from './username';

/** Changes the person's profile. */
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
  // What the person has typed lies over what is stored, which may still be on its way.
  const [typed, setTyped] = useState<{ username?: string; bio?: string }>({});
  const [isLeaving, setLeaving] = useState(false);
  const own = useOwnDialog();
  const isAsking = useRef(false);
  /** Where the person was going when they were asked. */
  const way = useRef<NavigationAction>(undefined);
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

  /** What isn't known yet would be sent as if it were empty. */
  function save() {
    if (isLoaded) profile.save();
  }
  function discard() {
    profile.choosePicture(undefined);
    setLeaving(true);
  }
  function ask(action?: NavigationAction) {
    const goOn = (answer: () => void) => () => {
      way.current = action;
      answer();
    };
    // A person who is signed out can't save, and isn't held.
    if (!isAuthenticated()) return goOn(discard)();
    if (isAsking.current) return;
    isAsking.current = true;
    const question = modalPortal.show('InfoModal', {
      title: tDialog('title'),
      description: tDialog('description'),
      buttons: [
        { text: tDialog('button1'), color: 'textPrimary', closeOnPress: true, onPress: goOn(discard) },
        { text: tDialog('button2'), color: 'textAccent', closeOnPress: true, onPress: goOn(save) },
      ],
    });
    // A save may end meanwhile, and the page with it.
    own(question).promise.then(() => {
      isAsking.current = false;
    });
  }
  // The phone's own ways back ask as well.
  usePreventRemove(isChanged && !isLeaving, ({ data: { action } }) => ask(action));
  // Only then nothing holds the screen back any more. It may be in the person's way while another page lies above it.
  const leave = useEffectEvent(() => way.current && navigation.dispatch(way.current));
  useEffect(() => {
    if (isLeaving) leave();
  }, [isLeaving]);
  useGoOn(isLeaving, () => {
    if (!way.current) navigation.navigate(SCREENS.PROFILE_PAGE);
  });
  const goBack = () => (isChanged ? ask() : discard());

  const wrong = findLengthMessage(username) ?? findCharacterMessage(username);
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
        // Empty fields would read as a profile without a name.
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
              profile.forgetErrors();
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
