/*
 * Offers two ways into the cook setup for one probe, by hand or from presets. Both buttons share
 * one function that builds their handlers, which log the choice, hide the drawer and then open the
 * matching screen with the ids of the hub and the probe. The drawer holds no state of its own:
 * name, image, battery and connection come from hooks and selectors.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { openCookSetUp } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { modelNumberSelector } from '@/state/device/selectors';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Offers to set up a cook for a probe that has none. */
export function ProbeCardDrawer({ deviceId, probeAddress }: DialogProps['ProbeCardDrawer']) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerApplianceCard' });
  // With large texts the two buttons stand below each other, so that their labels have the full
  // width.
  const styles = useStyles({ isStacked: useHasLargeTexts() });
  const hide = useDialogHide();
  const { probeImage, batteryIcon } = useProbeAssets(probeAddress);
  const name = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // Changes just the heading, from setting up a cook to planning one. Neither button is disabled
  // without a connection.
  const { isConnected } = useSmartThermometer({ deviceId });

  // Returns a handler instead of acting at once, because it is called during rendering:
  // open('manual') gives the function that runs on the press.
  const open = (content: 'manual' | 'presets') => () => {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.probe_drawer_setup_cook,
      feature_code: 'cook_control',
      component_content: content,
    });
    // The drawer goes first, so that it doesn't lie over the screen that opens next.
    hide();
    openCookSetUp(content === 'manual' ? SCREENS.THERMOMETER_MANUAL : SCREENS.PRESETS, {
      deviceId,
      probeAddress,
      analytics: { model_number: modelNumber, screen_content_id: probeAddress },
    });
  };
  return (
    <DrawerBase enablePanDownToClose={true}>
      <View style={styles.body}>
        <View style={styles.probe}>
          <StyledImage source={probeImage} width={64} height={64} resizeMode="contain" />
          <Typography variant="title3" style={styles.name}>
            {name}
          </Typography>
          <Icon {...batteryIcon} size={16} />
        </View>
        <Typography role="heading" variant="title2" mode="medium">
          {t(isConnected ? 'setupCook' : 'planACook')}
        </Typography>
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button variant="tertiaryOnSurface" onPress={open('manual')}>
              {t('manual')}
            </Button>
          </View>
          <View style={styles.button}>
            <Button variant="tertiaryOnSurfaceAccent" onPress={open('presets')}>
              {t('presets')}
            </Button>
          </View>
        </View>
      </View>
    </DrawerBase>
  );
}

/**
 * A long name shrinks instead of pushing the battery icon out of the row. Side by side, flex: 1
 * gives both buttons the same width; stacked, they keep their natural height. The bottom padding
 * adds the safe area, so with an inset of 34 the content ends 34 plus spacing.m above the drawer's
 * lower edge.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }, { isStacked }: { isStacked: boolean }) => ({
  body: {
    gap: spacing.sm,
    paddingTop: spacing.s,
    paddingBottom: safeAreaInsets.bottom + spacing.m,
    paddingHorizontal: spacing.sm,
  },
  probe: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  name: { flexShrink: 1 },
  buttons: { flexDirection: isStacked ? 'column' : 'row', gap: spacing.s },
  button: isStacked ? {} : { flex: 1 },
}));
