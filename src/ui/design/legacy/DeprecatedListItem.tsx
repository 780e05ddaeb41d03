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
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLines } from '@/ui/design/controls/useLines';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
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
export const DeprecatedListItem = memo(function ListItem({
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
  const theme = useTheme();
  const { spacing } = theme;
  const styles = useStyles();
  const lines = useLines();
  const [metaWidth, onMetaLayout] = useWidth();
  const [contentWidth, onContentLayout] = useWidth();
  const [actionElementWidth, onActionElementLayout] = useWidth();
  const [actionTitleWidth, onActionTitleLayout] = useWidth();

  const look = {
    hasPadding,
    hasArrow,
    hasMeta: Boolean(meta),
    hasActionElement: Boolean(actionElement),
    hasActionTitle: Boolean(actionTitle),
    actionTitleSize,
    isRightPriority,
  };
  const widths = {
    meta: metaWidth,
    content: contentWidth,
    actionElement: actionElementWidth,
    actionTitle: actionTitleWidth,
  };
  const contentMaxWidth = getLeftMaxWidth(theme, look, widths);
  const isDisabled = disabled || !onPress;

  const ActionText = actionTitleSelectable ? SelectableText : Typography;
  const action = actionElement && <View onLayout={onActionElementLayout}>{actionElement}</View>;

  return (
    <PressableOpacity
      {...rest}
      {...(role && { role, 'aria-checked': isChecked })}
      sentry-label="ListItem"
      disabled={isDisabled}
      onPress={onPress}
      activeOpacity={activeOpacity ?? (isDisabled ? 1 : 0.8)}
      hitSlop={hitSlop}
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
      <View style={[styles.line, disabled && styles.disabled]}>
        <View style={styles.left}>
          {meta && (
            <View onLayout={onMetaLayout} style={styles.meta}>
              {meta}
            </View>
          )}
          <View onLayout={onContentLayout} style={styles.content}>
            {title ? (
              <Typography
                variant={titleVariant}
                color={color ?? 'text'}
                numberOfLines={lines(1)}
                style={{ textTransform: titleTextTransform }}
              >
                {title}
              </Typography>
            ) : null}
            {description ? (
              <Typography
                {...rest}
                variant={descriptionVariant}
                color={color ?? 'text'}
                numberOfLines={lines(numberOfLines || 1)}
                ellipsizeMode={ellipsizeMode}
                style={{ maxWidth: contentMaxWidth, paddingRight: isRightPriority ? 0 : spacing.ml }}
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
          </View>
        </View>
        <View style={styles.right}>
          {isActionElementBeforeTitle && action}
          {actionTitle ? (
            <View
              onLayout={onActionTitleLayout}
              style={{
                flexShrink: 1,
                maxWidth: getRightMaxWidth(theme, look, widths),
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
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ colors, deviceInfo, spacing }) => ({
  row: { width: '100%' },
  topBorder: { borderTopWidth: 0.5, borderTopColor: colors.borderPrimary },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  disabled: { opacity: 0.4 },
  left: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  meta: { paddingRight: deviceInfo.isSmallMobile ? spacing.m : spacing.sm },
  content: { flexShrink: 1 },
  right: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'flex-end',
  },
}));
