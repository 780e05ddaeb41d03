import { memo, type ReactNode } from 'react';
import { ScrollView, type TextStyle, View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeprecatedIcon } from './DeprecatedIcon';
import { DeprecatedIllustration, type DeprecatedIllustrationProps } from './DeprecatedIllustration';
import { ModalButton, type ModalButtonRecord } from './ModalButton';
import { type ModalSize, modalHeights, useModalStyles } from './modalStyles';

export interface ModalComponentProps {
  size?: ModalSize;
  /** Whether to show only an icon and the texts, without a title and buttons. */
  isInfo?: boolean;
  /** Picture above the title. */
  picture?: ReactNode;
  title?: string;
  titleTextTransform?: TextStyle['textTransform'];
  subTitle?: string;
  subTitleColor?: ColorName;
  description?: string;
  focusedText?: string;
  warning?: string;
  warningColor?: ColorName;
  /** Error message above the buttons. */
  error?: string;
  /** Only shown in the sizes `large` and `xLarge`. */
  illustration?: DeprecatedIllustrationProps['name'];
  /** Buttons of the dialog. Only the first two are shown. */
  buttons?: readonly ModalButtonRecord[];
  /** Content that replaces the texts. */
  children?: ReactNode;
  hasSidePadding?: boolean;
}

/** Text size from which two buttons don't fit side by side, as a factor of the normal size. */
const LARGE_TEXT = 1.3;

type Texts = Pick<ModalComponentProps, 'buttons' | 'illustration' | 'warning'>;

/** Returns how many lines of the description fit into the card at normal text size. */
function getDescriptionLines(size: ModalSize, { buttons, illustration, warning }: Texts): number {
  if (size === 'xLarge') return 10;
  if (size === 'small') return buttons ? 4 : 7;
  if (size === 'medium') return warning ? 5 : 9;
  if (illustration) return warning ? 3 : 6;
  return warning ? 10 : 13;
}

/** The content of an older centred dialog: a card in one of four sizes. The dialog's host opens and closes it. */
export const ModalComponent = memo(function ModalComponent(props: ModalComponentProps) {
  const {
    size = 'medium',
    isInfo = false,
    picture,
    title,
    titleTextTransform = 'uppercase',
    subTitle,
    subTitleColor,
    error,
    buttons,
    children,
    hasSidePadding = true,
  } = props;
  const textGrowth = useTextScale();
  const keyboardHeight = useKeyboardHeight();
  const hasButtons = !isInfo && Boolean(buttons);
  const hasOneButton = hasButtons && buttons?.length === 1;
  const styles = useModalStyles({
    size,
    isInfo,
    hasSubTitle: Boolean(subTitle),
    hasButtons,
    hasOneButton,
    hasSidePadding,
    titleTextTransform,
  });
  // If the caller provides content such as a list or a wheel, fix the height of the card. Such content fills the card
  // and has no height of its own.
  const ownContent = !isInfo && children;
  const isStacked = textGrowth >= LARGE_TEXT;

  return (
    <View style={[styles.container, keyboardHeight > 0 && { paddingBottom: keyboardHeight }]}>
      <View style={[styles.card, ownContent ? { height: modalHeights[size] * textGrowth } : undefined]}>
        <View style={styles.content}>
          {picture ? <View style={styles.illustration}>{picture}</View> : null}
          {!isInfo && title ? (
            <Typography
              role="heading"
              variant="h6"
              color="text"
              numberOfLines={Math.ceil(2 * textGrowth)}
              style={styles.title}
            >
              {title}
            </Typography>
          ) : null}
          {!isInfo && subTitle ? (
            <Typography
              variant="caption"
              color={subTitleColor}
              numberOfLines={Math.ceil(textGrowth)}
              style={styles.subTitle}
            >
              {subTitle}
            </Typography>
          ) : null}
          {ownContent ? (
            <View style={styles.ownContent}>{ownContent}</View>
          ) : (
            <ScrollView style={styles.texts} alwaysBounceVertical={false}>
              <BuiltInTexts {...props} size={size} textGrowth={textGrowth} styles={styles} />
            </ScrollView>
          )}
        </View>
        {hasButtons && (
          <View style={styles.footer}>
            <AlertText
              variant="caption"
              color="error"
              numberOfLines={Math.ceil(3 * textGrowth)}
              style={styles.error}
            >
              {error}
            </AlertText>
            <View style={[styles.buttons, isStacked && styles.stackedButtons]}>
              {buttons?.[0] && (
                <ModalButton
                  button={buttons[0]}
                  variant="text"
                  uppercase={!hasOneButton}
                  isWide={isStacked}
                />
              )}
              {buttons?.[1] && <ModalButton button={buttons[1]} isWide={isStacked} />}
            </View>
          </View>
        )}
      </View>
    </View>
  );
});

interface BuiltInTextsProps extends ModalComponentProps {
  size: ModalSize;
  textGrowth: number;
  styles: ReturnType<typeof useModalStyles>;
}

function BuiltInTexts(props: BuiltInTextsProps) {
  const { size, isInfo, illustration, description, focusedText, warning, warningColor = 'danger' } = props;
  const { textGrowth, styles } = props;
  const isLarge = size === 'large' || size === 'xLarge';
  return (
    <>
      {isInfo && (
        <View style={styles.infoIcon}>
          <DeprecatedIcon name="infoSquare" size={20} color="text" />
        </View>
      )}
      {isLarge && illustration ? (
        <View style={styles.illustration}>
          <DeprecatedIllustration name={illustration} size="small" fixedSize={true} />
        </View>
      ) : null}
      {description ? (
        <Typography
          variant="body2"
          color="text"
          // Allow more lines for enlarged texts: their words are wider, so fewer fit into a line.
          numberOfLines={Math.ceil(getDescriptionLines(size, props) * textGrowth ** 2)}
          style={styles.description}
        >
          {description}
        </Typography>
      ) : null}
      {focusedText ? (
        <Typography color="primary" style={styles.focusedText}>
          {focusedText}
        </Typography>
      ) : null}
      {warning ? (
        <Typography
          variant="caption"
          color={warningColor}
          numberOfLines={Math.ceil(4 * textGrowth)}
          style={styles.warning}
        >
          {warning}
        </Typography>
      ) : null}
    </>
  );
}
