/*
 * Lays out the card of one oven's cook from top to bottom: rotating texts beside a status, the
 * title block, the progress area and a row of buttons. The card keeps no state of its own; it
 * passes each group of props to the component that draws it. The timer values in `timeProps` go to
 * the title, the subtitle and the progress bar alike, so these three count from the same report.
 * With large texts, the styles switch from a side-by-side to a stacked layout.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { Blinking } from '@/ui/shared/Blinking';
import { Feature } from '@/ui/shared/Feature';
import { ProgressBar, type ProgressBarProps } from '@/ui/shared/progress/ProgressBar';
import { TextRotator } from '@/ui/shared/TextRotator';
import { CookStepCard, type CookStepCardProps } from './CookStepCard';
import { OvenCardSubTitle } from './OvenCardSubTitle';
import { OvenCardTitle, type OvenTimeProps } from './OvenCardTitle';

/** Status or action at the card's upper right. */
interface OvenCardAction {
  /** `hasAnimation` makes the icon blink. */
  icon?: { name: IconName; hasAnimation?: boolean };
  /**
   * An empty text is left out, just like a missing one.
   */
  text?: string;
  color?: ColorName;
  /**
   * Shows a spinner instead of the arrow and blocks presses until it is false again.
   */
  loading?: boolean;
  disabled?: boolean;
  hasArrow?: boolean;
  /**
   * Without a handler the action can't be pressed, so it then serves as a plain status.
   */
  onPress?: () => void;
}

interface OvenCardProps {
  /** Texts in the upper left corner, which are shown alternately. */
  leftCopy?: readonly string[];
  rightComponent?: OvenCardAction;
  /** Text or view above the title. */
  overline?: ReactNode;
  /**
   * Drawn only next to an overline that is a non-empty string. A view has to bring its own icon.
   */
  overlineIcon?: IconName;
  /**
   * With the type 'text' and an empty value, the title shows the timer instead.
   */
  title?: { type?: 'text' | 'warning' | 'error'; value?: string };
  subtitle?: { value?: ReactNode; color?: ColorName };
  /**
   * `shouldBlink` affects the title only. The other values also reach the subtitle and the
   * progress bar.
   */
  timeProps?: OvenTimeProps & { shouldBlink?: boolean };
  /** If undefined, the progress bar, its button and the card with the current or next step are hidden. */
  progressBarProps?: ProgressBarProps;
  /**
   * Sits below the bar, inside the progress area.
   */
  progressBarButton?: ButtonProps;
  cookStepCardProps?: CookStepCardProps;
  /**
   * If undefined or empty, the whole row is left out, including the button for the cook list.
   */
  buttons?: readonly ButtonProps[];
  onPressCookList?: () => void;
  /** Whether the title is dimmed. */
  dimmed?: boolean;
  /**
   * Fades the top row and the progress area and disables the cook list button. The title fades
   * through `dimmed` instead, and each entry of `buttons` brings its own `disabled`.
   */
  disabled?: boolean;
}

/**
 * One shared array, because a literal as the default value would be a new array in each render.
 */
const noTexts: readonly string[] = [];
const ICON_SIZE = 16;

/** Card of a running cook in an oven. It shows its props and updates the timers by itself. */
export const OvenCard = memo(function OvenCard({
  leftCopy = noTexts,
  rightComponent,
  overline,
  overlineIcon,
  title,
  subtitle,
  timeProps,
  progressBarProps,
  progressBarButton,
  cookStepCardProps,
  buttons,
  onPressCookList,
  dimmed = false,
  disabled = false,
}: OvenCardProps) {
  const styles = useStyles({ dimmed, disabled, isStacked: useHasLargeTexts() });
  // `shouldBlink` is split off so that spreading `time` doesn't hand it to the subtitle and the
  // progress bar. Without `timeProps`, `time` is an empty object and the defaults of the children
  // apply.
  const { shouldBlink, ...time } = timeProps ?? {};
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <View style={styles.left}>
          <TextRotator texts={leftCopy} />
        </View>
        {rightComponent && <Action {...rightComponent} />}
      </View>

      <View style={styles.title}>
        <Overline icon={overlineIcon}>{overline}</Overline>
        <OvenCardTitle {...title} {...time} shouldBlink={shouldBlink} />
        <OvenCardSubTitle {...subtitle} {...time} />
      </View>

      {progressBarProps && (
        <View style={styles.progress}>
          <ProgressBar {...progressBarProps} {...time} />
          {progressBarButton && (
            <View style={styles.progressButton}>
              <Button {...progressBarButton} />
            </View>
          )}
          {cookStepCardProps && <CookStepCard {...cookStepCardProps} />}
        </View>
      )}

      {buttons && buttons.length > 0 && (
        <View style={styles.buttons}>
          <Feature name="toafCookSteps">
            <CookListButton disabled={disabled} onPress={onPressCookList} />
          </Feature>
          {buttons.map((button, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: buttons are identified by their position, because their labels change
            <Button key={index} {...button} style={[styles.button, button.style]} />
          ))}
        </View>
      )}
    </View>
  );
});

