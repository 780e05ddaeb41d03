import { useTranslation } from '@/i18n/useTranslation';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface OnOffButtonProps {
  /** Name of the setting. Use the text that the setting's row shows. */
  label: string;
  isOn: boolean;
  disabled?: boolean;
  /** Look of the button while the setting is off. Choose one that suits the background. */
  offVariant?: ButtonProps['variant'];
  onPress: () => void;
}

export function OnOffButton({ label, isOn, disabled, offVariant = 'tertiary', onPress }: OnOffButtonProps) {
  const { t } = useTranslation('common', { keyPrefix: 'button' });
  const styles = useStyles({ isOn });
  const text = t(isOn ? 'on' : 'off');
  return (
    <Button
      size="mini"
      variant={isOn ? 'primaryOpacity50' : offVariant}
      disabled={disabled}
      onPress={onPress}
      aria-label={`${text} ${label}`}
      style={styles.button}
    >
      {text}
    </Button>
  );
}

const useStyles = makeStyles(({ colors }, { isOn }: { isOn: boolean }) => ({
  button: {
    minWidth: 96,
    // When off, the button may have the colour of its background, so it needs a border. When on, a transparent border
    // keeps the row's height.
    ...border(1, 'solid', isOn ? 'transparent' : colors.borderNeutral),
  },
}));
