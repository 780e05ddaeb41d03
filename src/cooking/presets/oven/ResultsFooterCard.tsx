/*
 * Draws the footer below a preset's steps: a title, a warning if a required probe is still
 * missing, one settings card per cooking function, and a row of buttons for the probe, keep warm
 * and start. The cook's data and the handlers for presses come from the parent; the only state
 * held here is the measured width of the Start button. `useMethodCards` turns the raw settings
 * into cells of icons and texts, using formatted values for the user's temperature unit. Whether a
 * probe ends the cook decides which values those cells show.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { FanSpeed } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { formatCookingSettingsValues } from '@/cooking/oven/settings/displayValues';
import type { OvenCookSettings } from '@/cooking/oven/settings/types';
import { useTranslation } from '@/i18n/useTranslation';
import type { ProbeRecord } from '@/state/device/types';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Alert } from '@/ui/design/controls/Alert';
import { Icon } from '@/ui/design/controls/Icon';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { border, commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { type CardSetting, SettingCard } from '@/ui/shared/cards/SettingCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { KeepWarmButton } from './KeepWarmButton';
import { PresetProbeButton } from './PresetProbeButton';

interface Props {
  cookSettings: OvenCookSettings;
  disableStart: boolean;
  startIsLoading: boolean;
  /** Whether a probe can end the cook. */
  hasProbeOption: boolean;
  selectedProbe: ProbeRecord | undefined;
  /** Number of usable probes that the oven has found. */
  scannedProbesLength: number;
  disableProbePress: boolean;
  /** Whether only a probe can end the cook. */
  tempBasedOnly: boolean;
  /**
   * Only handed on to the drawer that the missing-probe warning opens.
   */
  selectedNodesNames: string;
  onStartPress: () => void;
  onKeepWarmPress: () => void;
  onSettingsCardPress: () => void;
  onProbePress: () => void;
}

/** Shows the settings of an oven's cook, and the button that starts it. */
export function ResultsFooterCard({
  cookSettings,
  disableStart,
  startIsLoading,
  hasProbeOption,
  selectedProbe,
  scannedProbesLength,
  disableProbePress,
  tempBasedOnly,
  selectedNodesNames,
  onStartPress,
  onKeepWarmPress,
  onSettingsCardPress,
  onProbePress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'timesTempsToafResults' });
  // The probe button takes up room in the row, so the Start button's minimum width depends on
  // whether that button is shown.
  const styles = useStyles({ hasProbeOption });
  // Keeps the button's width while a spinner replaces its label.
  const [startWidth, setStartWidth] = useState<number>();
  // A preset that only a probe can end shows food temperatures even before a probe is selected,
  // because a cooking time wouldn't end such a cook. For other presets, the cards change from
  // times to temperatures as soon as a probe is selected.
  const cards = useMethodCards(cookSettings, !!selectedProbe || tempBasedOnly);
  return (
    <ScreenFooter style={styles.card}>
      <ScrollView
        contentContainerStyle={[styles.content, startIsLoading && commonStyles.sent]}
        showsVerticalScrollIndicator={false}
      >
        <Typography variant="title3" color="textPrimary">
          {t('resultCardTitle')}
        </Typography>
        {tempBasedOnly && !selectedProbe && (
          <Alert
            variant="warning"
            title={t('linkProbeStatusCardTitle')}
            onPress={() =>
              modalPortal.show('LinkProbeRequiredDrawer', {
                selectedNodesNames,
                onSelectProbe: onProbePress,
              })
            }
          />
        )}
        {cards.map(({ id, title, settings }) => (
          <SettingCard
            key={id}
            title={title}
            settings={settings}
            backgroundColor="surfaceSecondaryCard"
            onPress={onSettingsCardPress}
          />
        ))}
        <View style={styles.buttons}>
          {hasProbeOption && (
            <PresetProbeButton
              selectedProbe={selectedProbe}
              hasDetected={scannedProbesLength > 0}
              isRequired={tempBasedOnly}
              disabled={disableProbePress}
              onPress={onProbePress}
            />
          )}
          <KeepWarmButton keepWarm={!!cookSettings.keep_warm} onPress={onKeepWarmPress} />
          <LoadingButton
            variant="primary"
            disabled={disableStart}
            isLoading={startIsLoading}
            aria-label={t('resultCardStartButton')}
            rightComponent={hasProbeOption ? undefined : <Icon name="playCircle" color="textTertiary" />}
            actionKey="start"
            onPress={onStartPress}
            onLayout={({ nativeEvent }) => {
              // Measure only while the label is visible. With a probe option the label is removed
              // during loading, and storing a width from then would overwrite the one that has to
              // be kept. Until the first layout the width is undefined, which leaves the size to
              // the other styles.
              if (!startIsLoading) setStartWidth(nativeEvent.layout.width);
            }}
            style={[styles.start, startIsLoading && { width: startWidth }]}
          >
            {startIsLoading && hasProbeOption ? undefined : t('resultCardStartButton')}
          </LoadingButton>
        </View>
      </ScrollView>
    </ScreenFooter>
  );
}

