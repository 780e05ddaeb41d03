/*
 * Shows a pressable warning while the store reports a time drift, and otherwise whatever the
 * caller passes as a fallback. Pressing the warning opens a dialog with an explanation and a way
 * to the settings. The row and the dialog take their texts from separate translation namespaces.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { openSettings } from '@/platform/permissions';
import { useAppSelector } from '@/state/access/hooks';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Also determines the extra touch area around the row, so the two change together.
 */
const ICON_SIZE = 16;
const color = 'textDestructionPrimary';

/**
 * Says that the phone's clock is wrong, which prevents the connection to the cloud. Shows `fallback` if the clock is
 * right.
 */
export function TimeDriftNotice({ fallback = null }: { fallback?: ReactNode }) {
  const { t } = useTranslation('components', { keyPrefix: 'timeDriftNotice' });
  const { t: tModal } = useTranslation('portal', { keyPrefix: 'timeDriftNoticeModal' });
  const styles = useStyles();
  // Must stay below the other hooks: an earlier return would change the number of hooks between
  // renders as soon as the drift appears or disappears.
  if (!useAppSelector(hasTimeDriftSelector)) return fallback;

  function explain() {
    // Both buttons close the dialog, and the second one also opens the settings, so no dialog is
    // left over when the user comes back.
    modalPortal.show('InfoModal', {
      title: tModal('title'),
      description: tModal('description'),
      size: 'large',
      buttons: [
        { text: tModal('button'), closeOnPress: true },
        { text: tModal('button2'), color: 'surfaceAccent', closeOnPress: true, onPress: openSettings },
      ],
    });
  }
  return (
    <PressableOpacity
      onPress={explain}
      hitSlop={getHitSlop(ICON_SIZE)}
      accessibilityLabel={t('title')}
      style={styles.row}
    >
      <Typography variant="subheadline" color={color} style={commonStyles.shrinks}>
        {t('title')}
      </Typography>
      <Icon name="infoSquare" size={ICON_SIZE} color={color} />
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
}));
