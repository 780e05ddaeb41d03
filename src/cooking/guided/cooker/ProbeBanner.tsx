/*
 * Offers to add a probe to a recipe that runs in an oven, and links the chosen one to the recipe.
 * A press first hides the banner, then a timer opens the drawer, and the drawer's end clears the
 * press. Whether the banner returns depends on the store: it stays away once a probe is registered
 * as the recipe's sub-device.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import Animated, { FadeInUp, FadeOut } from 'react-native-reanimated';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import {
  currentDeviceIdSelector,
  firstRecipeDeviceTypeSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';

/**
 * Shared by the exit animation and the timer, so the drawer opens when the banner has faded out.
 * Change both together.
 */
const FADE_MS = 300;

/**
 * Suggests a probe if the recipe's first appliance is an oven. Hidden until an oven is linked, because the oven searches
 * for the probes.
 */
export function ProbeBanner() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking' });
  const styles = useStyles();
  const { registerDevice } = useSliceActions('GuidedCooking');
  const { recipeId } = useForegroundStep();
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const isSuggested = useStepSelector(
    (state, step) =>
      smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, step) ?? '') &&
      !subDeviceIdSelector(state, step),
  );
  const [isPressed, setPressed] = useState(false);
  // As an effect event it uses the device and recipe ids current when the timer fires, and they
  // needn't be dependencies that would restart the wait.
  const openDrawer = useEffectEvent(async () => {
    const drawer = modalPortal.show('ScanProbesDrawer', {
      deviceId,
      // Keeps the oven as the device and adds the probe's address as its sub-device, which makes
      // `isSuggested` false.
      onProbeSelected: ({ address }) =>
        registerDevice({ recipeId, deviceId, subDeviceId: address, jumpStartMode: false, index: 0 }),
    });
    // If the user closes the drawer without a choice, suggest the probe again.
    await drawer.promise;
    setPressed(false);
  });
  // The cleanup cancels a pending opening if the banner's component unmounts within the 300 ms, so
  // no drawer appears over another page.
  useEffect(() => {
    if (!isPressed) return;
    const timer = setTimeout(() => void openDrawer(), FADE_MS);
    return () => clearTimeout(timer);
  }, [isPressed]);
  if (!deviceId || !isSuggested || isPressed) return null;
  return (
    <Animated.View entering={FadeInUp} exiting={FadeOut.duration(FADE_MS)} style={styles.banner}>
      <PressableOpacity onPress={() => setPressed(true)} style={styles.row}>
        <Icon name="thermometer" />
        <View style={styles.texts}>
          <Typography variant="subheadline" color="surfaceAccent">
            {t('probeBannerTitle')}
          </Typography>
          <Typography variant="caption2" color="textSecondary">
            {t('probeBannerDescription')}
          </Typography>
        </View>
        <Icon name="add" color="surfaceAccent" />
      </PressableOpacity>
    </Animated.View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  banner: {
    marginHorizontal: spacing.s,
    borderRadius: spacing.sm,
    backgroundColor: colors.surfacePrimaryBackground,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.sm },
  texts: { flex: 1, gap: spacing.xs },
}));
