/*
 * Shows the first cooking function of a cook as a column of rows: heat, then either the probe's
 * target or the time, then fan and keep warm. Values come from the formatted settings, and rows
 * without a value are left out. A press on a row reports the kind of setting with index 0, while
 * the fan control reports the chosen speed itself. The component stores only whether the probe's
 * advanced settings are open; the cook itself stays with the parent.
 */
import { View } from 'react-native';
import type { FanSpeed } from '@/base/catalogue/ovenCodes';
import type { TempUnit } from '@/base/temperatureUnit';
import { Button } from '@/ui/design/controls/Button';
import { ListCard } from '@/ui/design/controls/listCard/ListCard';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { SpacingName } from '@/ui/design/tokens/spacing';
import { OnOffButton } from '@/ui/shared/buttons/OnOffButton';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { getCookingFunctionSettings } from '../cookingFunctionSettings';
import { formatCookingSettingsValues } from '../displayValues';
import type { OvenCookSettings } from '../types';
import { ListCardLarge } from './ListCardLarge';
import { useSettingTexts } from './settingTexts';
import type { SettingKind } from './useSettingChanges';

export interface SingleCookDisplayProps {
  /** Whether the name of the cooking function is shown above its settings. */
  hasCookMethodTitle?: boolean;
  /**
   * A name from the theme's colours, looked up when the styles are made. `cardSpacing` is likewise
   * a name and not a number of pixels.
   */
  cardBackgroundColor?: ColorName;
  cardSpacing?: SpacingName;
}

interface Props extends SingleCookDisplayProps {
  cookSettings: OvenCookSettings;
  tempUnit: TempUnit;
  hasProbe: boolean;
  /**
   * Needs no index of the running function here, because there is just one that can run.
   */
  activeCookingTime?: number;
  changeSettings: (kind: SettingKind, methodIndex: number) => void;
  /**
   * Receives the speed directly, as the user picks it from a list. The card for two functions has
   * no room for a list and reports the kind `fan_speed_dual` instead.
   */
  setFanSpeed: (speed: FanSpeed, methodIndex: number) => void;
  toggleKeepWarm: () => void;
  /**
   * Called instead of `setFanSpeed` if the cooking function has no speeds to choose from.
   */
  onLockedFanSpeedPress: () => void;
}

/** Settings of a cook with one cooking function. */
export function SingleCookSettings({
  cookSettings,
  tempUnit,
  hasProbe,
  activeCookingTime,
  hasCookMethodTitle = false,
  cardBackgroundColor = 'surfacePrimaryCard',
  cardSpacing = 's',
  changeSettings,
  setFanSpeed,
  toggleKeepWarm,
  onLockedFanSpeedPress,
}: Props) {
  const { t, isLarge, ovenTemp, ovenIcon, formatLevel, formatRest, formatTime } = useSettingTexts(hasProbe);
  const styles = useStyles({ cardBackgroundColor, cardSpacing });
  const details = useBoolean();
  // Further functions would be ignored, so the caller has to use this component only for cooks
  // with one.
  const [method] = cookSettings.cooking_methods;
  const { cookingMethods, probe } = formatCookingSettingsValues({ cookSettings, tempUnit });
  const [shown] = cookingMethods;
  // Covers an empty list of functions. It has to come after the hooks, because React needs the
  // same hooks in each render.
  if (!method || !shown) return null;

  // Returns a handler, so `change('time')` can be passed as `onPress` and the press event is
  // dropped. The index is fixed at 0.
  const change = (kind: SettingKind) => () => changeSettings(kind, 0);
  // Shared by the rows for a temperature and for a level, which differ in title and handler.
  // `ovenIcon &&` keeps a missing icon undefined, as an object without a name would still count as
  // an icon in `ListCardLarge`.
  const heat = {
    overline: ovenTemp,
    overlineIcon: ovenIcon && { name: ovenIcon },
    containerStyle: styles.card,
  };
  // An undefined `keepWarm` removes the row, whereas false shows it with the button off.
  const { keep_warm: keepWarm, rest_time: restTime } = cookSettings;
  return (
    <View style={styles.cards}>
      {hasCookMethodTitle && <TitleHeader title={shown.name} />}
      {shown.targetCavityTemp && (
        <ListCardLarge {...heat} title={shown.targetCavityTemp} onPress={change('temp')} />
      )}
      {shown.tempLevel !== undefined && (
        <ListCardLarge
          {...heat}
          title={formatLevel(shown.tempLevel)}
          pressableType="highlight"
          onPress={change('temp_level')}
        />
      )}
      {hasProbe ? (
        <ListCardLarge
          overline={t('targetTemp')}
          overlineIcon={{ name: 'thermometer' }}
          title={probe?.targetTemp ?? ''}
          containerStyle={styles.card}
          onPress={change('thermometer_target_temp')}
          rightIcon={{ name: details.value ? 'accordionClose' : 'accordionOpen' }}
          rightIconLabel={t('AdvancedSettings')}
          onRightIconPress={details.toggle}
          showDropdown={details.value}
          subitems={[
            {
              title: t('removeTemp'),
              rightText: probe?.removeTemp,
              onPress: change('thermometer_remove_temp'),
            },
            {
              title: t('restTime'),
              rightText: formatRest(restTime),
              onPress: change('thermometer_rest_time'),
            },
          ]}
        />
      ) : (
        <ListCardLarge
          overline={t('time')}
          title={formatTime(method, activeCookingTime)}
          containerStyle={styles.card}
          onPress={change('time')}
        />
      )}
      {shown.fanSpeed && (
        <ListCard
          title={t('fan')}
          icon={isLarge ? undefined : { name: 'fanSpeed' }}
          containerStyle={styles.card}
          rightComponent={
            <Fan
              speed={shown.fanSpeed.key}
              options={getCookingFunctionSettings(method)?.fan_speed?.options}
              onChange={(speed) => setFanSpeed(speed, 0)}
              onLockedPress={onLockedFanSpeedPress}
            />
          }
        />
      )}
      {keepWarm !== undefined && (
        <ListCard
          title={t('keepWarm')}
          icon={isLarge ? undefined : { name: 'keepWarm' }}
          containerStyle={styles.card}
          onPress={toggleKeepWarm}
          rightComponent={
            <OnOffButton
              label={t('keepWarm')}
              isOn={keepWarm}
              offVariant="tertiaryOnSurface"
              onPress={toggleKeepWarm}
            />
          }
        />
      )}
    </View>
  );
}

