/*
 * Shows a row with a title and a radio icon that acts as a single checkbox. It keeps no state of
 * its own: a press only reports the opposite value, and the row changes once the parent passes the
 * new `isFrozen`.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { ListItem } from '@/ui/design/controls/ListItem';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  isFrozen: boolean;
  disabled?: boolean;
  /**
   * Receives the wanted value, not the current one: `true` if the food wasn't frozen before the
   * press.
   */
  onChange: (isFrozen: boolean) => void;
}

/** Checkbox for food that is toasted frozen. */
export function FrozenChoice({ isFrozen, disabled = false, onChange }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const styles = useStyles({ disabled });
  return (
    <PressableBox
      role="checkbox"
      accessible={true}
      aria-checked={isFrozen}
      aria-label={t('toastSettingsFrozenTitle')}
      disabled={disabled}
      onPress={() => onChange(!isFrozen)}
      style={styles.row}
    >
      <ListItem
        title={t('toastSettingsFrozenTitle')}
        hasPadding={false}
        rightIcon={{
          name: isFrozen ? 'radioOn' : 'radioOff',
          color: isFrozen ? 'borderAccent' : 'surfaceSecondary',
        }}
      />
    </PressableBox>
  );
}

/**
 * Half the opacity marks the row as disabled, while `PressableBox` gets `disabled` separately.
 */
const useStyles = makeStyles((_, { disabled }: { disabled: boolean }) => ({
  row: { alignSelf: 'stretch', opacity: disabled ? 0.5 : 1 },
}));
