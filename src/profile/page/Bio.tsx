import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { ignoreAddProfileBioCounterSelector } from '@/state/profile/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** A person who has left the page more often without writing anything isn't asked again until the next start. */
const MOST_IGNORED = 3;

interface Props {
  bio?: string;
  isOwn: boolean;
  onAdd: () => void;
}

/** What people say about themselves. On one's own profile it asks for it. */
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
