import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { useLeavingWithAppliance } from '@/state/hooks/useLeaving';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { PageSpinner } from '@/ui/shared/progress/PageSpinner';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ApplianceDetails as OlderDetails } from './older/ApplianceDetails';
import { ApplianceDetails as OvenDetails } from './oven/ApplianceDetails';
import { useAppliance } from './useAppliance';
import type { ApplianceDetailsProps } from './useApplianceDetails';

/** Everything about one appliance: its links and settings, the people who use it, and the ways to part with it. */
export function ApplianceDetails(props: ApplianceDetailsProps) {
  // A link or a notification may bring another appliance to the open screen.
  return <DetailsOfKind key={props.route.params.deviceId} {...props} />;
}

function DetailsOfKind(props: ApplianceDetailsProps) {
  const { deviceId } = props.route.params;
  const { isThere, categoryId } = useAppliance(deviceId).appliance;
  // Without a record it would pass for the user's own.
  if (!isThere) return <AwaitedDetails deviceId={deviceId} />;
  return categoryId === SMART_TOAF_CATEGORY ? <OvenDetails {...props} /> : <OlderDetails {...props} />;
}

/** A link may be quicker than the list of appliances, or lead to one that isn't in it. */
function AwaitedDetails({ deviceId }: { deviceId: string }) {
  useLeavingWithAppliance(deviceId);
  return (
    <ViewWrapper navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}>
      <PageSpinner />
    </ViewWrapper>
  );
}
