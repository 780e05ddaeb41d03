import { memo, useState } from 'react';
import { View } from 'react-native';
import { ApplianceConnectivityStatus } from '@/cookControl/connectivity/ApplianceConnectivityStatus';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { Typography } from '@/ui/design/theme/Typography';

export interface ThermometerApplianceCardProps {
  deviceId: string;
  /** The hub's name. */
  overline: string;
  image: StyledImageProps['source'];
  isShared?: boolean;
  /** Called after the card has opened or closed. */
  onPress?: () => void;
}

/** A hub with its probes. */
export const ThermometerApplianceCard = memo(function ThermometerApplianceCard({
  deviceId,
  overline,
  image,
  onPress,
}: ThermometerApplianceCardProps) {
  const [isExpanded, setExpanded] = useState(true);
  const toggle = () => {
    setExpanded(!isExpanded);
    onPress?.();
  };
  return (
    <PressableBox hasControls={true} onPress={toggle} style={{ flexDirection: 'row' }}>
      <StyledImage source={image} width={80} height={80} resizeMode="contain" />
      <View style={{ flex: 1 }}>
        <Typography variant="subheadline">{overline}</Typography>
        <ApplianceConnectivityStatus deviceId={deviceId} isExpanded={isExpanded} />
      </View>
    </PressableBox>
  );
});
