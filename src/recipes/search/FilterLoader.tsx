import { Fragment, memo } from 'react';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';

/** Widths of the placeholders for the tags, in points. Each list is a group of tags. */
const groups = [
  [64, 70, 50, 59, 80, 96, 77, 60],
  [96, 77, 60, 49, 55, 57, 80],
  [55, 110, 46, 88, 77, 59, 80, 96, 77, 60, 49, 55, 57, 80, 44],
  [88, 60, 46, 77, 44, 58, 45, 62],
  [60, 49, 55, 57, 46, 46, 77, 44, 58, 45, 62],
];

export const FilterLoader = memo(function FilterLoader() {
  return (
    <SkeletonLoader>
      {groups.map((tagSizes) => (
        <Fragment key={tagSizes.join()}>
          <Loader variant="header1" />
          <Loader variant="tagsRow" tagSizes={tagSizes} height={24} padding={8} />
        </Fragment>
      ))}
    </SkeletonLoader>
  );
});
