import { memo, useRef, useState } from 'react';
import { View } from 'react-native';
import { GetProfilesDocument, UpdateUserProfileDocument } from '@/cloud/graphql/documents/profiles';
import { useMutation, useQuery } from '@/cloud/graphql/hooks';
import { useTranslation } from '@/i18n/useTranslation';
import type { ScreenName } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { Switch } from '@/ui/design/legacy/Switch';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { showFailure } from '@/ui/design/toast/showFailure';

/** Shows whether other users can see the user's activities, and changes it. */
export const ActivityPrivacySwitch = memo(function ActivityPrivacySwitch({
  screenName,
}: {
  screenName: ScreenName;
}) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const styles = useStyles();
  const { isPublic, setPublic } = usePrivacy();

  function press(index: number) {
    logClick(screenName, {
      component_name: 'profile_privacy_toggle',
      // Log the previous setting, not the new one.
      component_content: index === 1 ? 'private' : 'public',
      feature_code: 'profile',
    });
    setPublic(index === 1);
  }
  const header = t('activityPrivacySwitchHeader', { isPublic: t(isPublic ? 'public' : 'private') });
  return (
    <View style={styles.row}>
      <Typography variant="subhead1" color="text" style={styles.text}>
        {header}
      </Typography>
      <View style={styles.frame}>
        <Switch
          label={header}
          icons={[
            { icon: 'eyeOff', name: t('private'), color: isPublic ? 'text' : 'bgMain' },
            { icon: 'eyeOn', name: t('public'), color: isPublic ? 'bgMain' : 'text' },
          ]}
          pressedIndex={isPublic ? 1 : 0}
          backgroundColor={isPublic ? 'primary' : 'dropShadow'}
          onPressed={press}
        />
      </View>
    </View>
  );
});

/**
 * Returns the privacy setting and a function that changes it. A change shows immediately, and is undone with an error
 * message if the service refuses it. Changes are sent one after the other, so that the last one applies.
 */
function usePrivacy() {
  const userId = useAppSelector(userIdSelector) ?? '';
  const { data } = useQuery(GetProfilesDocument, { freshness: 'current' });
  const [update] = useMutation(UpdateUserProfileDocument);
  const [choice, setChoice] = useState<boolean>();
  const latestChoice = useRef<boolean>(undefined);
  const isSending = useRef(false);

  async function setPublic(isPublic: boolean) {
    setChoice(isPublic);
    latestChoice.current = isPublic;
    if (isSending.current) return;
    isSending.current = true;
    while (latestChoice.current !== undefined) {
      const next = latestChoice.current;
      latestChoice.current = undefined;
      try {
        await update({ variables: { user_id: userId, profile: { is_activity_public: next } } });
      } catch {
        // Only report the failure if no newer choice is waiting.
        if (latestChoice.current === undefined) showFailure('privacyNotChanged');
      }
    }
    isSending.current = false;
    setChoice(undefined);
  }
  return { isPublic: choice ?? data?.profiles?.[0]?.is_activity_public === true, setPublic };
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.sm },
  text: { flex: 1 },
  // Makes the switch visible on dark pages, because it is dark for a private profile.
  frame: { borderRadius: 6, ...border(0.5, 'solid', colors.borderPrimary) },
}));
