/*
 * Puts the sections that a caller passes as children into a scrollable list between a navigation
 * bar and a footer. The appliance and the error come from the caller's `details`, and the footer
 * from a hook that receives the same appliance.
 */
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useModelName } from '@/devices/useModelName';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import DevSettings from './developer/DevSettings';
import { type ApplianceDetailsState, useConnectButton } from './useApplianceDetails';

interface DetailsPageProps {
  deviceId: string;
  details: ApplianceDetailsState;
  children: ReactNode;
}

/** Layout of an appliance's details. Errors and the button to connect stay visible below the long list. */
export function DetailsPage({ deviceId, details: { appliance, error }, children }: DetailsPageProps) {
  const styles = useStyles();
  // Serves as the title if the appliance has no name or an empty one.
  const modelName = useModelName(appliance.modelNumber);
  // The footer's value comes from a hook that is called within the JSX. An early return above this
  // line would change the order of hooks between renders.
  return (
    <ViewWrapper
      navBar={
        <NavBar title={appliance.name || modelName} leftComponent="backButton" hasBorderBottom={false} />
      }
      isScrollable={false}
      hasPaddingForChildren={false}
      error={error}
      errorPosition="bottom"
      footer={useConnectButton(deviceId, appliance)}
    >
      <ScrollView contentContainerStyle={styles.list}>
        {children}
        <DevSettings deviceId={deviceId} />
      </ScrollView>
    </ViewWrapper>
  );
}

/**
 * The inset is added to the padding of the content, so the last row can be scrolled clear of the
 * screen's lower edge.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  list: { paddingBottom: spacing.sm + safeAreaInsets.bottom },
}));
