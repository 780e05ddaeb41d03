/*
 * Shows a warning row while the cloud client's status is DISCONNECTED, and nothing for other
 * statuses. A press on the row doesn't reconnect at once: it opens a dialog that explains the
 * problem, and only the dialog's primary button calls the reconnect function.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useCloudReconnect } from '@/state/hooks/useCloudReconnect';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Used for both the icon and the hit slop, so that the touch area is computed from the size that
 * is drawn.
 */
const ICON_SIZE = 16;

/** Shows that the cloud can't be reached, and lets the user reconnect. */
export function CloudStatus() {
  const { t } = useTranslation('portal', { keyPrefix: 'cloudConnection' });
  const styles = useStyles();
  const reconnect = useCloudReconnect();
  // The comparison happens inside the selector, so the component renders again only when this
  // boolean flips, not on changes between other statuses.
  const isDisconnected = useAppSelector((state) => clientStatusSelector(state) === ClientStatus.DISCONNECTED);
  // This return has to stay below the hooks, because React needs the same hooks to run in every
  // render, whether the row is visible or not.
  if (!isDisconnected) return null;

  // Both buttons close the dialog. The texts are translated when the row is pressed, so a dialog
  // that is already open keeps the texts it was given.
  function explain() {
    modalPortal.show('InfoModal', {
      size: 'small',
      title: t('title'),
      description: t('description'),
      buttons: [
        { text: t('notNow'), closeOnPress: true },
        { text: t('reconnect'), color: 'primary', closeOnPress: true, onPress: reconnect },
      ],
    });
  }
  return (
    <PressableOpacity onPress={explain} hitSlop={getHitSlop(ICON_SIZE)} style={styles.row}>
      <Typography variant="caption" color="danger" textAlign="center" style={styles.text}>
        Cloud Connection Failed
      </Typography>
      <DeprecatedIcon name="infoSquare" size={ICON_SIZE} color="danger" />
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
