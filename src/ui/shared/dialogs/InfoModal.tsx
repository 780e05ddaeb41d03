import { isValidElement, memo, type ReactNode } from 'react';
import { type TextStyle, View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { Drawer, type DrawerProps } from '@/ui/design/controls/drawer/Drawer';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DontShowAgain } from './DontShowAgain';

/** Icon sizes in points. */
export const sizeMap = { small: 20, medium: 40, large: 80, xLarge: 120 } as const;

export interface InfoModalProps extends DrawerProps {
  /** Name of an icon, or a picture. */
  heroIcon?: IconName | Exclude<StyledImageProps['source'], string>;
  iconSize?: keyof typeof sizeMap;
  heroIconColor?: ColorName;
  title?: string;
  titleColor?: ColorName;
  /** A text, or a view that is rendered unchanged. */
  body?: ReactNode;
  bodyTextAlign?: TextStyle['textAlign'];
  error?: string;
  /** Buttons at the bottom. They don't close the sheet by themselves. */
  buttons?: readonly ButtonProps[];
  /**
   * Whether the check box "Don't show again" is checked. If undefined, there is no check box. The parent stores the
   * choice.
   */
  isChecked?: boolean;
  onCheck?: () => void;
}

/** Information sheet that a screen opens and closes itself. */
export const InfoModal = memo(function InfoModal({
  heroIcon,
  iconSize = 'xLarge',
  heroIconColor = 'surfaceSecondary',
  title,
  titleColor = 'surfaceSecondary',
  body,
  bodyTextAlign = 'center',
  error,
  buttons,
  isChecked,
  onCheck,
  ...rest
}: InfoModalProps) {
  const size = sizeMap[iconSize];
  const styles = useStyles();
  return (
    <Drawer backgroundStyle={styles.background} {...rest}>
      <View style={styles.root}>
        <View style={styles.hero}>
          {typeof heroIcon === 'string' ? (
            <Icon name={heroIcon} size={size} color={heroIconColor} />
          ) : heroIcon ? (
            <StyledImage source={heroIcon} resizeMode="contain" width={size} height={size} />
          ) : null}
          <View style={styles.hero}>
            <Typography role="heading" variant="title1" color={titleColor} textAlign="center">
              {title}
            </Typography>
            {isValidElement(body) ? (
              body
            ) : (
              <Typography variant="headline" color="surfaceSecondary" textAlign={bodyTextAlign}>
                {body}
              </Typography>
            )}
            {isChecked !== undefined && <DontShowAgain isChecked={isChecked} onPress={onCheck} />}
          </View>
        </View>
        <View style={styles.buttons}>
          <AlertText variant="caption1" color="borderDestructivePrimary" textAlign="center">
            {error}
          </AlertText>
          {buttons?.map((button, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the buttons are never reordered
            <Button key={index} {...button} />
          ))}
        </View>
      </View>
    </Drawer>
  );
});

const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  background: { backgroundColor: colors.surfacePrimaryCard },
  root: {
    gap: spacing.xl,
    paddingTop: spacing.ml,
    paddingBottom: safeAreaInsets.bottom + spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  hero: { alignItems: 'center', gap: spacing.sm },
  buttons: { gap: spacing.s },
}));
