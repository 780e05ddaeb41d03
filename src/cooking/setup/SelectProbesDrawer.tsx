/*
 * Shows a drawer with the probes of one hub and hands the chosen ones to `onSelectProbes` on
 * confirmation. Local state holds the selection, the nicknames and the probes that another food
 * holds, matched by probe address. A tap on a card goes through `request`, which either calls
 * `select` at once or asks for confirmation and then runs `release`. Selection and nicknames stay
 * local until the footer button is pressed, but a release reaches the caller immediately.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { DrawerKeyboardAwareScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { ProbeSelectionCard } from './ProbeSelectionCard';

type Props = DialogProps['SelectProbesDrawer'];
/**
 * `NonNullable` strips the `undefined` of the optional prop, which couldn't be indexed by number.
 */
type ProbeChoice = NonNullable<Props['initialSelectedProbes']>[number];

/**
 * Default for both probe lists. A module constant keeps the same reference on each render, which
 * an inline `[]` wouldn't.
 */
const NO_PROBES: ProbeChoice[] = [];

/**
 * Chosen probes A and B give `{ A: true, B: true }`. An address without an entry counts as not
 * selected.
 */
const getInitialSelectedProbes = (chosen: readonly ProbeChoice[]): Record<string, boolean> =>
  Object.fromEntries(chosen.map(({ address }) => [address, true]));

/**
 * Returns the probes' nicknames, keyed by address. For a probe that another food of the same set-up also uses, the
 * nickname from that food applies.
 */
const getInitialNicknames = (
  chosen: readonly ProbeChoice[],
  assigned: readonly ProbeChoice[],
): Record<string, string | undefined> =>
  Object.fromEntries([...chosen, ...assigned].map(({ address, nickname }) => [address, nickname]));

/** Lets the user choose a hub's probes for a cook and give them nicknames. */
export function SelectProbesDrawer({
  deviceId,
  initialSelectedProbes = NO_PROBES,
  singleSelect = false,
  title,
  subtitle,
  cookingTime,
  assignedProbes = NO_PROBES,
  onSelectProbes,
  removeAssignedProbe,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectProbesDrawer' });
  const { breakpoints } = useTheme();
  const styles = useStyles();
  const { sortedProbes } = useSmartThermometer({ deviceId });
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // Holds one status per entry of `sortedProbes`, in the same order, because the cards look it up
  // by index. Sorting or filtering just one of the two lists would give a card the status of
  // another probe.
  const statuses = useConnectivity(modelNumber, ({ getProbeStatus }) =>
    sortedProbes.map(({ address = '' }) => getProbeStatus(deviceId, address)),
  );
  // The initialisers run on mount only, so later prop changes don't overwrite what the user has
  // chosen or typed.
  const [selected, setSelected] = useState(() => getInitialSelectedProbes(initialSelectedProbes));
  const [nicknames, setNicknames] = useState(() =>
    getInitialNicknames(initialSelectedProbes, assignedProbes),
  );
  // Local copy, so that a release shows in the drawer without waiting for the parent to pass a new
  // list.
  const [assigned, setAssigned] = useState(assignedProbes);

  // Single select starts from an empty record: with A selected, choosing B gives `{ B: true }`
  // instead of `{ A: true, B: true }`. Deselecting stores false and keeps the key, which is why
  // the footer button looks for a true value and doesn't count keys.
  const select = (address: string, isSelected: boolean) =>
    setSelected((current) => ({ ...(singleSelect ? undefined : current), [address]: isSelected }));
  // Once the address has left `assigned`, its card loses the assigned name and further taps skip
  // the confirmation. The probe ends up selected, since that is what the tap asked for.
  function release(address: string) {
    removeAssignedProbe?.(address);
    setAssigned((current) => current.filter((choice) => choice.address !== address));
    select(address, true);
  }
  // For a probe that another food holds, nothing changes until the user confirms. The second
  // button just closes the message.
  const request = useStableCallback((address: string, isSelected: boolean) => {
    if (!assigned.some((choice) => choice.address === address)) return select(address, isSelected);
    modalPortal.show('InfoDrawer', {
      title: t('removeAssignedProbeTitle'),
      bodyText: t('removeAssignedProbeDescription'),
      buttons: [
        {
          children: t('removeAssignedProbeButton1'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: () => release(address),
        },
        { children: t('removeAssignedProbeButton2'), variant: 'transparent', closeOnPress: true },
      ],
    });
  });
  const rename = useStableCallback((address: string, nickname: string) =>
    setNicknames((current) => ({ ...current, [address]: nickname })),
  );
  // The result follows the order of `sortedProbes`, not of the taps: with A, B and C listed,
  // tapping C and then A returns A, C. Nicknames of unselected probes are left out here.
  const handleSelectProbes = () =>
    onSelectProbes?.(
      sortedProbes.flatMap(({ address = '', name }) =>
        selected[address] ? [{ address, nickname: nicknames[address], name }] : [],
      ),
    );

  // More than two probes add ten percentage points of height at each breakpoint, for example 90%
  // instead of 80% at `base`.
  const hasMany = sortedProbes.length > 2;
  const height = breakpoints.selectBreakpointValue({
    base: hasMany ? '90%' : '80%',
    md: hasMany ? '80%' : '70%',
    lg: hasMany ? '70%' : '60%',
  });
  return (
    <DrawerComponent
      title={title || t('title')}
      subtitle={subtitle || t('subtitle')}
      disableBottomSheetView={true}
      enableDynamicSizing={false}
      snapPoints={[height]}
      buttons={[
        {
          children: t(singleSelect ? 'selectOne' : 'selectMultiple'),
          variant: 'primary',
          disabled: !Object.values(selected).includes(true),
          closeOnPress: true,
          onPress: handleSelectProbes,
        },
      ]}
    >
      <DrawerKeyboardAwareScrollView style={styles.list} contentContainerStyle={styles.cards}>
        {sortedProbes.map((probe, index) => {
          const { address = '' } = probe;
          const status = statuses[index];
          return (
            status && (
              <ProbeSelectionCard
                key={address}
                {...{ deviceId, probe, singleSelect, cookingTime }}
                isSelected={!!selected[address]}
                nickname={nicknames[address] ?? ''}
                probeStatus={status}
                assignedName={assigned.find((choice) => choice.address === address)?.name}
                onSelect={request}
                onNicknameChange={rename}
              />
            )
          );
        })}
      </DrawerKeyboardAwareScrollView>
    </DrawerComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  list: { flex: 1, marginVertical: spacing.sm },
  cards: { gap: spacing.s },
}));
