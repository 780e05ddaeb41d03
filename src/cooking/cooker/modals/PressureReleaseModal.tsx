/*
 * Shows the pressure release modes as cards and hands the pressed one to `onSuccess`. Nothing is
 * written to the store here, so the caller must apply the mode. The dialog closes on a choice, or
 * without one when the cook of `deviceId` begins, ends or is replaced.
 */
import { ScrollView } from 'react-native';
import { PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { PRESSURE_RELEASE_ICON_MAP } from '@/cooking/cooker/cookerIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CardGrid, CookingMethodIconCard } from './CookingMethodIconCard';
import { useCloseOnCookChange } from './useCloseOnCookChange';

const modes = [PRESSURE_RELEASE.QUICK, PRESSURE_RELEASE.PULSE, PRESSURE_RELEASE.NATURAL];

/**
 * `initialPressureRelease` only marks a card. Pressing the marked card still calls `onSuccess`
 * with the same mode.
 */
export function PressureReleaseModal({
  deviceId,
  initialPressureRelease,
  onSuccess,
}: DialogProps['PressureReleaseModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'pressureReleaseModal' });
  const hide = useDialogHide();
  useCloseOnCookChange(deviceId);
  const styles = useStyles();
  const choose = (mode: number) => {
    // Hide before the callback: `onSuccess` can then rely on this dialog already being in its
    // leaving phase, which a test checks. The callback runs in the same press, so the choice isn't
    // lost.
    hide();
    onSuccess(mode);
  };
  return (
    <ModalComponent size="medium" title={t('title')}>
      <ScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
        <Typography variant="body2" color="text" textAlign="center">
          {t('description')}
        </Typography>
        <CardGrid label={t('title')}>
          {modes.map((mode) => (
            <CookingMethodIconCard
              key={mode}
              title={t('pressureRelease', { pressureRelease: mode })}
              icon={PRESSURE_RELEASE_ICON_MAP[mode] ?? 'releaseQuick'}
              isSelected={mode === initialPressureRelease}
              onPress={() => choose(mode)}
            />
          ))}
        </CardGrid>
      </ScrollView>
    </ModalComponent>
  );
}

const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  content: { gap: deviceInfo.isSmallMobile ? spacing.m : spacing.sm },
}));
