/*
 * Lays out one row: the probe's icon and battery, a title with rotating subtitles, and up to three
 * buttons. The row keeps no state about the panels: props say how each button looks, and a press
 * goes back to the page through a callback. The exception is the graph's button while there is no
 * graph to show, which opens an explaining drawer instead. How a button looks and whether it can
 * be pressed are decided separately, because a button that looks disabled may still have something
 * to explain.
 */
import { memo, useContext } from 'react';
import { View } from 'react-native';
import { ERROR_OPACITY } from '@/cooking/thermometer/state/sensorKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useProbeAssets } from '@/state/device/probeHooks';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { TextRotator } from '@/ui/shared/TextRotator';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { CookingStatusContext } from './CookingStatusProvider';
import { ProbeIconCard } from './ProbeIconCard';

const SUBTITLE_MS = 3000;
/**
 * Half of this is the corner radius, so the background of a switched-on button is a circle with a
 * radius of 24.
 */
const BUTTON_SIZE = 48;

interface Props {
  title: string;
  /** Texts that are shown in turn. */
  subtitle?: readonly string[];
  subtitleColors?: readonly ColorName[];
  batteryIconColor?: ColorName;
  probeAddress: string;
  /** Whether the graph's button looks switched on. */
  graphToggleAppearance: boolean;
  /**
   * Locks the graph's button in its present state, open or closed. It doesn't block the press
   * while showGraphUnavailableWarning is set, since the explanation must stay reachable.
   */
  isGraphToggleDisabled: boolean;
  /** Whether the graph's button explains why there is no graph. */
  showGraphUnavailableWarning: boolean;
  multiSelectionToggleAppearance: boolean;
  isMultiSelectionToggleDisabled: boolean;
  /** Whether the probe has several sensors. */
  showMultiSensorButton: boolean;
  /**
   * Removes the sensors' and the graph's button. The Wi-Fi button doesn't depend on it.
   */
  isFinished: boolean;
  /**
   * Dims the whole group of buttons and disables the sensors' button. The graph's button is
   * disabled too, unless it has to explain why there is no graph. The Wi-Fi button still reacts.
   */
  isCookEndedUnexpectedly: boolean;
  /** Whether the page's title is the temperature, and not a warning or a task. */
  isTemperatureShown: boolean;
  showWifiOff: boolean;
  handleWifiOffOnPress: () => void;
  onToggleGraph: () => void;
  onToggleMultiSelection: () => void;
}

