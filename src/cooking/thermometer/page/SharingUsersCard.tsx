/*
 * Shows who takes part in a shared cook and opens a drawer with all of them when pressed. It
 * normally stands for the whole group, but after useNewcomer finds a new user in the list, the
 * card shows just that person with a message for five seconds. Without users it renders nothing.
 */
import { memo, useEffect, useRef, useState } from 'react';
import type { SharedCookUser } from '@/devices/sharing/cookParticipants';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';

const ANNOUNCEMENT_MS = 5000;

interface Props {
  sessionId: string;
  deviceId: string;
}

/**
 * Returns a user who has joined the shared cook since this card first loaded the cook's users. Undefined again after a
 * while.
 */
function useNewcomer(users: readonly SharedCookUser[], isLoading: boolean): SharedCookUser | undefined {
  // Ids from the last loaded list. Undefined until the first list has loaded, so the users already
  // in that one aren't taken for newcomers.
  const seen = useRef<ReadonlySet<string | undefined>>(undefined);
  const [newcomer, setNewcomer] = useState<SharedCookUser>();
  useEffect(() => {
    if (isLoading) return;
    const known = seen.current;
    // Replaces the ids instead of adding to them, so someone who leaves and returns counts as new
    // again. The older set must be read first, or nobody would ever be new.
    seen.current = new Set(users.map(({ userId }) => userId));
    // Users without an id can't be recognised and are skipped. If several join at once, only the
    // first is announced: going from a to a, b, c finds b, and c is already known next time.
    const found = known && users.find(({ userId }) => userId && !known.has(userId));
    if (found) setNewcomer(found);
  }, [users, isLoading]);
  // Another newcomer within the five seconds clears the old timer and gets the full time.
  useEffect(() => {
    if (!newcomer) return;
    const timer = setTimeout(() => setNewcomer(undefined), ANNOUNCEMENT_MS);
    return () => clearTimeout(timer);
  }, [newcomer]);
  return newcomer;
}

export const SharingUsersCard = memo(function SharingUsersCard({ sessionId, deviceId }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const styles = useStyles();
  const { joinedCookUsers: users, isLoadingSessionsCookingHistory } = useDeviceSharing({ sessionId });
  const newcomer = useNewcomer(users, isLoadingSessionsCookingHistory);
  // The cook counts as over once the store has no process with the session's id.
  const isOver = useAppSelector((state) => !uniqueProcessSelector(state, { processId: sessionId }));
  if (users.length === 0) return null;

  // A newcomer's message takes precedence. Otherwise only a single user in a running cook gets a
  // label; for a group or a cook that is over it is false, and the accessible label consists of
  // the names alone.
  const label = newcomer ? t('joined') : users.length === 1 && !isOver && t('isCooking');
  const shown = newcomer ? [newcomer] : users;
  const names = shown.map(({ name }) => name).join(', ');
  return (
    <PressableOpacity
      aria-label={label ? `${names} ${label}` : names}
      onPress={() => modalPortal.show('SharedUserDrawer', { sessionId, deviceId, cookingUsers: users })}
      style={styles.row}
    >
      {newcomer ? (
        <UserAvatar uri={newcomer.picture} initials={newcomer.initials} size="xxSmall" />
      ) : (
        <MultipleUserAvatar
          userProfiles={users.map((user) => ({ ...user, userId: user.userId ?? '' }))}
          size="xxSmall"
        />
      )}
      {label ? (
        <Typography variant="subheadline" style={commonStyles.shrinks}>
          {label}
        </Typography>
      ) : null}
      <Icon name="forward" size={16} color="textPrimary" />
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
