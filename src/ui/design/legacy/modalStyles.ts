import type { TextStyle } from 'react-native';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export type ModalSize = 'small' | 'medium' | 'large' | 'xLarge';

export const modalHeights: Readonly<Record<ModalSize, number>> = {
  small: 240,
  medium: 320,
  large: 440,
  xLarge: 480,
};

/** Height of the buttons at the bottom of a dialog, without the card's padding. */
const BUTTONS_HEIGHT = 64;

export const getModalWidth = (isSmallMobile: boolean): number => (isSmallMobile ? 290 : 328);

export const getModalSidePadding = ({ deviceInfo, spacing }: Theme): number =>
  deviceInfo.isSmallMobile ? spacing.ml : spacing.m;

interface ModalLook {
  size: ModalSize;
  isInfo: boolean;
  hasSubTitle: boolean;
  hasButtons: boolean;
  hasOneButton: boolean;
  hasSidePadding: boolean;
  titleTextTransform: TextStyle['textTransform'];
}

export const useModalStyles = makeStyles((theme, look: ModalLook) => {
  const { colors, deviceInfo, spacing } = theme;
  const { size, hasSubTitle, hasButtons, hasOneButton, hasSidePadding, titleTextTransform } = look;
  return {
    /** Style for the host of a dialog, which fills the screen and centres the card. */
    modal: { flex: 1, margin: 0, alignItems: 'center' },
    container: {
      flex: 1,
      justifyContent: 'center',
      alignItems: 'center',
      paddingVertical: spacing.sm,
      // Let presses beside the card through to the host's backdrop.
      pointerEvents: 'box-none',
    },
    card: {
      width: getModalWidth(deviceInfo.isSmallMobile),
      // Let the card grow with its text. If it doesn't fit on the screen, the text scrolls.
      minHeight: modalHeights[size],
      maxHeight: '100%',
      paddingTop: spacing.ml,
      borderRadius: 8,
      backgroundColor: colors.bgContent,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    content: {
      flexGrow: 1,
      flexShrink: 1,
      paddingHorizontal: hasSidePadding ? getModalSidePadding(theme) : 0,
      paddingBottom: hasButtons ? 0 : spacing.sm,
    },
    ownContent: { flexGrow: 1, flexShrink: 1 },
    texts: { flexGrow: 0, flexShrink: 1 },
    title: {
      marginBottom: hasSidePadding && !hasSubTitle ? spacing.m : spacing.s,
      textAlign: 'center',
      textTransform: titleTextTransform,
    },
    subTitle: { marginBottom: spacing.s, textAlign: 'center' },
    infoIcon: { alignItems: 'center', marginTop: spacing.sm, marginBottom: spacing.m },
    illustration: { alignItems: 'center', marginBottom: spacing.m },
    description: { marginBottom: spacing.sm, textAlign: 'center' },
    focusedText: { textAlign: 'center' },
    warning: { textAlign: 'center' },
    error: { marginBottom: spacing.xs, textAlign: 'center' },
    footer: {
      minHeight: BUTTONS_HEIGHT + spacing.sm,
      justifyContent: 'flex-end',
      paddingHorizontal: getModalSidePadding(theme),
    },
    buttons: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: hasOneButton ? 'center' : 'space-between',
      marginBottom: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
    },
    /** Style for enlarged texts: the buttons are below each other. */
    stackedButtons: { flexDirection: 'column', gap: spacing.s, marginTop: spacing.s },
  };
});