/** Shows the probe of the page's cook, with buttons for the graph and the sensors. */
export const ProbeRowCard = memo(function ProbeRowCard(props: Props) {
  const { probeAddress, isFinished, isCookEndedUnexpectedly: isEnded, showGraphUnavailableWarning } = props;
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { batteryIcon } = useProbeAssets(probeAddress);
  const styles = useStyles({ isEnded });
  const isGraphClosed = !props.graphToggleAppearance && !props.isGraphToggleDisabled;
  // The hint is offered only where a press would really open the graph. After an unexpected end
  // the button is disabled, and with the warning a press opens the drawer, so a closed and
  // unlocked graph isn't enough.
  const canOpenGraph = isGraphClosed && !isEnded && !showGraphUnavailableWarning;
  // Whether the page shows a tag with a warning, or a title that must be read. The hint about the graph would cover it.
  const hasMessage = useContext(CookingStatusContext).shouldShowStatus || !props.isTemperatureShown;

  // Takes the place of onToggleGraph while the warning is set, so such a press leaves the page's
  // graph state alone.
  const explainGraph = () =>
    modalPortal.show('InfoDrawer', {
      title: t('graphUnavailableTitle'),
      bodyText: t('graphUnavailableBody'),
      buttons: [{ children: t('gotIt'), variant: 'transparent', closeOnPress: true }],
    });
  return (
    <View style={styles.row}>
      <View style={styles.cook}>
        <View style={styles.icons}>
          <ProbeIconCard probeAddress={probeAddress} />
          <Icon name={batteryIcon.name} size={16} color={props.batteryIconColor} />
        </View>
        <View style={styles.texts}>
          <Typography role="heading" aria-level={1} variant="subheadline">
            {props.title}
          </Typography>
          {props.subtitle && (
            <TextRotator texts={props.subtitle} textColors={props.subtitleColors} interval={SUBTITLE_MS} />
          )}
        </View>
      </View>
      <View style={styles.buttons}>
        {props.showWifiOff && (
          <PressableOpacity
            aria-label={t('reconnect')}
            onPress={props.handleWifiOffOnPress}
            style={styles.button}
          >
            <Icon name="wifiOff" size={24} />
          </PressableOpacity>
        )}
        {props.showMultiSensorButton && !isFinished && (
          <PanelButton
            label={t('sensors')}
            icon="radar"
            isOn={props.multiSelectionToggleAppearance}
            isLocked={props.isMultiSelectionToggleDisabled}
            disabled={props.isMultiSelectionToggleDisabled || isEnded}
            onPress={props.onToggleMultiSelection}
          />
        )}
        {!isFinished && (
          <Tooltip id={TooltipIdEnum.LiveGraph} isShownAtOnce={true} disabled={!canOpenGraph || hasMessage}>
            <PanelButton
              label={t('graph')}
              icon="graphLine"
              isOn={props.graphToggleAppearance}
              isLocked={props.isGraphToggleDisabled}
              isMissing={showGraphUnavailableWarning}
              disabled={!showGraphUnavailableWarning && (props.isGraphToggleDisabled || isEnded)}
              onPress={showGraphUnavailableWarning ? explainGraph : props.onToggleGraph}
            />
          </Tooltip>
        )}
      </View>
    </View>
  );
});

/**
 * Decides the look of a panel button. It doesn't say whether a press works, which is the separate
 * `disabled` prop: a missing graph has a grey icon but a button that reacts.
 */
interface ButtonState {
  isOn: boolean;
  /** Whether the cook's state currently prevents the user from opening this part of the page. */
  isLocked: boolean;
  /**
   * Also drops aria-expanded, because a press then opens a drawer and doesn't expand a part of the
   * page.
   */
  isMissing?: boolean;
}

/**
 * The order of the tests matters. Missing wins over everything else. After that, a locked button
 * that is on keeps a weaker accent, so an open panel is still recognisable: on and locked gives
 * surfaceAccentOpacity50, while off and locked gives textDisabled.
 */
function getIconColor({ isOn, isLocked, isMissing }: ButtonState): ColorName {
  if (isMissing) return 'textDisabled';
  if (isOn) return isLocked ? 'surfaceAccentOpacity50' : 'surfaceAccent';
  return isLocked ? 'textDisabled' : 'textPrimary';
}

/**
 * Extends ButtonState so that what remains after taking out the named props can go to getIconColor
 * in one piece. A prop added here must be taken out by name too, or it ends up in `look`.
 */
interface PanelButtonProps extends ButtonState {
  label: string;
  icon: IconName;
  disabled: boolean;
  onPress: () => void;
}

/** Button that opens and closes a part of the page. */
function PanelButton({ label, icon, disabled, onPress, ...look }: PanelButtonProps) {
  // The styles are shared with the row and therefore ask for isEnded. The value only changes
  // `buttons`, which isn't used here; the dimming comes from the container around the buttons.
  const styles = useStyles({ isEnded: false });
  return (
    <PressableOpacity
      aria-label={label}
      aria-expanded={look.isMissing ? undefined : look.isOn}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, look.isOn && styles.on]}
    >
      <Icon name={icon} color={getIconColor(look)} />
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ colors, spacing }, { isEnded }: { isEnded: boolean }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.s,
  },
  cook: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  icons: { alignItems: 'center', gap: spacing.xs },
  texts: { flex: 1 },
  buttons: { flexDirection: 'row', opacity: isEnded ? ERROR_OPACITY : 1 },
  button: {
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    borderRadius: BUTTON_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  on: { backgroundColor: colors.surfaceAccentSecondary },
}));
