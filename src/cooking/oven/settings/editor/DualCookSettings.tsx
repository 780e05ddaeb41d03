/*
 * Formats the whole cook once, then renders a card for each cooking function and, below the cards,
 * rows for settings that aren't tied to a single card. A card reports just the kind of setting
 * that was pressed, and the index is added here before the change goes to the parent. The probe's
 * removal temperature and rest time are in a collapsible list that exists only with a probe.
 * Whether that list is open is the only state kept here.
 */
import { View } from 'react-native';
import Animated, { LinearTransition } from 'react-native-reanimated';
import type { TempUnit } from '@/base/temperatureUnit';
import { ListItem } from '@/ui/design/controls/ListItem';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { OnOffButton } from '@/ui/shared/buttons/OnOffButton';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { formatCookingSettingsValues } from '../displayValues';
import type { OvenCookSettings } from '../types';
import { DualCookCard, type DualCookCardProps } from './DualCookCard';
import { useSettingTexts } from './settingTexts';
import type { SettingKind } from './useSettingChanges';

/**
 * `activeCookIndex` also controls the autostart button: undefined and 0 leave it enabled, 1
 * disables it.
 */
export interface DualCookDisplayProps extends Pick<DualCookCardProps, 'hasBorder' | 'activeCookIndex'> {
  /** Additional props for the card of each cooking function. */
  setupCardProps?: readonly DualCookCardProps['setupCardProps'][];
}

interface Props extends DualCookDisplayProps {
  cookSettings: OvenCookSettings;
  tempUnit: TempUnit;
  hasProbe: boolean;
  /**
   * Has an effect only together with `activeCookIndex`, because a card uses it only if its own
   * index matches.
   */
  activeCookingTime?: number;
  /**
   * `methodIndex` is the position in `cooking_methods`, which is also the order of the cards.
   */
  changeSettings: (kind: SettingKind, methodIndex: number) => void;
  /**
   * Reached only if `keep_warm` is defined, since the row is left out otherwise. False still shows
   * the row, with the button off.
   */
  toggleKeepWarm: () => void;
  /**
   * Takes no index: the button shows `auto_start` of the last function, as that is the one that
   * can follow another.
   */
  toggleAutoStart: () => void;
  onLockedFanSpeedPress: () => void;
}

/**
 * Moves a card to its new place in 400 milliseconds. This depends on `method_id` as the key of
 * each card: with the index as key, functions that swap places would keep their views and nothing
 * would move. The ids must therefore differ within a cook.
 */
const changePlaces = LinearTransition.duration(400);

/** Settings of a cook with two cooking functions, one after the other. */
export function DualCookSettings({
  cookSettings,
  tempUnit,
  setupCardProps,
  changeSettings,
  toggleKeepWarm,
  toggleAutoStart,
  ...card
}: Props) {
  // `card` holds the props that aren't taken out above, and they are spread into each card. A prop
  // added to `Props` reaches the cards too unless it is destructured.
  const { t, isLarge, formatRest } = useSettingTexts(card.hasProbe);
  const styles = useStyles();
  const details = useBoolean();
  const { cooking_methods: methods, keep_warm: keepWarm, rest_time: restTime } = cookSettings;
  const formattedCookSettings = formatCookingSettingsValues({ cookSettings, tempUnit });
  // The probe's rows report this index, because the probe's target belongs to the function that
  // ends the cook. It is 1 for two functions.
  const last = methods.length - 1;
  return (
    <View>
      <View style={styles.cards}>
        {methods.map(({ method_id }, index) => (
          <Animated.View key={method_id} layout={changePlaces}>
            <DualCookCard
              {...card}
              cookSettings={cookSettings}
              formattedCookSettings={formattedCookSettings}
              settingsIndex={index}
              setupCardProps={setupCardProps?.[index]}
              changeSettings={(kind) => changeSettings(kind, index)}
            />
          </Animated.View>
        ))}
      </View>
      {card.hasProbe && (
        <>
          <ListItem
            hasPadding={!isLarge}
            title={t('AdvancedSettings')}
            hasBorder={false}
            rightIcon={{ name: details.value ? 'accordionClose' : 'accordionOpen' }}
            onPress={details.toggle}
          />
          <CollapsibleView isOpen={details.value}>
            <ListItem
              hasPadding={!isLarge}
              title={t('removeTemp')}
              rightText={formattedCookSettings.probe?.removeTemp}
              onPress={() => changeSettings('thermometer_remove_temp', last)}
            />
            <ListItem
              hasPadding={!isLarge}
              title={t('restTime')}
              rightText={formatRest(restTime)}
              onPress={() => changeSettings('thermometer_rest_time', last)}
            />
          </CollapsibleView>
        </>
      )}
      <ListItem
        hasPadding={!isLarge}
        title={t('autostartTitle')}
        description={t('autostartDescription')}
        hasBorder={card.hasProbe}
        rightComponent={
          <OnOffButton
            label={t('autostartTitle')}
            isOn={!!methods[last]?.auto_start}
            offVariant="quaternary"
            // Disabled while the second cooking function runs, because it has already started.
            disabled={!!card.activeCookIndex}
            onPress={toggleAutoStart}
          />
        }
      />
      {keepWarm !== undefined && (
        <ListItem
          hasPadding={!isLarge}
          title={t('keepWarm')}
          rightComponent={
            <OnOffButton
              label={t('keepWarm')}
              isOn={keepWarm}
              offVariant="quaternary"
              onPress={toggleKeepWarm}
            />
          }
        />
      )}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ cards: { gap: spacing.s } }));
