import { imageAssets } from '@/assets/imageAssets';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

interface Props {
  title: string;
  subtitle: string;
  onPress: () => void;
}

/** Shown in place of the probe's card if no probe was free for a cook. */
export const NoProbeCard = (props: Props) => (
  <SelectionCard
    {...props}
    isFullHeight={true}
    image={imageAssets.probes.genericProbeHandle}
    isImageLowOpacity={true}
    titleColor="textSecondary"
  />
);
