import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { logClick, logImpression } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useToafProbes } from '@/state/device/probeHooks';
import { probeSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { NearbyProbeCard } from './NearbyProbeCard';
import { NoRegisteredProbe } from './NoRegisteredProbe';
import { getImpressionParams, OVEN_PROBES, sortNearbyProbes } from './nearbyProbes';

/** Lets the user choose a probe near an oven. The oven searches for probes while the drawer is open. */
export function ScanProbesDrawer(props: DialogProps['ScanProbesDrawer']) {
  const { deviceId, initialSelectedProbe, estimatedCookingTime, analyticsComponentContent } = props;
  const { onProbeSelected, onProbeRemoved } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'probeModal' });
  const { dimensions } = useTheme();
  const textGrowth = useTextScale();
  const styles = useStyles();
  const hide = useDialogHide();
  const { scannedProbes, hasNoRegisteredProbes, isSearchOver } = useScan(deviceId);
  const initialAddress = initialSelectedProbe?.address;
  const initial =
    useAppSelector((state) => probeSelector(state, { probeAddress: initialAddress })) ?? initialSelectedProbe;
  const inUse = useAppSelector(
    (state) =>
      [initialAddress, ...scannedProbes.map(({ address }) => address)].filter(
        (address = '') => address && isProbeTaken(uniqueProcessesSelector(state), address),
      ) as string[],
    shallowEqual,
  );
  const probes = sortNearbyProbes(scannedProbes, { inUse, initial });

  const [screenName] = useState(() => getCurrentRoute()?.name ?? '');
  useImpressions(screenName, {
    probeCount: probes.length,
    showEmptyState: isSearchOver,
    hasNoRegisteredProbes,
    analyticsComponentContent,
  });
  const log = (component_name: string) =>
    logClick(screenName, {
      feature_code: OVEN_PROBES,
      component_name,
      component_content: analyticsComponentContent,
    });

  const [selected, setSelected] = useState(initialAddress);
  function choose(probe: ProbeRecord) {
    // Ignore the choice if another cook has taken the probe while a warning was open.
    if (isProbeTaken(uniqueProcessesSelector(getStore().getState()), probe.address ?? '')) return;
    setSelected(probe.address);
    onProbeSelected(probe);
    hide();
    log('probe_card_add');
  }
  function remove() {
    setSelected(undefined);
    onProbeRemoved?.();
    log('probe_card_remove');
  }
  const isSelectedInUse = selected !== undefined && inUse.includes(selected);
  const release = useEffectEvent(remove);
  useEffect(() => {
    if (isSelectedInUse) release();
  }, [isSelectedInUse]);

  const buttons: DrawerButton[] = [
    { children: t('closeButton'), variant: 'transparent', closeOnPress: true },
  ];
  if (selected) {
    buttons.unshift({
      children: t('removeButton'),
      variant: 'destructiveSecondaryOnSurface',
      onPress: remove,
    });
  }
  const hasList = probes.length > 0;
  useAnnounceMessage(isSearchOver && !hasList ? t('noProbesFound') : undefined);
  const isInvitation = hasNoRegisteredProbes && !hasList;
  const explanation = (
    <Typography variant="headline" color="textPrimary" textAlign="center" style={styles.explanation}>
      {t(isInvitation ? 'noProbesDescription' : 'description')}
    </Typography>
  );
  return (
    <DrawerComponent
      title={t(isInvitation ? 'noProbesTitle' : 'title')}
      buttons={buttons}
      {...(hasList && {
        disableBottomSheetView: true,
        enableDynamicSizing: false,
        snapPoints: [Math.min(dimensions.scaledHeight(LIST_HEIGHT) * textGrowth, dimensions.deviceHeight)],
      })}
    >
      {!hasList && explanation}
      {hasList ? (
        <DrawerScrollView style={styles.list} contentContainerStyle={styles.cards}>
          {explanation}
          {probes.map((probe) => (
            <NearbyProbeCard
              key={probe.address}
              probe={probe}
              isSelected={probe.address === selected}
              isInUse={inUse.includes(probe.address ?? '')}
              cookingTime={estimatedCookingTime}
              onChoose={choose}
            />
          ))}
        </DrawerScrollView>
      ) : isInvitation ? (
        <NoRegisteredProbe />
      ) : (
        <View style={styles.search}>
          {isSearchOver ? (
            <Icon name="missingProbe" size={SIGN_SIZE} color="textSecondary" />
          ) : (
            <Animation name="loading" style={styles.sign} />
          )}
          <Typography color="textSecondary" textAlign="center" aria-live="polite">
            {t(isSearchOver ? 'noProbesFound' : 'scanningDescription')}
          </Typography>
        </View>
      )}
    </DrawerComponent>
  );
}

/** If the oven hasn't found a probe after this time, the drawer says so. */
const SEARCH_MS = 10_000;

/** Makes the oven search for probes while the drawer is open. A search that was already running isn't stopped. */
function useScan(deviceId: string) {
  const { isScanning, startScanning, stopScanning, ...found } = useToafProbes({ deviceId });
  const [isSearchOver, setSearchOver] = useState(false);
  const [wasScanning] = useState(isScanning);
  useEffect(() => {
    const timer = setTimeout(() => setSearchOver(true), SEARCH_MS);
    if (!wasScanning) startScanning();
    return () => {
      clearTimeout(timer);
      if (!wasScanning) stopScanning();
    };
  }, [wasScanning, startScanning, stopScanning]);
  return { ...found, isSearchOver };
}

/** Logs each type of list once for analytics, such as `no_probe_found`. */
function useImpressions(screenName: string, seen: Parameters<typeof getImpressionParams>[0]) {
  const logged = useRef(new Set<string>());
  const params = getImpressionParams(seen);
  const { type } = params.extra_attributes;
  const log = useEffectEvent(() => {
    if (logged.current.has(type)) return;
    logged.current.add(type);
    logImpression(screenName, params);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each type
  useEffect(() => log(), [type]);
}

const LIST_HEIGHT = 500;
const SIGN_SIZE = 40;

const useStyles = makeStyles(({ spacing }) => ({
  explanation: { marginBottom: spacing.s },
  list: { flex: 1, marginBottom: spacing.sm },
  cards: { gap: spacing.s },
  search: { alignItems: 'center', gap: spacing.s, marginVertical: spacing.xl },
  sign: { width: SIGN_SIZE, height: SIGN_SIZE },
}));
