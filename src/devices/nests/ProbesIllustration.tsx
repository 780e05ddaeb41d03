/*
 * Shows the nests of a hub side by side, from the first to the last, and gives each NestImage the
 * probe docked there.
 */
import { View } from 'react-native';
import { HubInfo } from '@/base/catalogue/appliances';
import type { ProbeRecord } from '@/state/device/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { NestImage, type NestLook } from './NestImage';

interface ProbesIllustrationProps extends Omit<NestLook, 'isCondensed'> {
  modelNumber: string;
  probes: readonly ProbeRecord[];
  type?: 'default' | 'condensed';
}

/** The charging nests of a hub with the probes in them. */
export function ProbesIllustration({ modelNumber, probes, type, ...status }: ProbesIllustrationProps) {
  const isCondensed = type === 'condensed';
  const styles = useStyles({ isCondensed });
  // A model that isn't in the catalogue gets 0 and is drawn with one nest.
  const nestLimit = HubInfo[modelNumber]?.nestLimit ?? 0;
  // Nest numbers start at 1. With three nests and probes in 3 and 1, the result is probe 1,
  // undefined, probe 3. A single nest takes the first probe whatever its dock number, or undefined
  // if there is none.
  const nests =
    nestLimit > 1
      ? Array.from({ length: nestLimit }, (_, i) => probes.find(({ dock_number }) => dock_number === i + 1))
      : [probes[0]];
  return (
    <View style={styles.row}>
      {nests.map((probe, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a nest is identified by its position
        <NestImage key={index} probe={probe} isCondensed={isCondensed} {...status} />
      ))}
    </View>
  );
}

const useStyles = makeStyles(({ deviceInfo, spacing }, { isCondensed }: { isCondensed: boolean }) => ({
  row: {
    flexDirection: 'row',
    justifyContent: 'center',
    marginBottom: isCondensed ? 0 : spacing[deviceInfo.isTablet ? 'colossal' : 'sm'],
  },
}));
