import { isValidElement, memo, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { KeyboardAwareContainer } from '@/ui/design/controls/KeyboardAwareContainer';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { NAV_BAR_HEIGHT } from '@/ui/design/navBar/NavBar';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { BottomMessage, ScreenMessage } from './ScreenMessage';
import { ScreenTitle, type ScreenTitleRecord } from './ScreenTitle';

/** A ready view, or what a button is made from. */
export type ViewFooterItem = ReactElement | DeprecatedButtonProps;

export interface ViewWrapperProps {
  /** Without a bar its place stays free. */
  navBar?: ReactNode;
  title?: ScreenTitleRecord;
  children?: ReactNode;
  hasPaddingForChildren?: boolean;
  /** The buttons at the foot of the screen. */
  footer?: readonly ViewFooterItem[];
  error?: string;
  /** Shown in place of the error. */
  successMessage?: string;
  errorColor?: ColorName;
  messageVariant?: AnyTypographyVariant;
  /** At the top the message is part of the title: a screen without one shows none. */
  errorPosition?: 'top' | 'bottom';
  /** What a press on a message at the bottom does. */
  handleErrorOnPress?: () => void;
  titleWrapperHeight?: number;
  /** The room between the field in use and the keyboard. */
  keyboardVerticalOffset?: number;
  /** Off for content that scrolls by itself, as a list does: inside of the screen's own scroll view it would draw all its rows. */
  isScrollable?: boolean;
}

/** The frame of a full screen: bar, title, content, message and buttons. */
export const ViewWrapper = memo(function ViewWrapper({
  navBar,
  title,
  children,
  hasPaddingForChildren = true,
  footer = [],
  error,
  successMessage,
  errorColor = successMessage ? 'text' : 'error',
  messageVariant,
  errorPosition = 'top',
  handleErrorOnPress,
  titleWrapperHeight,
  keyboardVerticalOffset = 50,
  isScrollable = true,
}: ViewWrapperProps) {
  const styles = useStyles({ hasPaddingForChildren, isScrollable });
  const message = { text: successMessage || error, color: errorColor, variant: messageVariant };
  const hasBottomMessage = errorPosition === 'bottom' && Boolean(message.text || footer.length);
  const hasFooter = hasBottomMessage || footer.length > 0;

  return (
    <View style={styles.screen}>
      {navBar ?? <View style={styles.blankBar} />}
      <KeyboardAwareContainer
        keyboardVerticalOffset={keyboardVerticalOffset}
        isScrollable={isScrollable}
        topMessage={errorPosition === 'top' ? message.text : undefined}
        style={styles.container}
        contentContainerStyle={styles.contentContainer}
      >
        <View style={styles.body}>
          {title?.label ? (
            <ScreenTitle {...title} height={titleWrapperHeight}>
              {errorPosition === 'top' && <ScreenMessage {...message} />}
            </ScreenTitle>
          ) : null}
          <View style={styles.content}>{children}</View>
        </View>
        {(hasFooter || isScrollable) && (
          <ScreenFooter style={hasFooter && styles.footer}>
            {hasBottomMessage && <BottomMessage {...message} onPress={handleErrorOnPress} />}
            {footer.map((item, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a button is known by its place
              <View key={index} style={styles.footerItem}>
                {isValidElement(item) ? item : <DeprecatedButton {...(item as DeprecatedButtonProps)} />}
              </View>
            ))}
          </ScreenFooter>
        )}
      </KeyboardAwareContainer>
    </View>
  );
});

interface Look {
  hasPaddingForChildren: boolean;
  isScrollable: boolean;
}

const useStyles = makeStyles(
  ({ colors, spacing, safeAreaInsets }, { hasPaddingForChildren, isScrollable }: Look) => {
    // What scrolls by itself gets the room that is left, everything else the room that it needs.
    const fill = isScrollable ? { flexGrow: 1 } : { flex: 1 };
    return {
      screen: { flex: 1, backgroundColor: colors.bgMain },
      blankBar: { height: NAV_BAR_HEIGHT + safeAreaInsets.top },
      container: { flex: 1 },
      contentContainer: fill,
      body: fill,
      content: { ...fill, paddingHorizontal: hasPaddingForChildren ? spacing.sm : 0 },
      footer: { marginBottom: spacing.sm },
      footerItem: { marginTop: spacing.s, paddingHorizontal: spacing.sm },
    };
  },
);
