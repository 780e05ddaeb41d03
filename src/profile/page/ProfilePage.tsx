import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { getInitials } from '@/base/text';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useRecipeDrawer } from '@/recipes/cards/useRecipeDrawer';
import { useSliceActions } from '@/state/access/hooks';
import { getSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DefaultError } from '@/ui/shared/fetch/DefaultError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ActivityPrivacySwitch } from './ActivityPrivacySwitch';
import { Bio } from './Bio';
import { NewestActivities } from './NewestActivities';
import { ProfileRecipes } from './ProfileRecipes';
import { Statistics } from './Statistics';
import { useViewedProfile, useViewedUser, type ViewedProfile } from './useViewedProfile';

interface Props {
  /** ID of the user. Defaults to the signed-in user. */
  route: { params?: { userId?: string } };
}

const AVATAR_SIZE = 'xLarge';

/** Public profile of a user, with their recipes and activities. */
export const ProfilePage = memo(function ProfilePage({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const navigation = useAppNavigation();
  const { incrementIgnoreAddProfileBioCounter } = useSliceActions('Profile');
  const { openDrawer, drawer } = useRecipeDrawer();
  const viewed = useViewedUser(route.params?.userId);
  const { userId, isOwn } = viewed;
  const { profile, isLoading, failure, isMissing } = useViewedProfile(viewed);

  function edit() {
    if (isMissing) navigation.navigate(SCREENS.SETUP_PROFILE, { origin: 'default' });
    else navigation.navigate(SCREENS.EDIT_PROFILE);
  }
  function goBack() {
    incrementIgnoreAddProfileBioCounter();
    navigation.goBack();
  }

  function renderPage() {
    if (failure) return <LoadFailure {...failure} />;
    if (isLoading) {
      return (
        <SkeletonLoader>
          <Loader variant={LoaderVariantEnum.ProfilePage} />
        </SkeletonLoader>
      );
    }
    if (!profile && !isMissing) return <DefaultError />;
    if (!isOwn && !profile?.is_activity_public) return <PrivateProfile profile={profile} />;
    return (
      <ScrollView>
        <ProfileSummary profile={profile} />
        {isOwn && !isMissing && <ActivityPrivacySwitch screenName={SCREENS.PROFILE_PAGE} />}
        <Bio bio={profile?.bio} isOwn={isOwn} onAdd={edit} />
        <Statistics profile={profile ?? {}} />
        <ProfileRecipes profile={profile ?? {}} isOwn={isOwn} onMorePress={openDrawer} />
        <NewestActivities userId={userId} isOwn={isOwn} />
        <View style={styles.end} />
      </ScrollView>
    );
  }
  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={
        <NavBar
          title={isOwn ? t('title') : undefined}
          leftComponent="backButton"
          onBackButtonPress={goBack}
          rightComponent={
            isOwn ? (
              <DeprecatedIconButton
                iconName="editSquare"
                size={24}
                color="neutral"
                accessibilityLabel={getAccessibleName('editProfile')}
                onPress={edit}
              />
            ) : undefined
          }
          hasBorderBottom={false}
        />
      }
    >
      {renderPage()}
      {drawer}
    </ViewWrapper>
  );
});

function ProfileSummary({ profile }: { profile?: Partial<ViewedProfile> }) {
  const styles = useStyles();
  return (
    <View style={styles.person}>
      <View aria-hidden={true} style={styles.circle}>
        <UserAvatar
          size={AVATAR_SIZE}
          uri={profile?.display_picture && profile.pictureSource?.uri}
          initials={getInitials(profile?.username)}
        />
      </View>
      <Typography role="heading" aria-level={1} variant="h2" color="text" textAlign="center">
        {profile?.username}
      </Typography>
    </View>
  );
}

function PrivateProfile({ profile }: { profile?: Partial<ViewedProfile> }) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const styles = useStyles();
  return (
    <ScrollView contentContainerStyle={styles.private}>
      <ProfileSummary profile={profile} />
      <Typography variant="body1" color="text" textAlign="center">
        {t('isPrivate')}
      </Typography>
      <DeprecatedIllustration name="largeLock" />
    </ScrollView>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  person: { alignItems: 'center', gap: spacing.sm, padding: spacing.sm },
  // Circle behind the profile picture. Visible if there is no picture.
  circle: { borderRadius: getSize(AVATAR_SIZE) / 2, backgroundColor: colors.surfacePrimaryCard },
  private: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
  },
  end: { height: 128 },
}));
