import { memo } from 'react';
import { View } from 'react-native';
import { capitalize } from '@/base/text';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectAllFeatureFlags } from '@/state/featureFlags/slice';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { OnOffSwitch } from '@/ui/design/legacy/OnOffSwitch';
import { DeveloperPage } from './DeveloperPage';

/** Returns "Low Res Videos" for "lowResVideos". */
const toLabel = (name: string) => capitalize(name.replace(/([a-z])([A-Z])/g, '$1 $2'));

/** Switches unfinished features on or off until the app restarts. */
const FeatureToggle = memo(function FeatureToggle() {
  const { toggleFlag } = useSliceActions('FeatureFlags');
  const flags = useAppSelector(selectAllFeatureFlags);
  return (
    <DeveloperPage title="Feature Toggle">
      {flags.map((flag) => (
        <DeprecatedListItem
          key={flag.name}
          description={toLabel(flag.name)}
          numberOfLines={2}
          actionElement={
            <OnOffSwitch label={toLabel(flag.name)} isOn={flag.enabled} onToggle={() => toggleFlag(flag)} />
          }
        />
      ))}
      <View style={{ height: 256 }} />
    </DeveloperPage>
  );
});
export default FeatureToggle;
