/*
 * Draws a pressable row with the avatars and names of the people who took part in a cook, plus a
 * drawer that lists them one by one. Both parts read the same array, so they show the same people
 * in the same order. The only link between them is the local open flag: a press on the row sets
 * it, and the drawer's onClosed resets it.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import type { CookParticipant } from '@/history/records/cookParticipants';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';

/** Pictures of the users who cooked together. A press shows their names. */
export const CookedByUsersList = memo(function CookedByUsersList({
  userProfiles = [],
}: {
  userProfiles?: readonly CookParticipant[];
}) {
  const { t } = useTranslation('components', { keyPrefix: 'cookedByUsersList' });
  const styles = useStyles();
  // With large texts the names may wrap over several lines; otherwise they are cut off after one.
  const hasLargeTexts = useHasLargeTexts();
  const [isOpen, setOpen] = useState(false);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render. An empty or missing list draws nothing, not even the closed drawer.
  if (userProfiles.length === 0) return null;
  // In the joined names, flatMap flattens the empty array of a user without a username away, so
  // "A", none and "B" give "A, B" with no stray comma. The drawer still lists that user, with the
  // picture or initials.
  return (
    <>
      <PressableOpacity onPress={() => setOpen(true)} style={styles.row}>
        <View style={styles.people}>
          <MultipleUserAvatar userProfiles={userProfiles} size="small" />
          <View style={styles.names}>
            <Typography variant="overline" color="text">
              {t('cookedBy')}
            </Typography>
            <Typography variant="caption" color="text" numberOfLines={hasLargeTexts ? undefined : 1}>
              {userProfiles.flatMap(({ username }) => username || []).join(', ')}
            </Typography>
          </View>
        </View>
        <DeprecatedIcon name="right" size={24} color="text" />
      </PressableOpacity>
      <DeprecatedDrawer isOpen={isOpen} size="small" title={t('cookedBy')} onClosed={() => setOpen(false)}>
        {userProfiles.map(({ userId, username = '', picture, initials }) => (
          <DeprecatedListItem
            key={userId}
            description={username}
            meta={<UserAvatar size="xSmall" uri={picture ?? undefined} initials={initials} />}
          />
        ))}
      </DeprecatedDrawer>
    </>
  );
});

/**
 * The 85% width of people keeps room for the arrow at the right edge, and flex 1 confines the
 * names to what the avatars leave over.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginHorizontal: spacing.sm,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.bgContent,
  },
  people: { flexDirection: 'row', alignItems: 'center', gap: spacing.ml, width: '85%' },
  names: { flex: 1 },
}));
