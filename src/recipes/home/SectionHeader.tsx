/*
 * Adapts the shared `Header` to section titles. The title is shown in capitals, while the action's
 * label keeps its spelling, as in "See all: New Recipes".
 */
import { Header, type HeaderProps } from '@/ui/shared/screen/Header';
import { RECIPES_HOME_SHADOW_PADDING } from './sections';

interface Props extends Pick<HeaderProps, 'actionText' | 'onPressAction'> {
  title: string;
}

/** The title of a row of cards or icons. */
export const SectionHeader = ({ title, ...action }: Props) => (
  <Header
    {...action}
    type="secondary"
    title={title.toUpperCase()}
    actionLabel={action.actionText && `${action.actionText}: ${title}`}
    backColor="bgMain"
    shadowPadding={RECIPES_HOME_SHADOW_PADDING}
  />
);
