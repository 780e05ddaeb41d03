import { memo, type ReactNode, useCallback, useState } from 'react';
import {
  type AccessibilityProps,
  type Insets,
  type LayoutChangeEvent,
  type TextProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { getAsteriskStringArray } from '@/base/text';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts, useTextScale } from '@/ui/design/controls/useTextScale';
import { type AnyTypographyVariant, getFontStyles } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeprecatedIcon } from './DeprecatedIcon';
import {
  ARROW_SIZE,
  getActionMargin,
  getActionTitlePaddingLeft,
  getHorizontalPadding,
  getLeftMaxWidth,
  getRightMaxWidth,
  getVerticalPadding,
  getWholeLeftWidth,
} from './listItemLayout';
import { SelectableText } from './SelectableText';

/**
 * Properties that aren't listed here are passed to the row. All of them except `role` are also passed to its texts and
 * to the view around `children`.
 */
export interface DeprecatedListItemProps extends AccessibilityProps {
  testID?: string;
  title?: string;
  titleVariant?: AnyTypographyVariant;
  titleTextTransform?: TextStyle['textTransform'];
  description?: string;
  descriptionVariant?: AnyTypographyVariant;
  /** Second description. Text between asterisks is bold. */
  subDescription?: string;
  subDescriptionVariant?: AnyTypographyVariant;
  subDescriptionColor?: ColorName;
  /** Maximum number of lines of the description and the sub-description. */
  numberOfLines?: number;
  ellipsizeMode?: TextProps['ellipsizeMode'];
  children?: ReactNode;
  /** Content before the texts, such as an icon. */
  meta?: ReactNode;
  actionElement?: ReactNode;
  isActionElementBeforeTitle?: boolean;
  actionTitle?: string;
  actionTitleSize?: 'small' | 'big';
  /** Whether the user can copy `actionTitle` after a long press on it. */
  actionTitleSelectable?: boolean;
  actionTitleColor?: ColorName;
  /** Default colour of the texts and the arrow. */
  color?: ColorName;
  hasArrow?: boolean;
  arrowColor?: ColorName;
  arrowAligned?: ViewStyle['alignSelf'];
  /** Whether `actionTitle` gets the width that it needs. The other texts then get the rest. */
  isRightPriority?: boolean;
  hasPadding?: boolean;
  verticalPadding?: 'small' | 'medium' | 'large';
  hasTopBorder?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  activeOpacity?: number;
  hitSlop?: Insets | number;
}

/**
 * Measures the width of a part of the row. The width is rounded up. Otherwise parts that depend on each other could
 * change endlessly.
 */
function useWidth() {
  const [width, setWidth] = useState(0);
  const onLayout = useCallback(
    (event: LayoutChangeEvent) => setWidth(Math.ceil(event.nativeEvent.layout.width)),
    [],
  );
  return [width, onLayout] as const;
}

