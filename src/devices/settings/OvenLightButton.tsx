import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDeviceSystem } from './useDeviceSystem';

/** Shows the mode of an oven's light. Pressing it selects the next mode. */
export function OvenLightButton({ deviceId, disabled }: { deviceId: string; disabled?: boolean }) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSettingsDrawer' });
  const { t: tCommon } = useTranslation();
  const { cavityLightMode, toggleCavityLightMode } = useDeviceSystem(deviceId);
  const styles = useStyles();
  const mode = cavityLightMode === undefined ? '' : tCommon(`cavityLightMode.${cavityLightMode}`);
  return (
    <Button
      size="mini"
      variant={cavityLightMode ? 'primaryOpacity50' : 'tertiary'}
      disabled={disabled}
      onPress={toggleCavityLightMode}
      aria-label={`${mode} ${t('ovenLight')}`}
      style={[styles.button, !cavityLightMode && styles.off]}
    >
      {mode}
    </Button>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  button: { minWidth: 96 },
  // The button needs a border in this mode, because it has the same colour as the card behind it.
  off: border(1, 'solid', colors.borderNeutral),
}));
