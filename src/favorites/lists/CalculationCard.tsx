import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { Avatar, type AvatarProps } from '@/ui/design/legacy/avatar/Avatar';
import {
  BottomContentWrapper,
  BottomText,
  ContentWrapper,
  DeviceIcon,
  DeviceWrapper,
  IconWrapper,
  LeftBottomWrapper,
  TempIcon,
  TimeIcon,
  Wrapper,
} from '@/ui/design/legacy/calculationCardParts';
import { Typography } from '@/ui/design/theme/Typography';

interface CalculationCardProps {
  title: string;
  icon: AvatarProps['icon'];
  time?: string;
  /** Temperature, which is shown if there is no time. */
  temp?: string;
  deviceName?: string;
  deviceIcon?: ImageSource;
  isFullWidth?: boolean;
  onPress: () => void;
}

/** Card of a saved cook setting. */
export const CalculationCard = memo(function CalculationCard({
  title,
  icon,
  time,
  temp,
  deviceName,
  deviceIcon,
  isFullWidth = true,
  onPress,
}: CalculationCardProps) {
  const lines = useLineLimit();
  return (
    <Wrapper isFullWidth={isFullWidth} onPress={onPress}>
      <IconWrapper>
        <Avatar icon={icon} backgroundColor="bgMain" shadow={false} />
      </IconWrapper>
      <ContentWrapper>
        <Typography variant="body2" color="text" numberOfLines={lines(1)}>
          {title}
        </Typography>
        <BottomContentWrapper>
          {(time || temp) && (
            <LeftBottomWrapper>
              {time ? <TimeIcon /> : <TempIcon />}
              <BottomText>{time || temp}</BottomText>
            </LeftBottomWrapper>
          )}
          {deviceName ? (
            <DeviceWrapper>
              {deviceIcon?.uri ? <DeviceIcon source={deviceIcon} /> : null}
              <BottomText>{deviceName}</BottomText>
            </DeviceWrapper>
          ) : null}
        </BottomContentWrapper>
      </ContentWrapper>
    </Wrapper>
  );
});