/** The older row of a list, with texts on the left and an action on the right. */
export const DeprecatedListItem = memo(function DeprecatedListItem({
  title,
  titleVariant = 'overline',
  titleTextTransform = 'uppercase',
  description,
  descriptionVariant = 'subhead1',
  subDescription,
  subDescriptionVariant = 'caption',
  subDescriptionColor,
  numberOfLines = 1,
  ellipsizeMode,
  children,
  meta,
  actionElement,
  isActionElementBeforeTitle = false,
  actionTitle,
  actionTitleSize = 'small',
  actionTitleSelectable = false,
  actionTitleColor,
  color,
  hasArrow = false,
  arrowColor,
  arrowAligned = 'center',
  isRightPriority = false,
  hasPadding = false,
  verticalPadding,
  hasTopBorder = false,
  disabled = false,
  onPress,
  activeOpacity,
  hitSlop,
  role,
  'aria-checked': isChecked,
  ...rest
}: DeprecatedListItemProps) {
  const wholeScreen = useTheme();
  const { spacing } = wholeScreen;
  // Don't shrink a value of one word, because the word would be broken.
  const isWhole = isRightPriority && !actionTitle?.trim().includes(' ');
  const styles = useStyles({ isRightPriority, isWhole });
  const lines = useLineLimit();
  const hasLargeTexts = useHasLargeTexts();
  const [rowWidth, onRowLayout] = useWidth();
  const [metaWidth, onMetaLayout] = useWidth();
  const [contentWidth, onContentLayout] = useWidth();
  const [actionElementWidth, onActionElementLayout] = useWidth();
  const [actionTitleWidth, onActionTitleLayout] = useWidth();

  // Use the width of the row instead of the screen's. The row is narrower in a card or on a page with padding.
  const { dimensions } = wholeScreen;
  const deviceWidth = Math.min(rowWidth || dimensions.deviceWidth, dimensions.deviceWidth);
  const theme = { ...wholeScreen, dimensions: { ...dimensions, deviceWidth } };
  const look = {
    hasPadding,
    hasArrow,
    hasMeta: Boolean(meta),
    hasActionElement: Boolean(actionElement),
    hasActionTitle: Boolean(actionTitle),
    actionTitleSize,
    isRightPriority,
    hasLargeTexts,
  };
  const widths = {
    meta: metaWidth,
    content: contentWidth,
    actionElement: actionElementWidth,
    actionTitle: actionTitleWidth,
  };
  const besideAction = getLeftMaxWidth(theme, look, widths);
  // A row with a role is a single control, even if it shows an `actionElement`.
  const box = { onPress, disabled, hasControls: Boolean(actionElement) && !role };

  /** Space between the texts and a long value beside them. It is smaller for enlarged texts and on small phones. */
  const isTight = hasLargeTexts || wholeScreen.deviceInfo.isSmallMobile;
  const textGap = isRightPriority ? 0 : isTight ? spacing.s : spacing.ml;
  const growth = Math.min(useTextScale(), MAX_TEXT_SCALE);
  const isBroken = (text: string, variant: AnyTypographyVariant) =>
    getMaxWordScale(text, getFontStyles({ theme, variant }).fontSize ?? 0, besideAction - textGap) < growth;
  const shownTitle = titleTextTransform === 'uppercase' ? title?.toUpperCase() : title;
  // Put the right side below the texts if a word of them would be broken otherwise.
  const isStacked =
    hasLargeTexts &&
    (look.hasActionTitle || look.hasActionElement) &&
    (isBroken(shownTitle ?? '', titleVariant) || isBroken(description ?? '', descriptionVariant));
  const contentMaxWidth = isStacked ? getWholeLeftWidth(theme, look, widths) : besideAction;
  // Minimum width of the right side: the arrow and the action element. Only `actionTitle` may shrink.
  const rightMinWidth = (hasArrow ? spacing.s + ARROW_SIZE : 0) + (actionElement ? actionElementWidth : 0);

  // A disabled row without any action only shows information. Don't dim it, so that it stays readable.
  const isFact = disabled && !onPress && !actionElement;
  const textColor = isFact ? 'textSecondary' : (color ?? 'text');

  const ActionText = actionTitleSelectable ? SelectableText : Typography;
  const action = actionElement && <View onLayout={onActionElementLayout}>{actionElement}</View>;

  return (
    <PressableBox
      {...rest}
      {...(role && { role, 'aria-checked': isChecked })}
      {...{ 'sentry-label': 'ListItem' }}
      {...box}
      activeOpacity={activeOpacity ?? (disabled ? 1 : PRESSED_OPACITY)}
      hitSlop={hitSlop}
      onLayout={onRowLayout}
      style={[
        styles.row,
        {
          paddingHorizontal: getHorizontalPadding(theme, hasPadding),
          paddingVertical: getVerticalPadding({
            verticalPadding,
            hasTitleAndDescription: Boolean(title && description),
            hasActionElement: Boolean(actionElement),
          }),
        },
        hasTopBorder && styles.topBorder,
      ]}
    >
      <View style={[styles.line, isStacked && styles.stacked, disabled && !isFact && styles.disabled]}>
        <View style={styles.left}>
          {meta && (
            <View onLayout={onMetaLayout} style={styles.meta}>
              {meta}
            </View>
          )}
          <BoxCaption
            box={box}
            aria-label={rest['aria-label'] ?? rest.accessibilityLabel}
            onLayout={onContentLayout}
            style={[styles.content, { maxWidth: contentMaxWidth }]}
          >
            {title ? (
              <Typography
                variant={titleVariant}
                color={textColor}
                numberOfLines={lines(1)}
                style={{ textTransform: titleTextTransform, paddingRight: textGap }}
              >
                {title}
              </Typography>
            ) : null}
            {description ? (
              <Typography
                {...rest}
                variant={descriptionVariant}
                color={textColor}
                numberOfLines={lines(numberOfLines || 1)}
                ellipsizeMode={ellipsizeMode}
                style={{ maxWidth: contentMaxWidth, paddingRight: textGap }}
              >
                {description}
              </Typography>
            ) : null}
            {subDescription ? (
              <Typography
                {...rest}
                variant={subDescriptionVariant}
                numberOfLines={lines(numberOfLines || 2)}
                ellipsizeMode={ellipsizeMode}
                style={{
                  maxWidth: contentMaxWidth,
                  paddingTop: spacing.xs,
                  paddingRight: isRightPriority ? 0 : spacing.s,
                }}
              >
                {getAsteriskStringArray(subDescription).map((piece, index) => (
                  <Typography
                    // biome-ignore lint/suspicious/noArrayIndexKey: a piece is identified by its position in the text
                    key={index}
                    mode={index % 2 ? 'bold' : 'regular'}
                    color={subDescriptionColor ?? (index % 2 ? 'primary' : 'lowEmphasis')}
                  >
                    {piece}
                  </Typography>
                ))}
              </Typography>
            ) : null}
            {children ? (
              <View {...rest} style={{ maxWidth: contentMaxWidth }}>
                {children}
              </View>
            ) : null}
          </BoxCaption>
        </View>
        <View style={[styles.right, { minWidth: rightMinWidth }]}>
          {isActionElementBeforeTitle && action}
          {actionTitle ? (
            <View
              onLayout={onActionTitleLayout}
              style={{
                flexShrink: 1,
                maxWidth: getRightMaxWidth(theme, look, isStacked ? { ...widths, content: 0 } : widths),
                marginRight: getActionMargin(theme, look),
                paddingLeft: getActionTitlePaddingLeft(theme, isRightPriority, isActionElementBeforeTitle),
              }}
            >
              <ActionText
                {...rest}
                variant={actionTitleSize === 'big' ? 'subhead1' : 'subhead2'}
                color={actionTitleColor ?? color ?? 'lowEmphasis'}
                numberOfLines={lines(1)}
                ellipsizeMode={ellipsizeMode}
              >
                {actionTitle}
              </ActionText>
            </View>
          ) : null}
          {!isActionElementBeforeTitle && action}
          {hasArrow && (
            <View style={{ marginLeft: spacing.s, alignSelf: arrowAligned }}>
              <DeprecatedIcon name="right" size={ARROW_SIZE} color={arrowColor ?? color ?? 'text'} />
            </View>
          )}
        </View>
      </View>
    </PressableBox>
  );
});

/** Shrink factor of the right side. The left side has 1, so the right side shrinks first. */
const FIRST_TO_SHRINK = 1000;

const useStyles = makeStyles(
  (
    { colors, deviceInfo, spacing },
    { isRightPriority, isWhole }: { isRightPriority: boolean; isWhole: boolean },
  ) => ({
    row: { width: '100%' },
    topBorder: { borderTopWidth: 0.5, borderTopColor: colors.borderPrimary },
    line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    stacked: { flexDirection: 'column', alignItems: 'stretch', gap: spacing.xs },
    disabled: { opacity: 0.4 },
    left: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
    meta: { paddingRight: deviceInfo.isSmallMobile ? spacing.m : spacing.sm },
    content: { flexShrink: 1 },
    right: {
      flexGrow: 1,
      // Beside a long value, the left side keeps its width and the value shrinks.
      flexShrink: isWhole ? 0 : isRightPriority ? 1 : FIRST_TO_SHRINK,
      flexDirection: 'row',
      alignSelf: 'stretch',
      alignItems: 'center',
      justifyContent: 'flex-end',
    },
  }),
);
