import { Switch } from './Switch';

const icons = [
  { icon: 'off', color: 'bgMain' },
  { icon: 'on', color: 'bgMain' },
] as const;

interface Props {
  /** What it turns on. */
  label: string;
  isOn: boolean;
  /** A press on either half. */
  onToggle: () => void;
  disabled?: boolean;
}

/** The older switch with two halves. */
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
