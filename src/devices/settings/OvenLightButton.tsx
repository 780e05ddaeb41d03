import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDeviceSystem } from './useDeviceSystem';

/** Says when an oven's light is on, and goes on to the next way. */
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
  // The button has the colour of its card, and needs an edge.
  off: border(1, 'solid', colors.borderNeutral),
}));
