import { useTranslation } from '@/i18n/useTranslation';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';

interface Props extends Pick<ButtonProps, 'disabled' | 'onPress'> {
  /** What it turns on and off. */
  label: string;
  isOn: boolean;
  offVariant: ButtonProps['variant'];
}

/** Says whether a setting of the cook is on, and changes it. */
export function OnOff({ label, isOn, offVariant, ...button }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'toafCookSettings' });
  const text = t(isOn ? 'on' : 'off');
  return (
    <Button
      {...button}
      size="mini"
      variant={isOn ? 'primaryOpacity50' : offVariant}
      aria-label={`${text} ${label}`}
      style={{ minWidth: 96 }}
    >
      {text}
    </Button>
  );
}
