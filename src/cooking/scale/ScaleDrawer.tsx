/*
 * Shows the live weight from the cooker, with a bowl, a hint and the buttons that suit the
 * connection. The scale hook supplies readings in the displayed unit for the screen and the weight
 * in grams for the callbacks. Three flags choose the variant: weight without a target, one page
 * per ingredient, or a single bowl. While the cooker is disconnected, a second hook supplies the
 * only button, which connects it or first asks for what Bluetooth needs.
 */
import { memo, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { formatWeightNumber } from '@/i18n/formatWeight';
import { useTranslation } from '@/i18n/useTranslation';
import { getApplianceRequestState } from '@/state/access/applianceRequestState';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { animateNextLayout } from '@/ui/design/controls/motion';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import type { DeprecatedDrawerFooterProps } from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { Switch } from '@/ui/design/legacy/Switch';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { FillScale } from './FillScale';
import { IngredientPages } from './IngredientPages';
import { OVERFILLED_RATIO, TARGET_REACHED_RATIO } from './scaleLook';
import { useCookerScale } from './useCookerScale';
import { WeightScale } from './WeightScale';

type FooterButton = NonNullable<DeprecatedDrawerFooterProps['buttons']>[number];

/**
 * One shared array, so that a caller without ingredients doesn't cause a new default on each
 * render.
 */
const NO_INGREDIENTS: NonNullable<DialogProps['ScaleDrawer']['ingredients']> = [];

/** Weighs ingredients on the cooker's built-in scale. The scale only works over Bluetooth. */
export const ScaleDrawer = memo(function ScaleDrawer(props: DialogProps['ScaleDrawer']) {
  const { deviceId, scaleText, ingredients = NO_INGREDIENTS, onDone, onWeightChange } = props;
  const { hasMutiplyScale = false, isWeightScale = false, isGC = false } = props;
  const { t } = useTranslation('components', { keyPrefix: 'scaleDrawer' });
  const { t: tSetting } = useTranslation('screens', { keyPrefix: 'weightUnit' });
  const { t: tUnit } = useTranslation('common', { keyPrefix: 'unit' });
  const hide = useDialogHide();
  const lines = useLineLimit();
  const styles = useStyles();
  const scale = useCookerScale(props);
  // The unit is stored as 1 for grams and 0 for ounces, the reverse of the positions in the switch
  // below. That is why the switch swaps the two numbers.
  const { isConnected, isGram, page, grams } = scale;
  const link = useScaleLink(deviceId);
  const { weight, target } = scale.getReading(page);
  // Weight and target are in the same unit, so the ratio is the same for grams and ounces.
  const ratio = weight / target;

  // Calls the newest callback without making it a dependency of the effect. A parent that passes a
  // new function on each render therefore doesn't get the same weight again.
  const notifyWeightChange = useEffectEvent((weighed: number) => onWeightChange?.(weighed));
  // Also runs after the first render, so the caller hears the initial weight before anything is
  // added.
  useEffect(() => notifyWeightChange(grams), [grams]);
  useEffect(() => {
    if (isWeightScale && isConnected) animateNextLayout();
  }, [isWeightScale, isConnected]);

  // The order matters, since the first match wins. A negative weight comes before the variants,
  // because the user has to zero the scale in any of them. The overfilled hint replaces the
  // ingredient's name: 210 of a target of 200 gives 1.05, which is already enough. A function as
  // text receives grams, even if ounces are displayed.
  function getHint() {
    if (!isConnected) return t('connectToScale');
    if (weight < 0) return t('negativeValue');
    if (isWeightScale) return t('slowAddIngredients');
    if (ratio >= OVERFILLED_RATIO) return t('overfilled');
    if (hasMutiplyScale) return ingredients[page]?.name;
    return typeof scaleText === 'function' ? scaleText(grams) : scaleText;
  }
  // Only this button reports the final weight. Closing the drawer in another way skips the
  // callback, but the scale is stopped in either case, because that happens when the drawer has
  // closed.
  const finish = () => {
    onDone?.(grams);
    hide();
  };
  const isPlain = isWeightScale || hasMutiplyScale || isGC;
  const buttons: FooterButton[] = isConnected
    ? [
        { text: t(isPlain ? 'done' : 'continue'), onPress: finish },
        { text: t('zero'), variant: 'text', color: 'neutral', onPress: scale.zero },
      ]
    : [link.button];

  // The variant without a target is checked first, so it wins if several flags are set.
  function getGraphic() {
    if (isWeightScale) return <WeightScale connected={isConnected} isGram={isGram} weight={weight} />;
    if (!hasMutiplyScale) return <FillScale connected={isConnected} weight={weight} target={target} />;
    return <IngredientPages ingredients={ingredients} scale={scale} />;
  }
  return (
    <PortalDrawer
      overflowSize="large"
      title={t('title')}
      error={link.error}
      buttons={buttons}
      onClosed={scale.stop}
    >
      <View style={styles.content}>
        {!isGC && !hasMutiplyScale && (
          <View style={!isConnected && styles.faint}>
            <Switch
              label={tSetting('title')}
              icons={[tUnit('gr'), tUnit('oz')].map((text) => ({ text, color: 'bgMain' }))}
              pressedIndex={isGram ? 0 : 1}
              disabled={!isConnected}
              onPressed={(index) => scale.changeUnit(index === 0 ? 1 : 0)}
            />
          </View>
        )}
        {isWeightScale || (isGC && !isConnected) ? (
          <View style={styles.noReading} />
        ) : isConnected ? (
          <Typography variant="h4" color={weight < 0 || ratio >= OVERFILLED_RATIO ? 'error' : 'primary'}>
            {formatWeightNumber(weight, isGram)}
            <Typography color={ratio > TARGET_REACHED_RATIO && ratio < OVERFILLED_RATIO ? 'primary' : 'text'}>
              {` / ${formatWeightNumber(target, isGram)} ${tUnit(isGram ? 'gr' : 'oz')}`}
              {!isGC && t('max')}
            </Typography>
          </Typography>
        ) : (
          <Typography variant="h4" color="text" textAlign="center" style={styles.faint}>
            {t('liveWeight') + t('targetWeight')}
          </Typography>
        )}
        <Typography variant="subhead1" color="text" textAlign="center" numberOfLines={lines(2)}>
          {getHint()}
        </Typography>
        {getGraphic()}
      </View>
    </PortalDrawer>
  );
});

/**
 * Returns the button that connects the cooker. If Bluetooth is off or a permission is missing, the button asks for that
 * first. Also returns the error of the last attempt.
 */
function useScaleLink(deviceId: string) {
  const { t } = useTranslation('components', { keyPrefix: 'scaleDrawer' });
  const { scanForDeviceAndConnect, turnOnBt } = useSliceActions('Bluetooth');
  const { turnOnAndroidBluetoothRequirements } = useSliceActions('App');
  const { permissionRequired, permission } = useBluetoothRequirements();
  // The request state is looked up by device, so that the button and the error belong to this
  // cooker.
  const connection = useAppSelector((state) =>
    getApplianceRequestState(state.Bluetooth.scanForDeviceAndConnectState, deviceId),
  );
  const translateError = useErrorTranslation();
  const isBusy = !!connection?.loading;

  // Decides between connecting and asking for a requirement. Any requirement other than location
  // gets the Bluetooth text, but just the one for Bluetooth itself turns Bluetooth on. The others,
  // location included, go through the Android requirements.
  function getAction(): Pick<FooterButton, 'text' | 'onPress'> {
    if (!permissionRequired) {
      return { text: t('connect'), onPress: () => scanForDeviceAndConnect({ deviceId }) };
    }
    const text = t(permission === PermissionEnum.Location ? 'turnOnLocation' : 'turnOnBluetooth');
    const isBluetoothOff = permission === PermissionEnum.Bluetooth;
    return { text, onPress: () => (isBluetoothOff ? turnOnBt() : turnOnAndroidBluetoothRequirements()) };
  }
  // The button is disabled during an attempt, so a second press can't start another one. Before
  // the first attempt there may be no request state, which counts as not busy.
  const button: FooterButton = {
    ...getAction(),
    color: 'primary',
    icon: 'bluetooth',
    loading: isBusy,
    disabled: isBusy,
  };
  return { button, error: translateError(connection?.error) };
}

/**
 * The empty view stands in for the line with the weight in the variants that don't show it there.
 */
const useStyles = makeStyles(({ spacing }) => ({
  content: { alignItems: 'center', gap: spacing.s },
  noReading: { height: 20 },
  faint: { opacity: 0.4 },
}));
