import { useState } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/account/routing/useAuth';
import { AddUserProfileDocument, GetBasicProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useGraphqlClient, useMutation } from '@/cloud/graphql/hooks';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { logClick, logEvent } from '@/platform/analytics';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { EditableAvatar } from './EditableAvatar';
import { BioField, UsernameField } from './fields';
import { useProfileSave } from './useProfileSave';
import { canSaveUsername, findUsernameCharacterError, findUsernameLengthError } from './username';

export interface SetupProfileParams {
  /** Where the user comes from. The texts and the next screen depend on it. */
  origin?: 'signup' | 'comment' | (string & {});
  /** Whether to return to the comments, which are already open. */
  onCompletedGoBack?: boolean;
  /** Parameters of the comments screen that opens next. */
  recipeId?: string;
  focusKeyboard?: boolean;
}

const texts = {
  signup: { description: 'signUpDescription', placeholder: 'usernamePlaceholderSignUp' },
  comment: { description: 'commentDescription', placeholder: 'usernamePlaceholderComment' },
} as const;

/**
 * Screen for creating a profile with a name and a picture. It also asks for a bio, unless the user is signing up or
 * wants to comment.
 */
export function SetupProfile({ route }: { route: { params?: SetupProfileParams } }) {
  const { params = {} } = route;
  const { origin = 'default' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'setupProfile' });
  const { t: tError } = useTranslation('common', { keyPrefix: 'profileError' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const client = useGraphqlClient();
  const { handlePostSetupProfile } = useAuth({ screen: SCREENS.SETUP_PROFILE });
  const [isLeaving, setLeaving] = useState(false);
  const [isCreated, setCreated] = useState(false);
  const [username, setUsername] = useState('');
  const [bio, setBio] = useState('');
  const [lengthMessage, setLengthMessage] = useState<ReturnType<typeof findUsernameLengthError>>();

  const [addProfile, request] = useMutation(AddUserProfileDocument, {
    // Refetch this query even if no screen uses it, so that the next screen finds the new profile.
    refetchQueries: [{ query: GetBasicProfilesDocument }],
    onError: continueIfCreated,
    onCompleted: finishSetup,
  });
  const profile = useProfileSave({
    username,
    bio,
    send: (input) => addProfile({ variables: { profile: input } }),
    request,
  });

  async function finishSignUp() {
    if (isLeaving) return;
    setLeaving(true);
    await handlePostSetupProfile();
    setLeaving(false);
  }

  /**
   * Continues if the account already has a profile. The service refuses a second one, which also happens if only the
   * response to the first attempt was lost.
   */
  async function continueIfCreated() {
    const query = GetBasicProfilesDocument;
    const answer = await client.query({ query, fetchPolicy: 'network-only' }).catch(() => undefined);
    if (answer?.data?.profiles?.[0]?.username) finishSetup();
  }

  function finishSetup() {
    logEvent('user.profile.create', { origin, picture_type: profile.picture?.type });
    profile.choosePicture(undefined);
    if (origin === 'signup') finishSignUp();
    else setCreated(true);
  }
  useContinueWhenFocused(isCreated, () => {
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
  const wrong = lengthMessage ?? findUsernameCharacterError(username);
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
                onPress: finishSignUp,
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
            profile.clearErrors();
          }}
          onFocus={() => setLengthMessage(undefined)}
          onBlur={() => setLengthMessage(findUsernameLengthError(username))}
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