interface FanProps {
  /**
   * Can be 0, which gets the neutral colours in the control instead of the accent.
   */
  speed: FanSpeed;
  /** Speeds that the user can choose. Undefined if the cooking function determines the speed. */
  options: readonly FanSpeed[] | undefined;
  onChange: (speed: FanSpeed) => void;
  onLockedPress: () => void;
}

/**
 * Has two forms. Without options it is a single button that shows the fixed speed, and with
 * options a segmented control. Both report to the parent and keep no selection of their own.
 */
function Fan({ speed, options, onChange, onLockedPress }: FanProps) {
  const { t } = useSettingTexts(false);
  const styles = useFanStyles();
  const format = (value: FanSpeed) => t(`common:fanSpeed.${value}`);
  // The button isn't disabled, because a press has to reach `onLockedPress` for the explanation.
  // An `activeOpacity` of 1 means that it doesn't dim like a button that changes something.
  if (!options) {
    return (
      <Button
        size="mini"
        variant="tertiaryOnSurface"
        activeOpacity={1}
        aria-label={`${format(speed)} ${t('fan')}`}
        onPress={onLockedPress}
        style={styles.locked}
      >
        {format(speed)}
      </Button>
    );
  }
  // Copied first, because `reverse` works in place and would reorder the list that the cooking
  // function's settings hold. If the options were 0, 1, 2, 3, the control would show 3, 2, 1, 0,
  // and speed 3 would be selected at index 0.
  const speeds = [...options].reverse();
  return (
    <View style={styles.speeds}>
      <SegmentedControls
        options={speeds.map(format)}
        selectedIndex={speeds.indexOf(speed)}
        onChange={(index) => {
          // The index counts in the reversed list, so it must be looked up in `speeds` and not in
          // `options`. The check is against undefined because speed 0 is a valid choice that a
          // truthiness check would drop.
          const chosen = speeds[index];
          if (chosen !== undefined) onChange(chosen);
        }}
        size="small"
        collapsible={true}
        backgroundColor="surfacePrimaryBackground"
        selectedColor={speed ? 'surfaceAccent' : 'surfaceSecondaryCard'}
        selectedTextColor={speed ? 'textTertiary' : 'textPrimary'}
        accessibilityLabel={t('fan')}
      />
    </View>
  );
}

/**
 * `speeds` is positioned absolutely so that the collapsible control can use the row's width
 * without pushing the title aside.
 */
const useFanStyles = makeStyles(({ spacing }) => ({
  // When opened, the row of speeds covers the title.
  speeds: { position: 'absolute', left: spacing.sm, right: spacing.sm },
  locked: { minWidth: 96 },
}));

/**
 * `Required` fits because the component fills in both defaults before it calls this hook.
 */
const useStyles = makeStyles(
  (
    { colors, spacing },
    {
      cardBackgroundColor,
      cardSpacing,
    }: Required<Pick<SingleCookDisplayProps, 'cardBackgroundColor' | 'cardSpacing'>>,
  ) => ({
    cards: { gap: spacing[cardSpacing] },
    // The minimum height makes all rows with a button equally high.
    card: { minHeight: 88, backgroundColor: colors[cardBackgroundColor] },
  }),
);
