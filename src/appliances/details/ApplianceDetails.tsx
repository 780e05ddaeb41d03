import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { PageSpinner } from '@/ui/shared/progress/PageSpinner';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ApplianceDetails as OlderDetails } from './older/ApplianceDetails';
import { ApplianceDetails as OvenDetails } from './oven/ApplianceDetails';
import { useAppliance } from './useAppliance';
import type { ApplianceDetailsProps } from './useApplianceDetails';

/** Everything about an appliance: its connections and settings, the users who share it, and ways to remove it. */
export function ApplianceDetails(props: ApplianceDetailsProps) {
  // The key resets the state when a link or a notification opens another appliance on this screen.
  return <DetailsOfKind key={props.route.params.deviceId} {...props} />;
}

function DetailsOfKind(props: ApplianceDetailsProps) {
  const { deviceId } = props.route.params;
  const { isRegistered, categoryId } = useAppliance(deviceId).appliance;
  // Wait for the appliance's record. Without it, the appliance would be shown as the user's own.
  if (!isRegistered) return <AwaitedDetails deviceId={deviceId} />;
  return categoryId === SMART_TOAF_CATEGORY ? <OvenDetails {...props} /> : <OlderDetails {...props} />;
}

/**
 * Placeholder until the appliance appears in the list. A link may open before the list has loaded. The screen closes if
 * the appliance isn't in the list.
 */
function AwaitedDetails({ deviceId }: { deviceId: string }) {
  useCloseScreenWithAppliance(deviceId);
  return (
    <ViewWrapper navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}>
      <PageSpinner />
    </ViewWrapper>
  );
}
