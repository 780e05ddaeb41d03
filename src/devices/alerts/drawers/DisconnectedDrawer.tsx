/*
 * Explains a lost connection with an introduction, a list of things to check and a footer with
 * links to reconnect or contact support. `type` selects the texts and the spacing of the list. The
 * reachability at opening is kept and compared with the current one, so the drawer closes itself
 * only when the connection returns while it is open. Both links close the drawer before they act.
 */
import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { Trans } from '@/i18n/Trans';
import { toTitle } from '@/i18n/toTitle';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceNameSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { WarningDrawer } from './WarningDrawer';

/** Explains why a cook sends no reports: the phone has no connection, or the hub is out of reach. */
export const DisconnectedDrawer = memo(function DisconnectedDrawer({
  type,
  deviceId,
}: DialogProps['DisconnectedDrawer']) {
  // Most keys are built from `type`: `hub` gives `hubTitle`, `hubIntro` and `hubBullets`. A new
  // type needs all three texts. The button and the footer are shared.
  const { t } = useTranslation('portal', { keyPrefix: 'disconnectedDrawer' });
  const { screenType } = useTheme().deviceInfo;
  const { connect } = useSliceActions('Device');
  const { handleContactSupport } = useContactUs();
  const hide = useDialogHide();
  const hubName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isReachable = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  // Has no setter, so it keeps the value of the first render. If it is false and `isReachable`
  // turns true, the drawer closes. If it is true from the start, the drawer stays open until the
  // user closes it, even if the connection drops and returns.
  const [wasReachable] = useState(isReachable);
  // Close the drawer when the connection is back. On the cook's page behind it, the user may have to do something.
  const isOver = isReachable && !wasReachable;
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
  const styles = useStyles({ isSpaced: type === 'hub' });
  // `returnObjects` makes the translation return the array itself. The cast is needed because `t`
  // is typed to return text. Each bullet is also its own React key, so the bullets of a list must
  // differ.
  const bullets = t(`${type}Bullets`, { returnObjects: true }) as unknown as string[];
  // Returns a handler instead of running at once, so it can be passed to `onPress` directly.
  const leave = (next: () => void) => () => {
    hide();
    next();
  };
  // Has no text of its own: `Trans` fills it with the words inside the matching tag of `footer`.
  // Tags refer to components by position, so the order of the array below must match the
  // translations.
  const link = (key: string, onPress: () => void) => (
    <Typography key={key} variant="headline" color="textAccent" onPress={leave(onPress)} />
  );
  return (
    <WarningDrawer
      title={toTitle(t(`${type}Title`, { screenType }))}
      titleColor="textDestructiveSecondary"
      buttons={[{ children: t('button'), variant: 'transparent', closeOnPress: true }]}
    >
      <Typography variant="headline" style={styles.text}>
        {t(`${type}Intro`, { hubName, screenType })}
      </Typography>
      <View style={[styles.text, styles.bullets]}>
        {bullets.map((bullet) => (
          <View key={bullet} style={styles.bullet}>
            <Typography variant="headline">•</Typography>
            <Typography variant="headline" style={styles.bulletText}>
              {bullet}
            </Typography>
          </View>
        ))}
      </View>
      <Typography variant="headline" style={styles.text}>
        <Trans
          t={t}
          i18nKey="footer"
          components={[
            link('reconnect', () => connect({ deviceId, isReconnect: true })),
            link('support', handleContactSupport),
          ]}
        />
      </Typography>
    </WarningDrawer>
  );
});

/**
 * `bulletText` takes the rest of the row, so a long bullet wraps beside its dot and not under it.
 */
const useStyles = makeStyles(({ spacing }, { isSpaced }: { isSpaced: boolean }) => ({
  text: { alignSelf: 'stretch' },
  bullets: { gap: isSpaced ? spacing.s : 0 },
  bullet: { flexDirection: 'row', gap: spacing.s },
  bulletText: { flex: 1 },
}));