/** Returns a card for each cooking function, with its heat and the time or food temperature at which it ends. */
function useMethodCards(cookSettings: OvenCookSettings, isByProbe: boolean) {
  const { t } = useTranslation('common');
  // Fahrenheit is used as long as the setting has no value.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const { cookingMethods, probe } = formatCookingSettingsValues({ cookSettings, tempUnit });
  // If at least one function has a fan speed, every card gets a cell for it, filled or empty.
  const hasFan = cookingMethods.some(({ fanSpeed }) => fanSpeed);
  return cookSettings.cooking_methods.map(({ method_id: id, cooking_time }, index) => {
    // The formatted methods are matched to the raw ones by position, so both lists must keep the
    // same order. If an entry is missing, the empty object leaves its texts undefined instead of
    // throwing.
    const { name, tempLevel, targetCavityTemp, transitionTemp, fanSpeed } = cookingMethods[index] ?? {};
    // Compared with `undefined` and not tested for truthiness, so a level of 0 would still be
    // shown as a level.
    const heat = tempLevel === undefined ? targetCavityTemp : t(`tempLevel.${tempLevel}`);
    // Only the last function runs until the probe's target; each earlier one ends at its
    // transition temperature. With two functions, index 0 shows `transitionTemp` and index 1 shows
    // `probe.targetTemp`. With a single function, index 0 is already the last and shows the
    // target.
    const isLast = index === cookSettings.cooking_methods.length - 1;
    const settings: CardSetting[] = isByProbe
      ? [
          {
            icon: { name: 'thermometer' },
            title: isLast ? probe?.targetTemp : transitionTemp,
            isWideText: true,
          },
          { icon: { name: 'miniOven' }, title: heat },
        ]
      : [
          { icon: { name: 'temperature' }, title: heat },
          { icon: { name: 'time' }, title: t('cookTime', { val: cooking_time ?? 0 }), isWideText: true },
        ];
    // `fanSpeed` is an object, so a fan that is switched off still passes this check and gets its
    // icon, in the disabled colour. The cell has no title, so `iconLabel` carries the speed in
    // words.
    if (fanSpeed) {
      const color = fanSpeed.key === FanSpeed.Off ? 'textDisabled' : 'surfaceAccent';
      const iconLabel = `${t(`fanSpeed.${fanSpeed.key}`)} ${t('components:toafCookSettings.fan')}`;
      settings.push({ icon: { name: fanSpeed.icon.name, color }, iconLabel });
    } else if (hasFan) {
      // An empty cell keeps temperatures and times aligned.
      settings.push({});
    }
    return { id, title: name, settings };
  });
}

/**
 * The minimum width of the Start button is scaled from 90 if the probe button shares the row, and
 * from 144 otherwise.
 */
const useStyles = makeStyles(
  ({ colors, dimensions, spacing }, { hasProbeOption }: { hasProbeOption: boolean }) => ({
    // Leaves room for the preparation steps above the card. If the card's texts are large, they can be scrolled.
    card: {
      maxHeight: '70%',
      borderTopLeftRadius: spacing.radiiCornerRadius,
      borderTopRightRadius: spacing.radiiCornerRadius,
      backgroundColor: colors.surfacePrimaryCard,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    content: { gap: spacing.s, padding: spacing.sm },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s },
    // The Start button fills its line if no other button is on it.
    start: { flexGrow: 1, minWidth: dimensions.scaledWidth(hasProbeOption ? 90 : 144) },
  }),
);
