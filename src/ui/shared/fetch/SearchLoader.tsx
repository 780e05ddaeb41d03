import { memo } from 'react';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';

/** Placeholder of a list of recipes below a line of text. */
export const SearchLoader = memo(function SearchLoader() {
  return (
    <SkeletonLoader>
      <Loader variant="header1" />
      <Loader variant="menuItem" />
      <Loader variant="menuItem" />
      <Loader variant="menuItem" />
      <Loader variant="menuItem" />
    </SkeletonLoader>
  );
});
