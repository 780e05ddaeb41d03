import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { ApplianceDetails as OlderDetails } from './older/ApplianceDetails';
import { ApplianceDetails as OvenDetails } from './oven/ApplianceDetails';
import { useAppliance } from './useAppliance';
import type { ApplianceDetailsProps } from './useApplianceDetails';

/** Everything about one appliance: its links and settings, who uses it, and the ways to part with it. */
export function ApplianceDetails(props: ApplianceDetailsProps) {
  // A link or a notification may bring another appliance to the open screen.
  return <DetailsOfKind key={props.route.params.deviceId} {...props} />;
}

function DetailsOfKind(props: ApplianceDetailsProps) {
  const { categoryId } = useAppliance(props.route.params.deviceId).appliance;
  return categoryId === SMART_TOAF_CATEGORY ? <OvenDetails {...props} /> : <OlderDetails {...props} />;
}
