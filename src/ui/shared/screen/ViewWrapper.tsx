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

/** An element at the bottom of a screen: a view, or the properties of a button. */
export type ViewFooterItem = ReactElement | DeprecatedButtonProps;

export interface ViewWrapperProps {
  /** Navigation bar. Without one, its space stays empty. */
  navBar?: ReactNode;
  title?: ScreenTitleRecord;
  children?: ReactNode;
  hasPaddingForChildren?: boolean;
  footer?: readonly ViewFooterItem[];
  error?: string;
  /** Confirmation that replaces the error. */
  successMessage?: string;
  errorColor?: ColorName;
  messageVariant?: AnyTypographyVariant;
  /**
   * Position of the error or the confirmation. At the top it is part of the title, so it isn't shown without a title.
   */
  errorPosition?: 'top' | 'bottom';
  /** Called when a message at the bottom is pressed. */
  handleErrorOnPress?: () => void;
  titleWrapperHeight?: number;
  /** Space between the focused field and the keyboard. */
  keyboardVerticalOffset?: number;
  /**
   * Set it to false for content that scrolls by itself, such as a list. In the screen's scroll view a list would render
   * all its rows.
   */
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
              // biome-ignore lint/suspicious/noArrayIndexKey: a button is identified by its position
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
    // Content that scrolls by itself gets the remaining space. Other content gets the space that it needs.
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
