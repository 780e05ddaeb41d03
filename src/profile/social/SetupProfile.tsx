import { useState } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/account/routing/useAuth';
import { AddUserProfileDocument, GetBasicProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useClient, useMutation } from '@/cloud/graphql/hooks';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useGoOn } from '@/navigation/useGoOn';
import { logClick, logEvent } from '@/platform/analytics';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { EditableAvatar } from './EditableAvatar';
import { BioField, UsernameField } from './fields';
import { useProfileSave } from './useProfileSave';
import { canSaveUsername, findCharacterMessage, findLengthMessage } from './username';

export interface SetupProfileParams {
  /** Where the person comes from, which says what is asked and what follows. */
  origin?: 'signup' | 'comment' | (string & {});
  /** Back to the comments that are open already. */
  onCompletedGoBack?: boolean;
  /** Both are for the comments that follow. */
  recipeId?: string;
  focusKeyboard?: boolean;
}

const texts = {
  signup: { description: 'signUpDescription', placeholder: 'usernamePlaceholderSignUp' },
  comment: { description: 'commentDescription', placeholder: 'usernamePlaceholderComment' },
} as const;

/** Makes the person's profile: a name, a picture and, unless something else waits, a few words. */
export function SetupProfile({ route }: { route: { params?: SetupProfileParams } }) {
  const { params = {} } = route;
  const { origin = 'default' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'setupProfile' });
  const { t: tError } = useTranslation('common', { keyPrefix: 'profileError' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const client = useClient();
  const { handlePostSetupProfile } = useAuth({ screen: SCREENS.SETUP_PROFILE });
  const [isLeaving, setLeaving] = useState(false);
  const [isMade, setMade] = useState(false);
  const [username, setUsername] = useState('');
  const [bio, setBio] = useState('');
  const [lengthMessage, setLengthMessage] = useState<ReturnType<typeof findLengthMessage>>();

  const [addProfile, request] = useMutation(AddUserProfileDocument, {
    // Also while nobody reads them, so that the next screen finds the new profile.
    refetchQueries: [{ query: GetBasicProfilesDocument }],
    onError: goOnIfMade,
    onCompleted: goOn,
  });
  const profile = useProfileSave({
    username,
    bio,
    send: (input) => addProfile({ variables: { profile: input } }),
    request,
  });

  async function leaveSignUp() {
    if (isLeaving) return;
    setLeaving(true);
    await handlePostSetupProfile();
    setLeaving(false);
  }

  /** An account has one profile. It is refused a second one also when only the answer to the first try was lost. */
  async function goOnIfMade() {
    const query = GetBasicProfilesDocument;
    const answer = await client.query({ query, fetchPolicy: 'network-only' }).catch(() => undefined);
    if (answer?.data?.profiles?.[0]?.username) goOn();
  }

  function goOn() {
    logEvent('user.profile.create', { origin, picture_type: profile.picture?.type });
    profile.choosePicture(undefined);
    if (origin === 'signup') leaveSignUp();
    else setMade(true);
  }
  useGoOn(isMade, () => {
    if (origin !== 'comment') navigation.replace(SCREENS.PROFILE_PAGE);
    else if (params.onCompletedGoBack) navigation.goBack();
    else navigation.replace(SCREENS.COMMENTS, { ...params });
  });

  function goBack() {
    logClick(SCREENS.SETUP_PROFILE, {
      screen_context: origin,
      component_name: 'cancel_button',
      feature_code: 'profile',
    });
    navigation.goBack();
  }

  const isBusy = profile.isBusy || isLeaving;
  const { description, placeholder } = texts[origin as keyof typeof texts] ?? {};
  const wrong = lengthMessage ?? findCharacterMessage(username);
  return (
    <ViewWrapper
      navBar={
        origin === 'signup' ? undefined : (
          <NavBar leftComponent="backButton" hasBorderBottom={false} onBackButtonPress={goBack} />
        )
      }
      title={{ label: t(origin === 'comment' ? 'createTitle' : 'title') }}
      titleWrapperHeight={90}
      error={profile.error}
      footer={[
        {
          children: t('button1'),
          disabled: !canSaveUsername(username),
          loading: isBusy,
          onPress: () => !isBusy && profile.save(),
        },
        ...(origin === 'signup'
          ? [
              {
                children: t('button2'),
                color: 'neutral',
                variant: 'text',
                disabled: isBusy,
                onPress: leaveSignUp,
              } as const,
            ]
          : []),
      ]}
    >
      {description && <Typography variant="headline">{t(description)}</Typography>}
      <View style={[styles.fields, description && styles.centered]}>
        <EditableAvatar
          uri={profile.picture?.uri}
          onPress={() => !isBusy && navigation.navigate(SCREENS.UPDATE_PROFILE_PICTURE)}
          shouldGetRandomIfNotDefined={true}
          onReceiveRandomProfilePicture={profile.choosePicture}
        />
        <UsernameField
          value={username}
          onChangeText={(text) => {
            setUsername(text);
            profile.forgetErrors();
          }}
          onFocus={() => setLengthMessage(undefined)}
          onBlur={() => setLengthMessage(findLengthMessage(username))}
          placeholder={t(placeholder ?? 'usernamePlaceholder')}
          caption={t('hint')}
          error={wrong ? tError(wrong) : profile.usernameError}
        />
        {!description && <BioField value={bio} onChangeText={setBio} placeholder={t('bioPlaceholder')} />}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  fields: { gap: spacing.m, paddingVertical: spacing.s },
  centered: { flexGrow: 1, justifyContent: 'center' },
}));
