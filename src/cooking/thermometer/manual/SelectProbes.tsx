import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { NoProbeCard } from '@/cooking/setup/NoProbeCard';
import { SelectedProbeCard } from '@/cooking/setup/SelectedProbeCard';
import { getProbeForAutoAssign } from '@/devices/cooks/thermometerCook';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { StatusEnum } from '@/state/device/connectivity';
import { modelNumberSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { ProbeEntry } from './probeEntry';

const CARD_WIDTH = 304;

interface Props {
  deviceId: string;
  preSelectedProbeAddress?: string;
  selectedProbes: readonly ProbeEntry[];
  setSelectedProbes: (probes: ProbeEntry[]) => void;
  isStartingCook: boolean;
}

/** Selection of the probes for a manual cook. The app chooses the first one. */
export function SelectProbes({
  deviceId,
  preSelectedProbeAddress,
  selectedProbes,
  setSelectedProbes,
  isStartingCook,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  const styles = useStyles();
  const { registeredList } = useSmartThermometer({ deviceId });
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const statuses = useConnectivity(modelNumber, ({ getProbeStatus }) =>
    Object.fromEntries(
      [...registeredList, ...selectedProbes].map(({ address = '' }) => [
        address,
        getProbeStatus(deviceId, address),
      ]),
    ),
  );

  const preselectedProbe = registeredList.find(
    ({ address }) => address && address === preSelectedProbeAddress,
  );
  const available = registeredList.filter(({ address = '' }) => statuses[address] === StatusEnum.Available);
  const candidate = preselectedProbe ?? getProbeForAutoAssign(available);
  const choose = useEffectEvent(() => {
    const { address, name } = candidate ?? {};
    if (address) setSelectedProbes([{ address, name, isAutoSelected: true }]);
  });
  const isEmpty = selectedProbes.length === 0;
  // Also choose the first probe if it connects only after the page has opened.
  const canPreselect = isEmpty && !!candidate;
  useEffect(() => {
    if (canPreselect) choose();
  }, [canPreselect]);

  function openDrawer() {
    logClick(SCREENS.THERMOMETER_MANUAL, {
      component_name: 'open_select_probes_drawer',
      feature_code: 'cook_control_manual',
      extra_attributes: { origin: 'manual_setup' },
    });
    modalPortal.show('SelectProbesDrawer', {
      deviceId,
      initialSelectedProbes: [...selectedProbes],
      onSelectProbes: setSelectedProbes,
    });
  }

  if (isEmpty) {
    return (
      <View style={styles.frame}>
        <NoProbeCard title={t('probeUnavailable')} subtitle={t('tapToSelectProbe')} onPress={openDrawer} />
      </View>
    );
  }
  return (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={[styles.frame, styles.cards]}
    >
      {selectedProbes.map((probe) => (
        <View key={probe.address} style={styles.card}>
          <ManualSelectedProbeCard
            {...probe}
            probeStatus={statuses[probe.address] ?? StatusEnum.Disconnected}
            isStartingCook={isStartingCook}
            onPress={openDrawer}
          />
        </View>
      ))}
      {selectedProbes.length < registeredList.length && (
        <View style={styles.card}>
          <SelectionCard
            isFullHeight={true}
            leftComponent={<Icon name="addCircle" size={32} color="textSecondary" />}
            title={t('addProbe')}
            titleColor="textSecondary"
            subtitle={t('addProbeDescription')}
            onPress={openDrawer}
          />
        </View>
      )}
    </ScrollView>
  );
}

interface CardProps extends ProbeEntry {
  probeStatus: StatusEnum;
  isStartingCook: boolean;
  onPress: () => void;
}

/** Keeps the probe's status while its cook is starting. Otherwise the probe would be shown as in use. */
export function ManualSelectedProbeCard({ isStartingCook, probeStatus, ...card }: CardProps) {
  const [shownStatus, setShownStatus] = useState(probeStatus);
  if (!isStartingCook && shownStatus !== probeStatus) setShownStatus(probeStatus);
  return <SelectedProbeCard {...card} probeStatus={shownStatus} />;
}

const useStyles = makeStyles(({ dimensions, spacing }) => ({
  frame: { paddingHorizontal: spacing.sm },
  cards: { gap: spacing.s, alignItems: 'stretch' },
  // On small phones, make the cards narrower, so that the second one is visible.
  card: { width: Math.min(CARD_WIDTH, dimensions.deviceWidth - 3 * spacing.sm) },
}));
