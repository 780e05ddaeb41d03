import { memo } from 'react';
import { View } from 'react-native';
import { joinNames } from '@/base/names';
import { getInitials } from '@/base/text';
import { GetProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useOwnProfile } from '@/cloud/signedInUser/useOwnProfile';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { hasProfilesSelector } from '@/state/featureFlags/profiles';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Shows the signed-in user: their public profile if there is one, otherwise their account. */
export const UserInfo = memo(function UserInfo() {
  const { t } = useTranslation('screens', { keyPrefix: 'preferences' });
  const styles = useStyles();
  const lines = useLineLimit();
  const navigation = useAppNavigation();
  const user = useAppSelector(userSelector);
  const hasProfiles = useAppSelector(hasProfilesSelector);
  const own = useOwnProfile(GetProfilesDocument, { skip: !hasProfiles });
  const profile = hasProfiles ? own.profile : undefined;
  const name = profile?.username || joinNames(user.first_name, user.last_name);

  if (hasProfiles && own.isLoading) {
    return (
      <View style={styles.placeholder}>
        <SkeletonLoader>
          <Loader variant="preferenceProfile" height={HEIGHT} />
        </SkeletonLoader>
      </View>
    );
  }

  function open() {
    if (!hasProfiles) return navigation.navigate(SCREENS.ACCOUNT_INFORMATION);
    own.whenKnown((hasName) => {
      if (hasName) navigation.navigate(SCREENS.PROFILE_PAGE);
      else navigation.navigate(SCREENS.SETUP_PROFILE, { origin: 'default' });
    });
  }

  return (
    <PressableOpacity onPress={open} style={styles.row}>
      <View aria-hidden={true}>
        <UserAvatar
          size="medium"
          uri={profile?.display_picture ? profile.pictureSource.uri : undefined}
          initials={getInitials(user.first_name, user.last_name) || getInitials(user.email)}
        />
      </View>
      <View style={styles.texts}>
        {name !== '' && (
          <Typography mode="bold" numberOfLines={lines(2)}>
            {name}
          </Typography>
        )}
        {hasProfiles ? (
          own.hasName === false && (
            <Typography variant="footnote" color="textAccent">
              {t('setupProfile')}
            </Typography>
          )
        ) : (
          <Typography variant="footnote" color="textSecondary">
            {user.email}
          </Typography>
        )}
      </View>
    </PressableOpacity>
  );
});

const HEIGHT = 96;

const useStyles = makeStyles(({ spacing }) => ({
  placeholder: { height: HEIGHT },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: HEIGHT,
    padding: spacing.sm,
  },
  texts: { flex: 1, gap: spacing.xs },
}));
