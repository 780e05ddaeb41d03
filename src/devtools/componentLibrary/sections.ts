import { componentsArray, type LibraryEntry } from './componentsArray';
import { cooking } from './cooking';
import { dialogSamples } from './dialogs';
import { loaders } from './loaders';
import { moreControls } from './moreControls';
import { olderControls } from './olderControls';
import { animationSamples, icons, illustrationSamples, olderIcons, pictureSamples } from './pictures';
import { sharedViews } from './sharedViews';
import { colorSwatches, texts } from './texts';

export interface Section {
  title: string;
  entries: readonly LibraryEntry[];
  /** Whether to show small samples in a grid, with their names below them. */
  isGrid?: boolean;
}

/** Sections of the component library. The first one is open at the start. */
export const sections: readonly [Section, ...Section[]] = [
  { title: 'Components', entries: componentsArray },
  { title: 'Controls', entries: moreControls },
  { title: 'Shared views', entries: sharedViews },
  { title: 'Cooking', entries: cooking },
  { title: 'Older controls', entries: olderControls },
  { title: 'Dialogs', entries: dialogSamples },
  { title: 'Loaders', entries: loaders },
  { title: 'Texts', entries: texts },
  { title: 'Colors', entries: colorSwatches, isGrid: true },
  { title: 'Icons', entries: icons, isGrid: true },
  { title: 'Older icons', entries: olderIcons, isGrid: true },
  { title: 'Illustrations', entries: illustrationSamples, isGrid: true },
  { title: 'Pictures', entries: pictureSamples, isGrid: true },
  { title: 'Animations', entries: animationSamples, isGrid: true },
];
