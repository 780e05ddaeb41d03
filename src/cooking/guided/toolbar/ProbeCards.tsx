/*
 * Two toolbar cards for a recipe that uses a temperature probe. Both turn the recipe id into a
 * probe address with the same hook and use that address to read the probe's data from the store. A
 * press opens the card's own drawer and logs it. The button can be pressed once the probe has a
 * dock number, the temperature card once a session is in progress and has a target.
 */
import { formatTemperature } from '@/i18n/formatTemperature';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeDockNumberSelector, probeInternalTempSelector } from '@/state/device/probeSelectors';
import { recordedTargetTempSelector } from '@/state/device/selectors';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { processInSessionSelector } from '@/state/guidedCooking/thermometerSelectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import { IconCardButton, ToolbarCard } from './ToolbarCard';
import { useToolbarCard } from './useToolbarCard';

const useProbeAddress = (recipeId: string) =>
  useAppSelector((state) => subDeviceIdSelector(state, { recipeId }));

/** Shows which probe the recipe uses. */
export function ProbeButton() {
  const getAccessibleName = useAccessibilityNames();
  const label = getAccessibleName('thermometerStatus');
  const { recipeId, log, openDrawer } = useToolbarCard();
  const probeAddress = useProbeAddress(recipeId);
  const { probeIcon } = useProbeAssets(probeAddress);
  // Compares with undefined, so that a dock number of 0 would still count as known.
  const isKnown = useAppSelector((state) => probeDockNumberSelector(state, { probeAddress }) !== undefined);
  // Returns only after the hooks above, which have to run in the same order on every render.
  if (!isKnown) return <IconCardButton label={label} icon="thermometer" disabled={true} />;
  function press() {
    openDrawer(UpdateTopLevelKeys.ProbeButtonDrawerUpdateRequest);
    log('gc.tool_bar.probe_info_viewed');
  }
  return (
    <ToolbarCard label={label} onPress={press}>
      <Icon {...probeIcon} size={24} />
    </ToolbarCard>
  );
}

/** Shows the food's current and target temperature, such as "120/145°F". */
export function TemperatureStatusCard() {
  const getAccessibleName = useAccessibilityNames();
  const { recipeId, guidedId, log, openDrawer } = useToolbarCard();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const probeAddress = useProbeAddress(recipeId);
  const targetTemp = useAppSelector((state) =>
    recordedTargetTempSelector(state, { recordedDataId: guidedId }),
  );
  const isCooking = useAppSelector((state) => !!processInSessionSelector(state, { processId: guidedId }));
  // The probe is read only while the recipe is connected. Otherwise the temperature stays
  // undefined and is shown as a dash.
  const internalTemp = useAppSelector((state) =>
    isRecipeConnectedSelector(state, { recipeId })
      ? probeInternalTempSelector(state, { probeAddress })
      : undefined,
  );
  // A target of 0 counts as no target. Because this includes the check of `targetTemp`, TypeScript
  // treats it as a number wherever `isOn` is true.
  const isOn = isCooking && !!targetTemp;

  const format = (temp: number, shouldShowUnit: boolean) =>
    formatTemperature({ temp, tempUnit, shouldShowUnit });
  // Only the target carries the unit. Without a reading, a target of 145°F gives "-/145°F". A
  // reading of 0 is still shown, since only undefined becomes a dash.
  const text = isOn
    ? `${internalTemp === undefined ? '-' : format(internalTemp, false)}/${format(targetTemp, true)}`
    : '— / —';
  function press() {
    openDrawer(UpdateTopLevelKeys.TemperatureStatusDrawerUpdateRequest);
    log('gc.tool_bar.temp_status_viewed');
  }
  return (
    <ToolbarCard
      isWide={true}
      label={isOn ? `${getAccessibleName('temperatures')}: ${text}` : getAccessibleName('temperatures')}
      borderColor="text"
      disabled={!isOn}
      onPress={press}
    >
      <Typography variant="overline" color="text">
        {text}
      </Typography>
    </ToolbarCard>
  );
}
