import { isValidElement, memo, type ReactNode, useEffect, useEffectEvent } from 'react';
import { type TextStyle, View } from 'react-native';
import { DrawerComponent, type DrawerComponentProps } from '@/ui/design/controls/drawer/DrawerComponent';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DontShowAgain } from './DontShowAgain';

export interface InfoDrawerProps extends Omit<DrawerComponentProps, 'children'> {
  /** Replaces `bodyText`. */
  bodyComponent?: ReactNode;
  bodyText?: string;
  bodyTextAlign?: TextStyle['textAlign'];
  subBodyText?: string;
  subBodyTextColor?: ColorName;
  /** Shows the check box "Don't show again". The drawer doesn't store the choice: use `onChecked`. */
  hasCheck?: boolean;
  /** Called when the drawer disappears, if the check box is checked. */
  onChecked?: () => void;
}

/** Drawer for messages and questions of all kinds. */
export const InfoDrawer = memo(function InfoDrawer({
  bodyComponent,
  bodyText,
  bodyTextAlign = 'center',
  subBodyText,
  subBodyTextColor = 'textDestructiveSecondary',
  hasCheck = false,
  onChecked,
  ...rest
}: InfoDrawerProps) {
  const styles = useStyles();
  const { value: isChecked, toggle } = useBoolean();
  const reportChecked = useEffectEvent(() => {
    if (isChecked) onChecked?.();
  });
  useEffect(() => () => reportChecked(), []);
  return (
    <DrawerComponent {...rest}>
      <View style={styles.content}>
        <View style={styles.texts}>
          {isValidElement(bodyComponent) ? (
            bodyComponent
          ) : (
            <Typography variant="headline" color="surfaceSecondary" textAlign={bodyTextAlign}>
              {bodyText}
            </Typography>
          )}
          {subBodyText ? (
            <Typography variant="headline" color={subBodyTextColor} textAlign={bodyTextAlign}>
              {subBodyText}
            </Typography>
          ) : null}
        </View>
        {hasCheck && <DontShowAgain isChecked={isChecked} onPress={toggle} />}
      </View>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  content: { alignItems: 'center', gap: spacing.ml, marginBottom: spacing.massive },
  texts: { alignSelf: 'stretch', gap: spacing.sm },
}));
