import { isValidElement, memo, type ReactElement } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { NavBarButton, type NavBarButtonProps } from './NavBarButton';

/**
 * Content of one side of the bar: an element, a button, or a list of buttons. Only the first two buttons of a list are
 * shown.
 */
export type NavBarPart = ReactElement | NavBarButtonProps | readonly NavBarButtonProps[];

const isList = (part: NavBarPart): part is readonly NavBarButtonProps[] => Array.isArray(part);

export const NavBarHeader = memo(function NavBarHeader({ component }: { component?: NavBarPart }) {
  const styles = useStyles();
  if (!component) return null;
  if (isValidElement(component)) return component;
  if (isList(component)) {
    const [first, second] = component;
    return (
      <View style={styles.row}>
        {first && <NavBarButton {...first} />}
        {second && <NavBarButton {...second} />}
      </View>
    );
  }
  const button = component as NavBarButtonProps;
  return button.icon || button.text ? <NavBarButton {...button} /> : null;
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
}));
