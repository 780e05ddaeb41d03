/*
 * Draws a small card for a cook on another probe: its title, then a status or the temperature with
 * its target, then the progress. The probe's state comes from one hook, and the resulting `cook`
 * feeds the progress bar, the status text and the card's style, so they agree with each other.
 * Names and target come from the store through a single selector.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import { ProbeIconCard } from '@/cooking/thermometer/page/ProbeIconCard';
import { useThermometerActiveCookProgress } from '@/cooking/thermometer/state/cookProgress';
import { useThermometerCookState } from '@/cooking/thermometer/state/useThermometerCookState';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import { cardStyles, getCardAppearance, getCardStatus, type MinimizedCardAppearance } from './minimizedCard';
import type { OtherActiveSession } from './useOtherActiveSessions';

/**
 * Width at normal text size. It is multiplied by the text scale, whereas the height below is a
 * minimum that the content can exceed.
 */
const WIDTH = 162;
const HEIGHT = 88;

interface Props extends OtherActiveSession {
  /**
   * Without a handler the card is shown but disabled.
   */
  onPress?: () => void;
}

export const MinimizedProbeCard = memo(function MinimizedProbeCard(props: Props) {
  const { sessionId, probeAddress, deviceId, onPress } = props;
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const cook = useThermometerCookState({ deviceId, probeAddress, sessionId });
  // `initialInternalTemp` comes after the spread, so the recorded temperature wins over a field of
  // the same name in `cook`.
  const progress = useThermometerActiveCookProgress({
    ...cook,
    initialInternalTemp: cook.recordedInternalTemp,
  });
  // The selector builds a new object at each run. Without `shallowEqual` the card would render
  // after each change of the store, even if these four values stayed the same. If the process
  // isn't found, its three fields are undefined.
  const { name, description, targetTemp, probeName } = useAppSelector((state) => {
    const process = uniqueProcessSelector(state, { processId: sessionId });
    return {
      name: process?.name,
      description: process?.description,
      targetTemp: process?.target_temp,
      probeName: probeNameSelector(state, { probeAddress }),
    };
  }, shallowEqual);
  const styles = useStyles({ appearance: getCardAppearance(cook), growth: useTextScale() });

  // Uses `||` rather than `??`, so that an empty text also gives way to the next one. This matters
  // for `props.name`, which is '' for a cook that has neither a name nor a recipe; the probe's
  // name then follows.
  const title = String(name || description || props.name || probeName || t('manual'));
  // Undefined if no flag is set. Then `statusText` is undefined too, and the temperature takes its
  // place, both on the card and in the label for screen readers.
  const status = getCardStatus(cook);
  const statusText = status && t(status.text, { notificationCategory: cook.actionNotificationCategory });
  const format = (temp: number, decimalPlaces = 0) =>
    formatTemperature({ temp, tempUnit, decimalPlaces, shouldShowUnit: false });
  // Compares with undefined, so a reading of 0 is still formatted. The current temperature has one
  // decimal place and the target none, as in 54.3/60.
  const temperature = cook.internalTemp === undefined ? NO_READING : format(cook.internalTemp, 1);
  // A missing target, or one of 0, gives an empty text, so that no lone slash appears.
  const target = targetTemp ? `/${format(targetTemp)}` : '';
  return (
    <PressableOpacity
      aria-label={`${title}, ${statusText ?? temperature + target}`}
      disabled={!onPress}
      onPress={onPress}
      style={styles.card}
    >
      <View style={styles.top}>
        <ProbeIconCard probeAddress={probeAddress} />
        <Typography
          variant="footnote"
          color={cook.isDisconnected ? 'textSecondary' : 'textPrimary'}
          numberOfLines={1}
          style={styles.title}
        >
          {title}
        </Typography>
      </View>
      <Typography variant="title3" mode="medium" color={status?.color} numberOfLines={1}>
        {statusText ?? temperature}
        {!statusText && target ? <Typography color="textSecondary">{target}</Typography> : null}
      </Typography>
      <ProgressBar
        {...progress}
        segmentColor="surfacePrimaryBackground"
        isTransparent={true}
        hasPadding={false}
      />
    </PressableOpacity>
  );
});

interface StyleOptions {
  appearance: MinimizedCardAppearance;
  growth: number;
}

/**
 * `cardStyles` holds names of colours, which are looked up in the current theme here. With a
 * `growth` of 1.5 the card is 162 * 1.5 = 243 wide.
 */
const useStyles = makeStyles(({ colors, spacing }, { appearance, growth }: StyleOptions) => {
  const { background, border, borderWidth } = cardStyles[appearance];
  return {
    card: {
      width: WIDTH * growth,
      minHeight: HEIGHT,
      justifyContent: 'center',
      gap: spacing.xs,
      padding: spacing.s,
      borderWidth,
      borderColor: colors[border],
      borderRadius: spacing.radiiCornerRadius,
      backgroundColor: colors[background],
    },
    top: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    title: { flexShrink: 1 },
  };
});
