import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';

const BOX_SIZE = 48;

/** Frame around the icon of a cook, for example of its probe. */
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
  /** Shown at the right end of the row. */
  children?: ReactNode;
}

/** Row that shows what an appliance is doing: an icon with two lines of text, and the times at the other end. */
export function CookStatusRow({
  icon,
  title,
  titleColor = 'textPrimary',
  subtitle,
  subtitleColor = 'textPrimary',
  children,
}: BottomAreaProps) {
  const styles = useStyles();
  const lines = useLineLimit();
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
  /** Shown after the step's number if there is no timer. */
  children?: ReactNode;
}

/** Number of a guided recipe's current step, and the time that the step still takes. */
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
  // If the texts are long, the times wrap to a line of their own. Nothing is cut off.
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
  /** Room for the tag's pointer. */
  pointer: { marginRight: spacing.s },
}));