/**
 * Gives a string the overline's text style and icon, and shows a view as it is. The row is drawn
 * even without content, because its height and margin hold the space above the title.
 */
function Overline({ icon, children }: { icon: IconName | undefined; children: ReactNode }) {
  const styles = useOverlineStyles();
  const isText = typeof children === 'string' && children !== '';
  return (
    <View style={styles.row}>
      {isText && icon && <Icon name={icon} size={ICON_SIZE} color="surfaceNeutral" />}
      {isText ? (
        <Typography variant="subheadline" color="surfaceNeutral" style={commonStyles.shrinks}>
          {children}
        </Typography>
      ) : (
        children
      )}
    </View>
  );
}

/**
 * Draws icon, text and then spinner or arrow in one color. A press gets through only if there is a
 * handler and the action is neither disabled nor loading.
 */
function Action({
  icon,
  text,
  color = 'textDestructiveSecondary',
  loading = false,
  disabled = false,
  hasArrow = false,
  onPress,
}: OvenCardAction) {
  // The spinner gets the color value from the theme, while the icons and the text take the color's
  // name.
  const { colors } = useTheme();
  const styles = useActionStyles();
  return (
    <PressableOpacity
      activeOpacity={0.8}
      disabled={disabled || loading || !onPress}
      aria-busy={loading}
      hitSlop={getHitSlop(ICON_SIZE)}
      onPress={onPress}
      style={styles.row}
    >
      {icon && (
        <Blinking isOn={!!icon.hasAnimation} to={0.3} duration={1000}>
          <Icon name={icon.name} size={ICON_SIZE} color={color} />
        </Blinking>
      )}
      {text ? (
        <Typography variant="subheadline" color={color} style={styles.text}>
          {text}
        </Typography>
      ) : null}
      {loading && <Spinner size="small" color={colors[color]} />}
      {hasArrow && !loading && <Icon name="forward" size={ICON_SIZE} color={color} />}
    </PressableOpacity>
  );
}

/**
 * The button has only an icon, so the translated title is its name for screen readers.
 */
function CookListButton(props: Pick<ButtonProps, 'disabled' | 'onPress'>) {
  const { t } = useTranslation('components', { keyPrefix: 'cookSteps' });
  return (
    <Button
      {...props}
      variant="tertiary"
      accessibilityLabel={t('title')}
      leftComponent={<Icon name="cookList" color="textPrimary" />}
    />
  );
}

interface StyleOptions {
  dimmed: boolean;
  disabled: boolean;
  /** Whether the parts are stacked, because large texts don't fit side by side. */
  isStacked: boolean;
}

/**
 * Opacity of faded parts, shared by `dimmed` and `disabled`.
 */
const DIMMED = 0.3;

/**
 * Side by side, the card's height is capped and `flex: 1` gives the buttons equal widths. When
 * stacked, the cap is dropped so that large texts can make the card grow, and the buttons lose
 * `flex: 1`, which in a column would act on their height.
 */
const useStyles = makeStyles(
  ({ breakpoints, colors, spacing }, { dimmed, disabled, isStacked }: StyleOptions) => ({
    card: {
      // Fill the available height. Otherwise the buttons could be off-screen on small phones or below a banner.
      flexGrow: 1,
      maxHeight: isStacked ? undefined : breakpoints.selectBreakpointValue({ base: 595, md: 535, xl: 595 }),
      justifyContent: 'space-between',
      gap: spacing.sm,
      padding: spacing.sm,
      borderRadius: spacing.radiiCornerRadius,
      backgroundColor: colors.surfacePrimaryCard,
    },
    top: {
      minHeight: 39,
      flexDirection: 'row',
      flexWrap: isStacked ? 'wrap' : 'nowrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
      opacity: disabled ? DIMMED : 1,
    },
    left: { flexShrink: 1 },
    title: { opacity: dimmed ? DIMMED : 1 },
    progress: {
      borderRadius: 16,
      backgroundColor: colors.surfaceSecondaryCard,
      opacity: disabled ? DIMMED : 1,
    },
    progressButton: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
    buttons: { flexDirection: isStacked ? 'column' : 'row', gap: spacing.s },
    button: isStacked ? {} : { flex: 1 },
  }),
);

/**
 * The row takes up at least 20 + 26 = 46 points, margin included, whether or not it has content.
 */
const useOverlineStyles = makeStyles(({ spacing }) => ({
  row: {
    // Keep the title's position if there is nothing above it.
    minHeight: 20,
    marginTop: 26,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
  },
}));

/**
 * Both the row and its text may shrink, so a long status gives way to the texts on the left
 * instead of pushing past the card's edge.
 */
const useActionStyles = makeStyles(({ spacing }) => ({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
