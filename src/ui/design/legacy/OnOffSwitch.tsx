import { Switch } from './Switch';

const icons = [
  { icon: 'off', color: 'bgMain' },
  { icon: 'on', color: 'bgMain' },
] as const;

interface Props {
  /** Accessibility name: what the switch turns on. */
  label: string;
  isOn: boolean;
  /** Called when the user presses either half. */
  onToggle: () => void;
  disabled?: boolean;
}

/** The older on/off switch, with two halves. */
export const OnOffSwitch = ({ label, isOn, onToggle, disabled }: Props) => (
  <Switch
    label={label}
    icons={icons}
    pressedIndex={Number(isOn)}
    backgroundColor={isOn ? 'primary' : 'dropShadow'}
    disabled={disabled}
    onPressed={onToggle}
  />
);
