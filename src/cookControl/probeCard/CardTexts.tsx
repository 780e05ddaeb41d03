import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { AmbientAlert, HeadlineText } from './cardContent';

interface HeadlineProps {
  headline: HeadlineText;
  text: string;
  /** Whether there is little room for long words: the card is narrow, or the user has enlarged the texts. */
  isNarrow: boolean;
}

/** Headline of a probe's card if it consists of words, not of temperatures. */
export const Headline = memo(function Headline({ headline, text, isNarrow }: HeadlineProps) {
  const styles = useStyles();
  const small = useBreakpointValue({ base: 'title3', md: 'title2' } as const);
  const large = isNarrow ? 'headline' : 'title2';
  return (
    <View style={styles.row}>
      {headline.icon && <Icon name={headline.icon} color={headline.color} size={24} />}
      <Typography
        variant={headline.isSmall ? small : large}
        mode={headline.mode}
        color={headline.color}
        style={styles.text}
      >
        {text}
      </Typography>
    </View>
  );
});

/** Formatted temperatures, for example "120°". */
interface Readings {
  internal: string;
  target: string | undefined;
}

/** Temperature of the food and its target. */
export const FoodTemperature = memo(function FoodTemperature({
  internal,
  target,
  isNarrow,
}: Readings & { isNarrow: boolean }) {
  if (!target) return null;
  return (
    <Typography variant={isNarrow ? 'headline' : 'title2'} mode="bold">
      {internal}
      <Typography mode="regular" color="textSecondary">{`/${target}`}</Typography>
    </Typography>
  );
});

/** Temperature of a probe without a cook. */
export const IdleProbeTemperature = memo(function IdleProbeTemperature({
  text,
  isMissing,
}: {
  text: string;
  isMissing: boolean;
}) {
  return (
    <Typography variant="title2" mode="bold" color={isMissing ? 'textDisabled' : 'textSecondary'}>
      {text}
    </Typography>
  );
});

export const SmallFoodTemperature = memo(function SmallFoodTemperature({ internal, target }: Readings) {
  if (!target) return null;
  return (
    <Typography variant="footnote">
      {`${internal}/`}
      <Typography mode="bold" color="textSecondary">
        {target}
      </Typography>
    </Typography>
  );
});

const alertStyles = {
  rise: { icon: 'arrowUp', color: 'textDestructiveSecondary' },
  drop: { icon: 'arrowDown', color: 'textAccent5' },
} as const;

interface AmbientProps {
  /** Undefined while the probe doesn't report it. */
  temperature: string | undefined;
  alert: AmbientAlert;
  /** Colour of the text. By default it depends on the alert. */
  color?: ColorName;
}

/** Temperature of the air around the food. */
export const AmbientLine = memo(function AmbientLine({ temperature, alert, color }: AmbientProps) {
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const styles = useStyles();
  const alertStyle = alert && alertStyles[alert];
  const shown = color ?? alertStyle?.color ?? 'textSecondary';
  return (
    <View style={styles.ambient}>
      {alertStyle && <Icon name={alertStyle.icon} color={shown} size={16} />}
      <Typography variant="footnote" color={shown} style={commonStyles.shrinks}>
        {`${t('ambient')} `}
        <Typography mode="bold">{temperature}</Typography>
      </Typography>
    </View>
  );
});

/** Time of a cook: the remaining resting time, or the time until the next action. */
export const CookTime = memo(function CookTime({
  text,
  isPill,
  isTimer,
}: {
  text: string;
  isPill: boolean;
  isTimer: boolean;
}) {
  const styles = useStyles();
  if (isPill) {
    return (
      <View style={styles.pill}>
        <Typography variant="subheadline" mode="medium" textAlign="center">
          {text}
        </Typography>
      </View>
    );
  }
  return (
    <Typography variant="title3" style={isTimer && styles.timer}>
      {text}
    </Typography>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
  // A long word that doesn't fit beside the icon wraps below it.
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 84 },
  ambient: { flexDirection: 'row', alignItems: 'center' },
  pill: {
    flexShrink: 1,
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.s,
    borderWidth: 0.5,
    borderColor: colors.borderAccent,
    borderRadius: 100,
    backgroundColor: colors.surfaceAccentSecondary,
  },
  // Minimum width of the countdown, so that the texts beside it don't move when its digits change.
  timer: { minWidth: 52, textAlign: 'center' },
}));
