/*
 * Lets the user tick some of a hub's probes and remove them after a confirmation.
 * `useProbeRemovals` holds the selection, the progress and the error, and this page shows them and
 * passes on the presses. The button opens a dialog, and only the dialog's own button starts the
 * removal. While that runs, the page's button is disabled, so a second removal can't be started
 * from it.
 */
import { SelectProbeActionsEnum } from '@/devices/sharing/permissions';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector, deviceRoleSelector, distinctNameSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { StyledCheckBox } from '@/ui/design/legacy/CheckBox';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { SettingsProps } from '../settings/SettingsPage';
import { ProbeRow } from './ProbeRow';
import { useProbeRemovals } from './useProbeRemovals';

/** Removes several probes at the same time, from a hub and the account. */
export function RemoveProbes({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'removeProbes' });
  // The dialog's texts are in another namespace than those of the page, hence the second
  // translation function.
  const { t: tQuestion } = useTranslation('portal', { keyPrefix: 'removeProbeModal' });
  const styles = useStyles();
  const translateError = useErrorTranslation();
  const own = useCloseDialogWithView();
  const hubName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  // Without this permission, only the button is disabled. The probes are still listed and can be
  // ticked.
  const { canWrite } = useRolePermission({ role });
  const { probes, chosen, isBusy, error, toggle, remove } = useProbeRemovals(deviceId);
  useCloseScreenWithAppliance(deviceId);

  // Removes the probes that are selected when the user confirms. The hub's list may change while the dialog is open.
  const removeChosen = useStableCallback(remove);
  // Asks before removing and names the probes by number. The store is read once, when the button
  // is pressed, so the page doesn't have to subscribe to the number of each probe.
  function showConfirmation() {
    const state = getStore().getState();
    // Joins the numbers for the question: p1 and p3 give "1, 3". A probe without a number is left
    // out of the text, but stays in the selection.
    const number = chosen
      .flatMap((probeAddress) => probeNumberSelector(state, { probeAddress }) ?? [])
      .join(', ');
    own(
      modalPortal.show('InfoModal', {
        title: tQuestion('title', { number }),
        subTitle: distinctNameSelector(state, { deviceId }),
        description: tQuestion('description', { number }),
        buttons: [
          { text: tQuestion('cancel'), color: 'neutral', closeOnPress: true },
          { text: tQuestion('remove'), color: 'danger', closeOnPress: true, onPress: () => removeChosen() },
        ],
      }),
    );
  }

  // An error is hidden while a removal is running, so that the message of a failed attempt doesn't
  // stay visible during the next one. The button needs three things: a selection, no running
  // removal and the permission.
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      error={isBusy ? undefined : translateError(error)}
      errorPosition="bottom"
      footer={[
        {
          children: t('button'),
          disabled: chosen.length === 0 || isBusy || !canWrite(SelectProbeActionsEnum.ProbeRemove),
          loading: isBusy,
          onPress: showConfirmation,
        },
      ]}
    >
      <Typography variant="body2" color="neutral" textAlign="center" style={styles.description}>
        {t('description')}
      </Typography>
      <Header type="tertiary" title={hubName} backColor="bgMain" />
      {probes.map((address) => {
        // Used for both the drawn box and `aria-checked`, so that screen readers announce the
        // state that is visible.
        const isChecked = chosen.includes(address);
        return (
          <ProbeRow
            key={address}
            address={address}
            role="checkbox"
            aria-checked={isChecked}
            actionElement={<StyledCheckBox isChecked={isChecked} />}
            onPress={() => toggle(address)}
          />
        );
      })}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ description: { margin: spacing.sm } }));
