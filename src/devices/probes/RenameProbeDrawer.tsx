/*
 * Lets the user pick a probe that sits in the hub, then hands it to the rename dialog. The list
 * follows the store, so a probe can appear while the drawer is open, and a searching row stands in
 * while there is none. A rename doesn't close the drawer, so another probe can follow, and errors
 * that the dialog reports are shown here, too.
 */
import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useProbeAssets } from '@/state/device/probeHooks';
import {
  accessoriesProbesSelector,
  probeNameSelector,
  probeNumberSelector,
  probeSelector,
} from '@/state/device/probeSelectors';
import { deviceDockedListSelector, deviceNameSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Header } from '@/ui/shared/screen/Header';
import { ProbeSearchRow } from './ProbeSearchRow';

/** Lists the registered probes in a hub's nests, to choose the one to rename. */
export function RenameProbeDrawer({ deviceId }: DialogProps['RenameProbeDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'renameProbe' });
  const styles = useStyles();
  const hide = useDialogHide();
  const hubName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  // The filter makes a new array on each run. shallowEqual compares the addresses in it, so the
  // drawer doesn't render again for store changes that leave the list alone. A docked probe
  // without a record counts as not registered.
  const addresses = useAppSelector((state) => {
    const probes = accessoriesProbesSelector(state);
    return deviceDockedListSelector(state, { deviceId }).filter((address) => probes[address]?.registered);
  }, shallowEqual);
  const [error, setError] = useState('');
  // Reads the record on the press, so the dialog gets the latest one without a subscription here.
  // Nothing opens if there is no record.
  const rename = (probeAddress: string) => {
    const probe = probeSelector(getStore().getState(), { probeAddress });
    // The dialog also reports an empty text when its failure goes away, which clears the error
    // shown here.
    if (probe) modalPortal.show('RenameProbeModal', { deviceId, probe, onError: setError });
  };
  return (
    <PortalDrawer
      title={t('title')}
      error={error}
      buttons={[{ text: t('done'), variant: 'text', color: 'text', onPress: hide }]}
    >
      <Typography variant="body2" color="text" textAlign="center" style={styles.description}>
        {t('description')}
      </Typography>
      {addresses.length === 0 ? (
        <ProbeSearchRow />
      ) : (
        <>
          <Header type="tertiary" title={hubName} />
          {addresses.map((address) => (
            <ProbeRow key={address} address={address} onPress={rename} />
          ))}
        </>
      )}
    </PortalDrawer>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ description: { marginBottom: spacing.sm } }));

interface RowProps {
  address: string;
  onPress: (address: string) => void;
}

/**
 * A component of its own, so that a row can call hooks for its address. In the loop over the list,
 * the number of hook calls would change with its length.
 */
function ProbeRow({ address, onPress }: RowProps) {
  const props = { probeAddress: address };
  const { probeIcon } = useProbeAssets(address);
  const name = useAppSelector((state) => probeNameSelector(state, props));
  // Selects a boolean instead of the number, so a change from one number to another doesn't matter
  // here. A number of 0 would count as present.
  const hasNumber = useAppSelector((state) => probeNumberSelector(state, props) !== undefined);
  // This return has to stay below the hooks, because they must run in the same order in each
  // render.
  if (!hasNumber) return null;
  return (
    <DeprecatedListItem
      description={name}
      meta={<DeprecatedIcon {...probeIcon} size={24} />}
      hasArrow={true}
      hasPadding={true}
      onPress={() => onPress(address)}
    />
  );
}
