/*
 * Opens on a page's request and shows three cards with the internal, target and ambient
 * temperatures of the recipe in the foreground. The outer component keeps the open state and the
 * doneness subtitle, while the inner one reads the temperatures and opens an explanation when a
 * card is pressed. Both find their data through the same guided id, which serves as the key for
 * recorded data, for the process and for finding the probe.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeInternalTempSelector, probeShowAmbientSelector } from '@/state/device/probeSelectors';
import {
  recordedDonenessSelector,
  recordedNumDonenessDataSelector,
  recordedTargetTempSelector,
} from '@/state/device/selectors';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import {
  foregroundRecipeIdSelector,
  guidedIdSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { processAmbientTempSelector } from '@/state/guidedCooking/thermometerSelectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { TemperatureCard } from './TemperatureCard';
import { usePageRequest } from './usePageRequest';

/**
 * Stands for an ambient temperature that can't be shown. The other cards fall back to the dashes
 * of `TemperatureCard` instead.
 */
const HIDDEN = '——º';

/** Shows the probe's temperatures, and the food's target temperature. */
export function TemperatureStatusDrawer() {
  // Requests only set this to true, and the drawer's `onClosed` resets it. Without the reset, the
  // next request wouldn't change the state, and the drawer would stay closed.
  const [isOpen, setOpen] = useState(false);
  usePageRequest(UpdateTopLevelKeys.TemperatureStatusDrawerUpdateRequest, () => setOpen(true));
  const recordedDataId = useGuidedId();
  const doneness = useAppSelector((state) => recordedDonenessSelector(state, { recordedDataId }));
  // With exactly one doneness level the user had nothing to choose, so the subtitle is left out.
  // Any other count passes this test, even 0, which is why the subtitle also needs a recorded
  // doneness.
  const hadChoice = useAppSelector(
    (state) => recordedNumDonenessDataSelector(state, { recordedDataId }) !== 1,
  );
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      title="TEMPERATURE VALUE"
      subtitle={doneness && hadChoice ? `Doneness: ${doneness}` : undefined}
      size="small"
      noScrollView={true}
      onClosed={() => setOpen(false)}
    >
      <Temperatures />
    </DeprecatedDrawer>
  );
}

/**
 * Looks up the foreground recipe inside the selector, so both components switch to the new id when
 * another recipe comes to the foreground.
 */
const useGuidedId = () =>
  useAppSelector((state) => guidedIdSelector(state, { recipeId: foregroundRecipeIdSelector(state) }));

function Temperatures() {
  const { t } = useTranslation('portal', { keyPrefix: 'thermometer' });
  const styles = useStyles();
  const guidedId = useGuidedId();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const probeAddress = useAppSelector((state) => subDeviceIdSelector(state, { guidedId }));
  // Guards the internal and ambient values, since the store may still hold the last reading after
  // a disconnection. The target is a recorded choice, so it is shown without this check.
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { guidedId }));
  const internal = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const target = useAppSelector((state) => recordedTargetTempSelector(state, { recordedDataId: guidedId }));
  const ambient = useAppSelector((state) => processAmbientTempSelector(state, { processId: guidedId }));
  // `!!` reduces the result to a boolean, which decides both whether the ambient value is shown
  // and which warning its explanation carries.
  const isAmbientShown = useAppSelector((state) => !!probeShowAmbientSelector(state, { probeAddress }));

  // The type check, unlike a test for truthiness, lets a temperature of 0 through. Null and
  // undefined both become undefined, which the card turns into dashes.
  const format = (temp: number | null | undefined) =>
    typeof temp === 'number' ? formatTemperature({ temp, tempUnit }) : undefined;
  // The name is part of the translation key: 'target' reads `target.title` and
  // `target.description`. A new name needs both texts.
  const explain = (name: 'internal' | 'target') =>
    modalPortal.show('InfoModal', {
      size: 'small',
      title: t(`${name}.title`),
      description: t(`${name}.description`),
    });
  // Separate from `explain` because this dialog is larger and adds an illustration and a warning.
  // The warning depends on whether the probe's ambient temperature is shown, not on whether it is
  // connected.
  const explainAmbient = () =>
    modalPortal.show('InfoModal', {
      size: 'xLarge',
      title: t('ambient.title'),
      description: t('ambient.description'),
      illustration: 'ambientTemp',
      warning: t(isAmbientShown ? 'showAmbientWarning' : 'ambientWarning'),
      warningColor: 'text',
    });
  return (
    <View style={styles.content}>
      <Typography variant="body2" textAlign="center">
        Tap on a temperature to learn more
      </Typography>
      <View style={styles.cards}>
        <TemperatureCard
          title="internal"
          color="warning"
          temperature={isConnected ? format(internal) : undefined}
          onPress={() => explain('internal')}
        />
        <TemperatureCard
          title="target"
          color="error"
          temperature={format(target)}
          onPress={() => explain('target')}
        />
        <TemperatureCard
          title="ambient"
          color="pumpkin"
          temperature={(isAmbientShown && isConnected && format(ambient)) || HIDDEN}
          onPress={explainAmbient}
        />
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { gap: spacing.m, paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
  cards: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-evenly', gap: spacing.s },
}));
