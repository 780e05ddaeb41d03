/*
 * Shows the target, removal temperature, resting time and ambient alerts of a running cook, and
 * opens a dialog to change each. The outer component decides how long an open dialog may stay, and
 * the inner one draws the rows for one session. A press on a row opens a dialog through
 * `modalPortal`, and the value set there goes to the matching change function of
 * `useCookSettings`. The rows read their values from the same hook.
 */
import { memo } from 'react';
import { View } from 'react-native';
import {
  THERMOMETER_AMBIENT_ALERTS_RANGE as ambientRange,
  THERMOMETER_TEMPERATURE_RANGE as targetRange,
} from '@/base/catalogue/thermometerRanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { TooltipCounterEnum, TooltipIdEnum } from '@/state/tooltip/actions';
import { ListItem } from '@/ui/design/controls/ListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { createAmbientAlertsValidator } from '@/ui/shared/selectors/validators';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { AmbientAlertDisplay } from './AmbientAlertDisplay';
import type { LiveCook } from './liveCook';
import { useCookSettings } from './useCookSettings';

interface Props extends LiveCook {
  /** Whether the user may change the cook, not just watch it. */
  canControlCook: boolean;
}

/**
 * Settings that can be changed during a cook. Props are compared deeply, because reports contain the same rules in new
 * lists.
 */
export const Settings = memo(function Settings(props: Props) {
  const { sessionId, canControlCook, isFinished } = props;
  // The selector returns a boolean, so a new report about the same cook leaves its result
  // unchanged. Only the arrival or removal of the process matters here.
  const isAtHub = useAppSelector((state) => !!uniqueProcessSelector(state, { processId: sessionId }));
  // Close the dialog if the cook ends, or if its owner withdraws the permission.
  const own = useCloseDialogWithView(canControlCook && !isFinished);
  // Keep the target's dialog open when the food is done. The user may want to cook it further, and the hub keeps the
  // cook for a while.
  const ownTarget = useCloseDialogWithView([sessionId, canControlCook && (isAtHub || !isFinished)].join());
  // The key remounts the inner component when another session is shown, so no hook state of the
  // previous cook is carried over.
  return <SessionSettings key={sessionId} {...{ own, ownTarget }} {...props} />;
}, isDeepEqual);

/**
 * Stands in the target row when there is no target. The other rows invite the user to set a value
 * instead.
 */
const NO_VALUE = '---';

/**
 * Both wrappers are created in the parent, so they outlive the remount that a new session causes.
 */
interface SessionProps extends Props {
  own: ReturnType<typeof useCloseDialogWithView>;
  ownTarget: ReturnType<typeof useCloseDialogWithView>;
}

function SessionSettings({ canControlCook, own, ownTarget, ...cook }: SessionProps) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const selector = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const styles = useStyles();
  const settings = useCookSettings(cook);
  const { incrementCounter } = useSliceActions('Tooltip');
  const { target, removal, rest, rise, drop, minTemperature } = settings;
  // This blocks new presses on all four rows. A target dialog that is already open can still stay
  // after the food is done, because `ownTarget` follows its own condition.
  const disabled = cook.isFinished || !canControlCook;
  const row = {
    disabled,
    hasArrow: true,
    arrowColor: disabled ? 'textDisabled' : 'textSecondary',
    hasBorder: false,
    hasPadding: false,
  } as const;
  const format = (temp: number) => formatTemperature({ temp, tempUnit, shouldShowUnit: false });
  // Show the current value like a typed one, not like a suggestion.
  const suggestedValueColor = 'textPrimary';

  // `ownTarget` gets the dialog here, while the other rows use `own`, which has the stricter
  // condition.
  const selectTarget = () =>
    ownTarget(
      modalPortal.show('TargetTempSelectorModal', {
        suggestedValue: target,
        suggestedValueColor,
        min: minTemperature,
        max: targetRange.max,
        checkboxText: t('adjustRemoveTemp'),
        initialIsChecked: settings.isAdjustChecked,
        // The dialog passes the temperature and the state of the checkbox, and both go on to
        // `changeTarget`. The tooltip's counter goes up when a value is set, not when the dialog
        // opens.
        onValueSet(...choice) {
          settings.changeTarget(...choice);
          incrementCounter(TooltipCounterEnum.TargetTemperatureAdjusted);
        },
      }),
    );
  // Without a target, the upper end of the allowed range takes its place, so the dialog still gets
  // a number to compare the removal temperature with.
  const selectRemoval = () =>
    own(
      modalPortal.show('RemoveFromHeatSelectorModal', {
        suggestedValue: removal,
        suggestedValueColor,
        min: minTemperature,
        max: targetRange.max,
        targetTemp: target || targetRange.max,
        onValueSet: settings.changeRemoval,
      }),
    );
  const selectRest = () =>
    own(
      modalPortal.show('RestTimeSelectorModal', {
        suggestedValue: rest,
        suggestedValueColor,
        onValueSet: settings.changeRest,
      }),
    );
  // The dialog and its validator share the same bounds. The validator is built at each press, so
  // it uses the language and unit of that moment.
  const selectAmbientAlerts = () => {
    const bounds = { minValue: ambientRange.min, maxValue: ambientRange.max };
    const validate = createAmbientAlertsValidator({ t: selector.t, tempUnit, ...bounds });
    own(
      modalPortal.show('AmbientAlertsSelectorModal', {
        ...bounds,
        suggestedBottomValue: drop,
        suggestedTopValue: rise,
        // The dialog hands over just the range, but the validator also wants a selected side, so
        // `top` is passed for each check.
        validator: (range) => validate({ ...range, selected: 'top' }),
        onValueSet: settings.changeAmbientAlerts,
      }),
    );
  };

  // Zero or undefined counts as not set in each row. The removal temperature also needs
  // `isRemovalShown`, so the row can offer to set it although the hook still holds a number.
  return (
    <View style={styles.card}>
      <Typography role="heading" aria-level={2} variant="title3" mode="medium">
        {t('settings')}
      </Typography>
      <Tooltip id={TooltipIdEnum.TargetTemperatureFunction} disabled={disabled}>
        <ListItem
          {...row}
          title={t('targetTemp')}
          rightText={target ? format(target) : NO_VALUE}
          onPress={selectTarget}
        />
      </Tooltip>
      <ListItem
        {...row}
        title={t('removeTemp')}
        rightText={removal && settings.isRemovalShown ? format(removal) : t('set')}
        onPress={selectRemoval}
      />
      <ListItem
        {...row}
        title={t('restingTimer')}
        rightText={rest ? t('time', { time: rest }) : t('set')}
        onPress={selectRest}
      />
      <ListItem
        {...row}
        title={t('ambientAlerts')}
        numberOfLines={3}
        rightComponent={<AmbientAlertDisplay ambientRise={rise} ambientDrop={drop} />}
        hasControls={false}
        onPress={selectAmbientAlerts}
      />
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    gap: spacing.xs,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    // The card needs a border, because in the light theme it has the same colour as the page.
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfaceSecondaryCard,
  },
}));
