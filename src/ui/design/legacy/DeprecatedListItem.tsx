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
import { getWordGrowth } from '@/ui/design/controls/titleGrowth';
import { useLines } from '@/ui/design/controls/useLines';
import { useHasLargeTexts, useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { type AnyTypographyVariant, getFontStyles } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';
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

/** What isn't listed here goes to the row and, but for its role, to its texts and the container of its children. */
export interface DeprecatedListItemProps extends AccessibilityProps {
  testID?: string;
  title?: string;
  titleVariant?: AnyTypographyVariant;
  titleTextTransform?: TextStyle['textTransform'];
  description?: string;
  descriptionVariant?: AnyTypographyVariant;
  /** What stands between asterisks is bold. */
  subDescription?: string;
  subDescriptionVariant?: AnyTypographyVariant;
  subDescriptionColor?: ColorName;
  /** Of the description and the sub-description. */
  numberOfLines?: number;
  ellipsizeMode?: TextProps['ellipsizeMode'];
  children?: ReactNode;
  /** Stands before the texts. */
  meta?: ReactNode;
  actionElement?: ReactNode;
  isActionElementBeforeTitle?: boolean;
  actionTitle?: string;
  actionTitleSize?: 'small' | 'big';
  /** A long press on the action title offers to copy it. */
  actionTitleSelectable?: boolean;
  actionTitleColor?: ColorName;
  /** Of the texts and the arrow that have no colour of their own. */
  color?: ColorName;
  hasArrow?: boolean;
  arrowColor?: ColorName;
  arrowAligned?: ViewStyle['alignSelf'];
  /** The action title gets the room it needs, and the texts what is left. */
  isRightPriority?: boolean;
  hasPadding?: boolean;
  verticalPadding?: 'small' | 'medium';
  hasTopBorder?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  activeOpacity?: number;
  hitSlop?: Insets | number;
}

/** The width of a part of the row in whole points, so that parts which make room for each other come to rest. */
function useWidth() {
  const [width, setWidth] = useState(0);
  const onLayout = useCallback(
    (event: LayoutChangeEvent) => setWidth(Math.ceil(event.nativeEvent.layout.width)),
    [],
  );
  return [width, onLayout] as const;
}

/** The older list row: texts at the left, an action at the right. */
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
  // A value of one word would be broken within it.
  const isWhole = isRightPriority && !actionTitle?.trim().includes(' ');
  const styles = useStyles({ isRightPriority, isWhole });
  const lines = useLines();
  const hasLargeTexts = useHasLargeTexts();
  const [rowWidth, onRowLayout] = useWidth();
  const [metaWidth, onMetaLayout] = useWidth();
  const [contentWidth, onContentLayout] = useWidth();
  const [actionElementWidth, onActionElementLayout] = useWidth();
  const [actionTitleWidth, onActionTitleLayout] = useWidth();

  // In a card or a padded page the row is narrower than the screen.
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
  // A row with a role is one control as a whole, whatever it shows at its end.
  const box = { onPress, disabled, hasControls: Boolean(actionElement) && !role };

  /** Between a text and a long value beside it. Enlarged words, and small phones, need the room themselves. */
  const isTight = hasLargeTexts || wholeScreen.deviceInfo.isSmallMobile;
  const textGap = isRightPriority ? 0 : isTight ? spacing.s : spacing.ml;
  const growth = Math.min(useTextGrowth(), MAX_GROWTH);
  const isBroken = (text: string, variant: AnyTypographyVariant) =>
    getWordGrowth(text, getFontStyles({ theme, variant }).fontSize ?? 0, besideAction - textGap) < growth;
  const shownTitle = titleTextTransform === 'uppercase' ? title?.toUpperCase() : title;
  // What leaves no room for a whole word beside it stands below the texts.
  const isStacked =
    hasLargeTexts &&
    (look.hasActionTitle || look.hasActionElement) &&
    (isBroken(shownTitle ?? '', titleVariant) || isBroken(description ?? '', descriptionVariant));
  const contentMaxWidth = isStacked ? getWholeLeftWidth(theme, look, widths) : besideAction;
  // Only the action title gives way.
  const rightMinWidth = (hasArrow ? spacing.s + ARROW_SIZE : 0) + (actionElement ? actionElementWidth : 0);

  // What can't be pressed anyway still informs, and has to be read.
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
                    // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place in the text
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

/** Against the 1 of its neighbour. */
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
      // The label keeps its room beside a long value.
      flexShrink: isWhole ? 0 : isRightPriority ? 1 : FIRST_TO_SHRINK,
      flexDirection: 'row',
      alignSelf: 'stretch',
      alignItems: 'center',
      justifyContent: 'flex-end',
    },
  }),
);
