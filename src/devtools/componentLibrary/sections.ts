import { componentsArray, type LibraryEntry } from './componentsArray';
import { cooking } from './cooking';
import { dialogSamples } from './dialogs';
import { loaderSamples } from './loaderSamples';
import { moreControlSamples } from './moreControlSamples';
import { olderControlSamples } from './olderControlSamples';
import { animationSamples, icons, illustrationSamples, olderIcons, pictureSamples } from './pictures';
import { sharedViewSamples } from './sharedViewSamples';
import { colorSwatches, texts } from './texts';

export interface LibrarySection {
  title: string;
  entries: readonly LibraryEntry[];
  /** Whether to show small samples in a grid, with their names below them. */
  isGrid?: boolean;
}

/** Sections of the component library. The first one is open at the start. */
export const sections: readonly [LibrarySection, ...LibrarySection[]] = [
  { title: 'Components', entries: componentsArray },
  { title: 'Controls', entries: moreControlSamples },
  { title: 'Shared views', entries: sharedViewSamples },
  { title: 'Cooking', entries: cooking },
  { title: 'Older controls', entries: olderControlSamples },
  { title: 'Dialogs', entries: dialogSamples },
  { title: 'Loaders', entries: loaderSamples },
  { title: 'Texts', entries: texts },
  { title: 'Colors', entries: colorSwatches, isGrid: true },
  { title: 'Icons', entries: icons, isGrid: true },
  { title: 'Older icons', entries: olderIcons, isGrid: true },
  { title: 'Illustrations', entries: illustrationSamples, isGrid: true },
  { title: 'Pictures', entries: pictureSamples, isGrid: true },
  { title: 'Animations', entries: animationSamples, isGrid: true },
];
