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

/** The probes of a cook that is set up by hand. The first one is chosen by itself. */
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

  const wanted = registeredList.find(({ address }) => address && address === preSelectedProbeAddress);
  const available = registeredList.filter(({ address = '' }) => statuses[address] === StatusEnum.Available);
  const candidate = wanted ?? getProbeForAutoAssign(available);
  const choose = useEffectEvent(() => {
    const { address, name } = candidate ?? {};
    if (address) setSelectedProbes([{ address, name, isAutoSelected: true }]);
  });
  const isEmpty = selectedProbes.length === 0;
  // The first may be heard only after the page has opened.
  const isDue = isEmpty && !!candidate;
  useEffect(() => {
    if (isDue) choose();
  }, [isDue]);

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

/** While its own cook is being started a probe isn't shown as taken by another. */
export function ManualSelectedProbeCard({ isStartingCook, probeStatus, ...card }: CardProps) {
  const [held, setHeld] = useState(probeStatus);
  if (!isStartingCook && held !== probeStatus) setHeld(probeStatus);
  return <SelectedProbeCard {...card} probeStatus={held} />;
}

const useStyles = makeStyles(({ spacing }) => ({
  frame: { paddingHorizontal: spacing.sm },
  cards: { gap: spacing.s, alignItems: 'stretch' },
  card: { width: CARD_WIDTH },
}));
