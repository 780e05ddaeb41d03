import { imageAssets } from '@/assets/imageAssets';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

interface Props {
  title: string;
  subtitle: string;
  onPress: () => void;
}

/** Stands where the probe of a cook would stand, when none was free. */
export const NoProbeCard = (props: Props) => (
  <SelectionCard
    {...props}
    isFullHeight={true}
    image={imageAssets.probes.genericProbeHandle}
    isImageLowOpacity={true}
    titleColor="textSecondary"
  />
);
