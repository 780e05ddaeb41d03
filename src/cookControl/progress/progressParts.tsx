import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useLines } from '@/ui/design/controls/useLines';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';

const BOX_SIZE = 48;

/** Frames the icon that says what cooks. */
export const IconBox = ({ borderColor, children }: { borderColor: ColorName; children?: ReactNode }) => (
  <View style={useBoxStyles({ borderColor }).box}>{children}</View>
);

const useBoxStyles = makeStyles(({ colors, spacing }, { borderColor }: { borderColor: ColorName }) => ({
  box: {
    width: BOX_SIZE,
    height: BOX_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: spacing.s,
    backgroundColor: colors.surfacePrimaryBackground,
    ...border(1, 'solid', colors[borderColor]),
  },
}));

interface BottomAreaProps {
  icon?: ReactNode;
  title?: string;
  titleColor?: ColorName;
  subtitle?: string;
  subtitleColor?: ColorName;
  /** Stands at the other end. */
  children?: ReactNode;
}

/** What an appliance does: an icon and two lines, and at the other end the times. */
export function BottomArea({
  icon,
  title,
  titleColor = 'textPrimary',
  subtitle,
  subtitleColor = 'textPrimary',
  children,
}: BottomAreaProps) {
  const styles = useStyles();
  const lines = useLines();
  return (
    <View style={styles.area}>
      <View style={styles.status}>
        {icon}
        <View style={styles.texts}>
          {title ? (
            <Typography variant="subheadline" mode="bold" color={titleColor} numberOfLines={lines(1)}>
              {title}
            </Typography>
          ) : null}
          {subtitle ? (
            <Typography variant="footnote" color={subtitleColor} numberOfLines={lines(1)}>
              {subtitle}
            </Typography>
          ) : null}
        </View>
      </View>
      {children ? <View style={styles.times}>{children}</View> : null}
    </View>
  );
}

interface GuidedStepChipsProps {
  stepNumber: string | undefined;
  stepTimer: string | undefined;
  timerColor: ColorName;
  /** Stands in for the timer. */
  children?: ReactNode;
}

/** At which step a guided recipe is, and how long the step still takes. */
export function GuidedStepChips({ stepNumber, stepTimer, timerColor, children }: GuidedStepChipsProps) {
  const styles = useStyles();
  return (
    <View style={styles.chips}>
      {stepNumber ? (
        <View style={styles.pointer}>
          <DeprecatedTag color="surfaceSecondary" pointer={true}>
            {stepNumber}
          </DeprecatedTag>
        </View>
      ) : null}
      {stepTimer ? (
        <DeprecatedTag variant="outlined" color={timerColor}>
          {stepTimer}
        </DeprecatedTag>
      ) : (
        children
      )}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  // Long words take the times to a line of their own rather than being cut off.
  area: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.s,
  },
  status: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: spacing.s },
  texts: { flexShrink: 1 },
  times: { flexGrow: 1, alignItems: 'flex-end', gap: spacing.xs },
  chips: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  /** Leaves the tag's tail its room. */
  pointer: { marginRight: spacing.s },
}));
