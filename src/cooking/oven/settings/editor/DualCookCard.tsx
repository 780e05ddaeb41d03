/*
 * Maps one entry of a cook, chosen by `settingsIndex`, to the props of a `SetupCard`. The raw
 * settings decide which controls apply, and the formatted settings supply the temperatures and the
 * name. A press leaves through `changeSettings` with just the kind of setting, so the parent has
 * to know which card it came from. The component keeps no state of its own.
 */
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getCookingFunctionSettings } from '../cookingFunctionSettings';
import type { OvenCookDisplayValues } from '../displayValues';
import type { OvenCookSettings } from '../types';
import { SetupCard, type SetupCardProps } from './SetupCard';
import { useSettingTexts } from './settingTexts';
import type { SettingKind } from './useSettingChanges';

export interface DualCookCardProps {
  cookSettings: OvenCookSettings;
  /**
   * Must be formatted from the same `cookSettings`, because both lists are read at the same index.
   */
  formattedCookSettings: OvenCookDisplayValues;
  settingsIndex: number;
  hasProbe: boolean;
  hasBorder?: boolean;
  /** Props for `SetupCard` that override the props set by this component. */
  setupCardProps?: Partial<SetupCardProps>;
  /** Index of the running cooking function. */
  activeCookIndex?: number;
  /** Remaining seconds of the running cooking function. */
  activeCookingTime?: number;
  changeSettings: (kind: SettingKind) => void;
  onLockedFanSpeedPress: () => void;
}

/** Card for one of a cook's two cooking functions. */
export function DualCookCard({
  cookSettings,
  formattedCookSettings,
  settingsIndex,
  hasProbe,
  hasBorder = true,
  setupCardProps,
  activeCookIndex,
  activeCookingTime,
  changeSettings,
  onLockedFanSpeedPress,
}: DualCookCardProps) {
  const { t, ovenTemp, ovenIcon, formatLevel, formatTime } = useSettingTexts(hasProbe);
  const styles = useStyles({ hasBorder });
  const method = cookSettings.cooking_methods[settingsIndex];
  const shown = formattedCookSettings.cookingMethods[settingsIndex];
  // The hooks above have to run before this exit, since React needs the same hooks in each render.
  // An index without a cooking function shows nothing.
  if (!method || !shown) return null;

  const { name, targetCavityTemp, tempLevel, fanSpeed, transitionTemp = '' } = shown;
  const change = (kind: SettingKind) => () => changeSettings(kind);
  // Compared with undefined because 0 is a valid level and would fail a truthiness check.
  const hasLevel = tempLevel !== undefined;
  // With two functions, index 0 shows the transition temperature and index 1 the probe's target.
  const isLast = settingsIndex === cookSettings.cooking_methods.length - 1;
  // With options, a press asks for the next speed. Without them the button stays pressable, but
  // reports the press as locked.
  const hasFanOptions = !!getCookingFunctionSettings(method)?.fan_speed?.options;
  // Only the running function counts down. With `activeCookIndex` 0 and 20 seconds left, card 0
  // gets 20 and card 1 gets undefined, so card 1 shows its own set time.
  const remaining = settingsIndex === activeCookIndex ? activeCookingTime : undefined;
  const speed = fanSpeed && t(`common:fanSpeed.${fanSpeed.key}`);
  return (
    <SetupCard
      title={name}
      containerStyle={styles.card}
      leftCard={{
        overline: ovenTemp,
        icon: ovenIcon,
        text: hasLevel ? formatLevel(tempLevel) : targetCavityTemp,
        isHighlight: hasLevel,
        onPress: change(targetCavityTemp ? 'temp' : 'temp_level'),
      }}
      rightCard={
        hasProbe
          ? {
              overline: t(isLast ? 'targetTemp' : 'transitionTemp'),
              icon: 'thermometer',
              text: isLast ? formattedCookSettings.probe?.targetTemp : transitionTemp,
              onPress: change('thermometer_target_temp'),
            }
          : { overline: t('time'), text: formatTime(method, remaining), onPress: change('time') }
      }
      miniButton={
        speed
          ? {
              text: speed,
              'aria-label': `${speed} ${t('fan')}`,
              iconName: fanSpeed.icon.name,
              iconColor: 'color' in fanSpeed.icon ? fanSpeed.icon.color : undefined,
              variant: hasFanOptions ? 'quaternary' : 'tertiary',
              isHighlight: true,
              onPress: hasFanOptions ? change('fan_speed_dual') : onLockedFanSpeedPress,
            }
          : undefined
      }
      {...setupCardProps}
    />
  );
}

const useStyles = makeStyles(({ colors }, { hasBorder }: { hasBorder: boolean }) => ({
  card: border(hasBorder ? 0.5 : 0, 'solid', colors.borderPrimary),
}));
