import { Fragment, memo } from 'react';
import { ScrollView } from 'react-native';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { commonStyles } from '@/ui/design/theme/commonStyles';

const SECTIONS = ['first', 'second'];
const ROWS = ['1', '2', '3', '4'];

/** Placeholder of a list with two titled sections. */
export const SectionListLoader = memo(function SectionListLoader() {
  return (
    <SkeletonLoader>
      <ScrollView style={commonStyles.flex1} contentContainerStyle={{ paddingBottom: 120 }}>
        {SECTIONS.map((section) => (
          <Fragment key={section}>
            <Loader variant="header2" />
            {ROWS.map((row) => (
              <Loader key={row} variant="menuItem" />
            ))}
          </Fragment>
        ))}
      </ScrollView>
    </SkeletonLoader>
  );
});
