import { memo } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceModelSelector, deviceNameSelector, modelNumberSelector } from '@/state/device/selectors';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { LabelCard } from '@/ui/shared/cards/LabelCard';

const ICON_SIZE = 32;

/** Card of a cooker. Opens the favourites that are stored on it. */
export const DeviceCard = memo(function DeviceCard({ deviceId }: { deviceId: string }) {
  const { navigate } = useAppNavigation();
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const model = useAppSelector((state) => deviceModelSelector(state, { modelNumber }));
  return (
    <LabelCard
      title={name}
      icon="smartCooker"
      iconComponent={
        typeof model?.icon === 'string' ? (
          <ThemeImage
            source={{ uri: model.icon }}
            resizeMode="contain"
            width={ICON_SIZE}
            height={ICON_SIZE}
          />
        ) : undefined
      }
      onPress={() => navigate(SCREENS.SEE_ALL_FAVORITE_CALCULATIONS, { deviceId })}
    />
  );
});
