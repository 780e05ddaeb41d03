import { IconList } from '@/assets/icons/iconList';
import { iconImages } from '@/assets/icons/older/iconImages';
import { illustrationImages } from '@/assets/illustrations/illustrationImages';
import { animations } from '@/assets/pictures/animations';
import { appliances } from '@/assets/pictures/appliances';
import { errors } from '@/assets/pictures/errors';
import { heroes } from '@/assets/pictures/heroes';
import { probes } from '@/assets/pictures/probes';
import { screens } from '@/assets/pictures/screens';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { Icon } from '@/ui/design/controls/Icon';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import type { LibraryEntry } from './componentsArray';

const SIDE = 96;

const namesOf = <Table extends object>(table: Table) => Object.keys(table) as (keyof Table & string)[];

/** Names of the pictures that are rendered in a colour of the theme. */
const tinted = new Set(['mask', 'probe', 'probe_filled', 'tagsPointerTail']);

const createEntries = (
  table: Readonly<Record<string, StyledImageProps['source']>>,
): readonly LibraryEntry[] =>
  Object.entries(table).map(([name, source]) => [
    name,
    <StyledImage
      key={name}
      source={source}
      width={SIDE}
      height={SIDE}
      resizeMode="contain"
      color={tinted.has(name) ? 'text' : undefined}
    />,
  ]);

export const icons: readonly LibraryEntry[] = namesOf(IconList).map((name) => [
  name,
  <Icon key={name} name={name} size={40} />,
]);

export const olderIcons: readonly LibraryEntry[] = namesOf(iconImages).map((name) => [
  name,
  <DeprecatedIcon key={name} name={name} size={40} />,
]);

export const illustrationSamples = createEntries({ ...heroes, ...illustrationImages });

export const pictureSamples = createEntries({ ...appliances, ...probes, ...errors, ...screens });

export const animationSamples: readonly LibraryEntry[] = namesOf(animations).map((name) => [
  name,
  <Animation key={name} name={name} style={{ width: SIDE, height: SIDE }} />,
]);
