/*
 * Draws the oven chip of the recipe toolbar from the state of the device that the current oven
 * step names. The device id leads to a process id, and that to the appliance session with its
 * temperature, settings and preheating progress. While the oven cooks and is connected, the chip
 * shows a temperature or level and opens the appliance drawer when pressed. Otherwise it falls
 * back to a grey icon without text or action. The same two facts, active and heating progress,
 * feed the styles, so that text and background agree.
 */
import { APPLIANCE_COOKING_STATE, ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceDeviceStateSelector } from '@/state/device/selectors';
import { applianceSessionSelector, processSessionIdSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { border, commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { mixColors } from '@/ui/design/theme/mixColors';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CARD_SIZE } from '../toolbar/ToolbarCard';
import { isOvenDisconnectedSelector } from './ovenWarning';
import { useOvenStep } from './useOvenStep';

const WIDTH = 82;

/** Shows the oven's temperature. The chip turns red from below while the oven heats up. */
export function OvenStatus() {
  const { t } = useTranslation('common');
  const getAccessibleName = useAccessibilityNames();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { recipeId, deviceId } = useOvenStep();
  const isDisconnected = useAppSelector((root) => isOvenDisconnectedSelector(root, { recipeId }));
  const isRunning = useAppSelector(
    (root) => deviceDeviceStateSelector(root, { deviceId }) === DeviceState.COOKING_SESSION_RUNNING,
  );
  // Without a session for this device, the fallback object leaves every field undefined. The chip
  // then counts as inactive instead of failing.
  const { state, cavity_temp, settings, state_progress_percent } =
    useAppSelector((root) =>
      applianceSessionSelector(root, { processId: processSessionIdSelector(root, { deviceId }) }),
    ) ?? {};
  // The device state, the connection and the session state must all agree. A session that still
  // says it is cooking isn't enough, since it may be the last report before the connection was
  // lost.
  const isActive = isRunning && !isDisconnected && APPLIANCE_COOKING_STATE.includes(state ?? '');
  const isPreheating = state === ApplianceSessionState.PREHEAT;
  const styles = useStyles({ isActive, heat: isPreheating ? state_progress_percent : undefined });
  if (!isActive) {
    return (
      <PressableOpacity accessibilityLabel={getAccessibleName('oven')} role="img" style={styles.chip}>
        <Icon name="oven" color="textDisabled" size={16} />
      </PressableOpacity>
    );
  }

  // The measured temperature matters only during preheating. Afterwards the chip shows the
  // temperature from the settings, which also fills in when a preheating oven reports no
  // measurement.
  const measured = isPreheating ? cavity_temp : undefined;
  const level = settings?.temp_level;
  // A reading of 148.6 is rounded to 149 before it is formatted. The comparison with undefined
  // keeps a reading of 0 as a valid measurement.
  const heat =
    measured === undefined
      ? (formatCavityTemp(settings, tempUnit) ?? '')
      : formatTemperature({ temp: Math.round(measured), tempUnit });
  // A temperature level takes precedence over degrees, even during preheating, because such a
  // setting is named in words.
  const text = level === undefined ? heat : t(`tempLevel.${level}`);
  return (
    <PressableOpacity
      accessibilityLabel={`${getAccessibleName('oven')} ${text}`}
      onPress={() => modalPortal.show('ApplianceDrawer', { deviceId })}
      style={styles.chip}
    >
      <Icon name="oven" color="textPrimary" size={16} />
      {text ? (
        <Typography
          variant="footnote"
          color="textPrimary"
          maxFontSizeMultiplier={1.2}
          style={commonStyles.shrinks}
        >
          {text}
        </Typography>
      ) : null}
    </PressableOpacity>
  );
}

interface StyleProps {
  isActive: boolean;
  /** Progress of heating up, in percent. Undefined if the oven isn't heating up. */
  heat: number | undefined;
}

const useStyles = makeStyles(({ colors, spacing }, { isActive, heat }: StyleProps) => {
  // During preheating the gradient runs from the first colour at the top to a mix at the bottom.
  // At 60 percent the mix gets a share of 0.6. Without a percentage there is no gradient, and an
  // active chip has the plain background of the second colour.
  const { surfaceDestructiveSecondary: warm, surfaceDestructionPrimary: hot, surfacePrimaryCard } = colors;
  return {
    chip: {
      width: WIDTH,
      height: CARD_SIZE,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.xs,
      borderRadius: CARD_SIZE / 2,
      backgroundColor: isActive ? hot : surfacePrimaryCard,
      boxShadow: `0 0 4px ${colors.surfacePrimaryBackground}`,
      // Without the red background, the chip needs a border to be visible.
      ...(!isActive && border(0.5, 'solid', colors.borderPrimary)),
      ...(isActive &&
        heat !== undefined && {
          backgroundImage: `linear-gradient(to bottom, ${warm}, ${mixColors(warm, hot, heat / 100)})`,
        }),
    },
  };
});
