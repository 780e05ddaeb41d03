import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { AmbientAlert, Words } from './cardContent';

interface HeadlineProps {
  words: Words;
  text: string;
  /** There is little room for long words. */
  isNarrow: boolean;
}

/** What a card says first. */
export const Headline = memo(function Headline({ words, text, isNarrow }: HeadlineProps) {
  const styles = useStyles();
  const small = useBreakpointValue({ base: 'title3', md: 'title2' } as const);
  const large = isNarrow ? 'headline' : 'title2';
  return (
    <View style={styles.row}>
      {words.icon && <Icon name={words.icon} color={words.color} size={24} />}
      <Typography
        variant={words.isSmall ? small : large}
        mode={words.mode}
        color={words.color}
        style={styles.text}
      >
        {text}
      </Typography>
    </View>
  );
});

/** Temperatures as they are read: "120°". */
interface Readings {
  internal: string;
  target: string | undefined;
}

/** How warm the food is, and how warm it is to be. */
export const Progress = memo(function Progress({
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

/** The probe's own temperature. */
export const OwnTemperature = memo(function Reading({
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

export const SmallProgress = memo(function SmallProgress({ internal, target }: Readings) {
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

const alertLooks = {
  rise: { icon: 'arrowUp', color: 'textDestructiveSecondary' },
  drop: { icon: 'arrowDown', color: 'textAccent5' },
} as const;

interface AmbientProps {
  /** Nothing while the probe doesn't say. */
  temperature: string | undefined;
  alert: AmbientAlert;
  /** Whatever the alert. */
  color?: ColorName;
}

/** How hot it is around the food. */
export const AmbientLine = memo(function AmbientLine({ temperature, alert, color }: AmbientProps) {
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const styles = useStyles();
  const look = alert && alertLooks[alert];
  const shown = color ?? look?.color ?? 'textSecondary';
  return (
    <View style={styles.ambient}>
      {look && <Icon name={look.icon} color={shown} size={16} />}
      <Typography variant="footnote" color={shown} style={commonStyles.shrinks}>
        {`${t('ambient')} `}
        <Typography mode="bold">{temperature}</Typography>
      </Typography>
    </View>
  );
});

/** How long the food rests, or when something is to be done. */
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
  // Below the icon where a long word has no room beside it.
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
  // So that nothing moves while it counts.
  timer: { minWidth: 52, textAlign: 'center' },
}));
