import { imageAssets } from '@/assets/imageAssets';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

interface Props {
  title: string;
  subtitle: string;
  onPress: () => void;
}

/** Card that replaces the card of a cook's probe if no probe was free. */
export const NoProbeCard = (props: Props) => (
  <SelectionCard
    {...props}
    isFullHeight={true}
    image={imageAssets.probes.genericProbeHandle}
    isImageLowOpacity={true}
    titleColor="textSecondary"
  />
);
