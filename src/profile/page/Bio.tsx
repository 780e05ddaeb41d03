import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { ignoreAddProfileBioCounterSelector } from '@/state/profile/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * If the user has left the page without adding a bio more often than this, they aren't asked again until the app
 * restarts.
 */
const MOST_IGNORED = 3;

interface Props {
  bio?: string;
  isOwn: boolean;
  onAdd: () => void;
}

/** A user's text about themselves. If it is missing on the signed-in user's own profile, they are asked to add it. */
export function Bio({ bio, isOwn, onAdd }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const styles = useStyles();
  const ignored = useAppSelector(ignoreAddProfileBioCounterSelector);
  if (!bio && !(isOwn && ignored <= MOST_IGNORED)) return null;
  return (
    <View style={styles.block}>
      <Typography role="heading" aria-level={2} variant="h6" color="text">
        {t(isOwn ? 'myBio' : 'bio')}
      </Typography>
      {bio ? (
        <View style={styles.frame}>
          <Typography variant="body2" color="text">
            {bio}
          </Typography>
        </View>
      ) : (
        <>
          <Typography variant="body2" color="text" textAlign="center">
            {t('addBioPrompt')}
          </Typography>
          <DeprecatedButton variant="outlined" onPress={onAdd}>
            {t('addBio')}
          </DeprecatedButton>
        </>
      )}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  block: { gap: spacing.sm, padding: spacing.sm },
  frame: {
    padding: spacing.sm,
    borderRadius: 8,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));
