/*
 * Shows a probe as a list item with its name and icon, which are looked up by address. The pages
 * for probes share it and add their own actions.
 */
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem, type DeprecatedListItemProps } from '@/ui/design/legacy/DeprecatedListItem';

interface ProbeRowProps extends DeprecatedListItemProps {
  address: string;
}

export function ProbeRow({ address, ...row }: ProbeRowProps) {
  const { probeIcon } = useProbeAssets(address);
  const name = useAppSelector((state) => probeNameSelector(state, { probeAddress: address }));
  // The caller's props are spread last, so they can replace these defaults, including the name.
  return (
    <DeprecatedListItem
      description={name}
      meta={<DeprecatedIcon {...probeIcon} size={24} />}
      hasPadding={true}
      {...row}
    />
  );
}
