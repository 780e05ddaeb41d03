import type { Theme } from '@/ui/design/theme/createTheme';

export const ARROW_SIZE = 24;

/** Fraction of the screen's width that one side of the row always leaves to the other. */
const RESERVE = 0.2;
/** Replaces `RESERVE` for enlarged texts. It is larger, so that short words aren't broken. */
const LARGE_RESERVE = 0.26;

export interface RowLook {
  hasPadding: boolean;
  hasArrow: boolean;
  hasMeta: boolean;
  hasActionElement: boolean;
  hasActionTitle: boolean;
  actionTitleSize: 'small' | 'big';
  isRightPriority: boolean;
  hasLargeTexts: boolean;
}

/** Measured widths of the row's parts, in points. A width is 0 until its part has been measured. */
interface RowWidths {
  meta: number;
  content: number;
  actionElement: number;
  actionTitle: number;
}

type Measures = Pick<Theme, 'dimensions' | 'spacing'>;

export function getActionMargin({ spacing }: Pick<Theme, 'spacing'>, look: RowLook): number {
  if (!look.hasActionElement) return 0;
  return look.actionTitleSize === 'big' ? spacing.sm : spacing.s;
}

/** Returns the maximum width of the texts on the left. */
export function getLeftMaxWidth(theme: Measures, look: RowLook, widths: RowWidths): number {
  const { deviceWidth } = theme.dimensions;
  const arrow = look.hasArrow ? ARROW_SIZE : 0;
  let width = deviceWidth - (look.hasPadding ? 2 * theme.spacing.sm + arrow : 2 * arrow);
  if (look.hasMeta) width -= widths.meta;
  if (look.hasActionElement) width -= widths.actionElement;
  if (look.isRightPriority) return width - widths.actionTitle;
  const reserve = look.hasLargeTexts ? LARGE_RESERVE : RESERVE;
  return width - getActionMargin(theme, look) - (look.hasActionTitle ? reserve * deviceWidth : 0);
}

/** Returns the maximum width of the texts on the left if the action is below them instead of beside them. */
export const getWholeLeftWidth = (theme: Measures, look: RowLook, widths: RowWidths): number =>
  getLeftMaxWidth(
    theme,
    { ...look, hasArrow: false, hasActionElement: false, hasActionTitle: false, isRightPriority: false },
    widths,
  );

/** Returns the maximum width of the action title. */
export function getRightMaxWidth(theme: Measures, look: RowLook, widths: RowWidths): number {
  const { deviceWidth } = theme.dimensions;
  let width = deviceWidth - getActionMargin(theme, look);
  if (look.hasMeta) width -= widths.meta;
  if (look.hasPadding) width -= 2 * theme.spacing.sm;
  if (look.hasActionElement) width -= widths.actionElement;
  if (look.hasArrow) width -= ARROW_SIZE;
  return width - (look.isRightPriority ? RESERVE * deviceWidth : widths.content);
}

interface VerticalPadding {
  verticalPadding?: 'small' | 'medium' | 'large';
  hasTitleAndDescription: boolean;
  hasActionElement: boolean;
}

export function getVerticalPadding({
  verticalPadding,
  hasTitleAndDescription,
  hasActionElement,
}: VerticalPadding): number {
  if (verticalPadding === 'small' || hasTitleAndDescription) return 12;
  const size = verticalPadding ?? (hasActionElement ? 'medium' : 'large');
  return size === 'medium' ? 16 : 20;
}

export function getHorizontalPadding({ deviceInfo, spacing }: Theme, hasPadding: boolean): number {
  if (!hasPadding) return 0;
  return deviceInfo.isSmallMobile ? spacing.m : spacing.sm;
}

export function getActionTitlePaddingLeft(
  { spacing }: Pick<Theme, 'spacing'>,
  isRightPriority: boolean,
  isActionElementBeforeTitle: boolean,
): number {
  if (!isRightPriority) return 0;
  return isActionElementBeforeTitle ? spacing.sm : spacing.ml;
}
