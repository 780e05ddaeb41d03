import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut, SlideInRight, SlideOutLeft } from 'react-native-reanimated';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { DonenessPicker, getMiddleIndex, toDonenessOption } from '@/cooking/setup/DonenessPicker';
import { NoProbeCard } from '@/cooking/setup/NoProbeCard';
import { SelectedProbeCard } from '@/cooking/setup/SelectedProbeCard';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { probeBatteryLevelSelector } from '@/state/device/probeSelectors';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { modelNumberSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenChange } from '@/ui/shared/SpokenChange';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import type { PresetsSelectionActions, PresetsSelectionState } from '../selection';
import { getParentPath } from '../treePaths';
import { type SelectProbeParams, useAssignProbe } from '../useAssignProbe';
import { PickerFrame } from './PickerFrame';

const FADE_MS = 500;

interface Props {
  deviceId: string;
  /** Address of the probe for which the user opened the presets. */
  probeAddress?: string;
  presetOptions: readonly CalculatorAppTree[];
  nodes: CalculatorNodes;
  presetsSelectionState: PresetsSelectionState;
  presetsSelectionActions: PresetsSelectionActions;
}

/** Lets the user choose the doneness and the probe of each food, one after another. */
export function ThermometerDonenessSelection({
  deviceId,
  probeAddress,
  presetOptions,
  nodes,
  presetsSelectionState: { howMany, multiPresetResults },
  presetsSelectionActions: {
    addMultiPresetResult,
    assignAllPresetResults,
    setHowMany,
    updateMultiPresetResult,
  },
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  // Continue with the same food if the user has opened the search and come back.
  const [foodNumber, setFoodNumber] = useState(Math.min(multiPresetResults.length + 1, howMany));
  const [index, setIndex] = useState(getMiddleIndex(presetOptions));
  const [{ probe: selected, isAutoSelected }, setSelected] = useState<SelectProbeParams>({
    isAutoSelected: false,
  });

  const donenessNode = presetOptions[index];
  const resultNode = nodes[donenessNode?.children?.[0] ?? ''];
  const results = getThermometerResults(resultNode);
  const { openSelectProbe, autoAssignProbe } = useAssignProbe({
    deviceId,
    currentResults: results,
    currentFoodNumber: foodNumber,
    multiPresetResults,
    selectedProbe: selected,
    howMany,
    updateMultiPresetResult,
    selectProbe: setSelected,
  });
  const getProbes = () => getRegisteredProbes(getStore().getState(), { deviceId });
  /** Selects the best probe that no other food has. */
  function assignFreeProbe(...others: (MultiPresetResult | undefined)[]) {
    const takenAddresses = [...others, ...multiPresetResults].map((food) => food?.probe?.address);
    autoAssignProbe(getProbes().filter(({ address }) => !takenAddresses.includes(address)));
  }

  const start = useEffectEvent(() => {
    if (!probeAddress || multiPresetResults.length > 0) return assignFreeProbe();
    const probe = getProbes().find(({ address }) => address === probeAddress);
    if (probe) setSelected({ probe: { probe }, isAutoSelected: true });
  });
  useEffect(() => start(), []);

  const isLastFood = foodNumber >= howMany;
  function addFoodAndContinue() {
    // Ignore further presses when all foods have been added, because their results are already opening.
    if (multiPresetResults.length >= howMany) return;
    addMultiPresetResult({
      probe: selected?.probe,
      probeNickname: selected?.nickname,
      resultNode,
      donenessNode,
    });
    if (isLastFood) return;
    setFoodNumber(foodNumber + 1);
    assignFreeProbe(selected);
  }

  function assignAll() {
    logEvent('times_temps.assign_doneness_to_all', {
      screen_name: SCREENS.PRESETS,
      feature_code: 'times_temps',
      component_name: 'preset_assign_doneness_to_all',
      preset_path: getParentPath(presetOptions[0]?.path ?? ''),
      how_many: howMany,
      doneness: donenessNode?.name ?? '',
    });
    const chosen = isAutoSelected ? undefined : selected;
    assignAllPresetResults(
      resultNode,
      donenessNode,
      chosen && { probe: chosen.probe, probeNickname: chosen.nickname },
    );
  }

  const hasMany = howMany > 1;
  const food = `${foodNumber} ${howMany}`;
  // The first food is shown without an animation.
  const [firstFood] = useState(food);
  const isNew = food !== firstFood;
  const otherButton =
    foodNumber === 1
      ? ({ variant: 'quaternary', share: 2, children: t('assignAllButton'), onPress: assignAll } as const)
      : ({
          variant: 'destructiveSecondary',
          share: 1,
          children: t('removeButton'),
          onPress: () => setHowMany(howMany - 1),
        } as const);
  return (
    <>
      <PickerFrame
        food={hasMany ? food : undefined}
        onNext={addFoodAndContinue}
        footer={
          <Animated.View
            key={food}
            entering={isNew ? SlideInRight : undefined}
            exiting={SlideOutLeft}
            style={styles.probe}
          >
            {selected ? (
              <ChosenProbeCard
                deviceId={deviceId}
                address={selected.probe.address ?? ''}
                name={selected.probe.name}
                nickname={selected.nickname}
                isAutoSelected={isAutoSelected}
                cookingTime={results.cook_settings.estimated_cooking_time}
                onPress={() => openSelectProbe('preset_doneness_select')}
              />
            ) : (
              <NoProbeCard
                title={t('probeUnavailable')}
                subtitle={t('tapToSelectAvailProbe')}
                onPress={() => openSelectProbe('preset_doneness_select')}
              />
            )}
          </Animated.View>
        }
        button={hasMany ? otherButton : undefined}
      >
        {hasMany && (
          <Animated.View
            key={food}
            entering={isNew ? FadeIn.duration(FADE_MS) : undefined}
            exiting={FadeOut.duration(FADE_MS)}
          >
            <Typography role="heading" variant="title2" textAlign="center">
              <Trans
                t={t}
                i18nKey="foodNumberTitle"
                values={{ food: results.name ?? '', number: foodNumber, total: howMany }}
                components={[<Typography key="total" color="textSecondary" />]}
              />
            </Typography>
          </Animated.View>
        )}
        <View>
          <DonenessPicker
            donenessOptions={presetOptions.map(toDonenessOption)}
            selectedDonenessIndex={index}
            onChangeDoneness={setIndex}
            accessibilityLabel={t('donenessTitle')}
          />
        </View>
      </PickerFrame>
      <SpokenChange text={`${results.name ?? ''} ${foodNumber}`} />
    </>
  );
}

interface CardProps {
  deviceId: string;
  address: string;
  name?: string;
  nickname?: string;
  isAutoSelected: boolean;
  /** In seconds. */
  cookingTime?: number;
  onPress: () => void;
}

function ChosenProbeCard({ deviceId, cookingTime, ...card }: CardProps) {
  const { address } = card;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const probeStatus = useConnectivity(modelNumber, ({ getProbeStatus }) => getProbeStatus(deviceId, address));
  const batteryLevel = useAppSelector((state) => probeBatteryLevelSelector(state, { probeAddress: address }));
  return (
    <SelectedProbeCard
      {...card}
      probeStatus={probeStatus}
      notEnoughBattery={!hasEnoughBattery({ batteryLevel, cookingTime, type: 'probe' })}
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  probe: { paddingHorizontal: spacing.sm },
}));
