import { useTranslation } from '@/i18n/useTranslation';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface OnOffButtonProps {
  /** What it turns on and off, as its row says it. */
  label: string;
  isOn: boolean;
  disabled?: boolean;
  /** By the colour that it lies on. */
  offVariant?: ButtonProps['variant'];
  onPress: () => void;
}

/** Says whether a setting is on, and changes it. */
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
    // While it is off it may have the colour of what it lies on. The row keeps its height in any case.
    ...border(1, 'solid', isOn ? 'transparent' : colors.borderNeutral),
  },
}));
