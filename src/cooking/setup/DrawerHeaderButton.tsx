/*
 * A text button that takes itself out of its parent's layout and sits at the right edge. Since it
 * reserves no space, the parent has to keep its title clear of it.
 */
import { memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  buttonText: string;
  onPress: () => void;
  /**
   * Passed to the pressable and also used to fade the whole button to an opacity of 0.4.
   */
  disabled?: boolean;
}

/** Button in the upper right corner of a drawer, beside the title. */
export const DrawerHeaderButton = memo(function DrawerHeaderButton({ buttonText, onPress, disabled }: Props) {
  const styles = useStyles();
  return (
    <PressableOpacity
      role="button"
      activeOpacity={0.8}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
    >
      <Typography variant="buttonPrimary" color="text">
        {buttonText}
      </Typography>
    </PressableOpacity>
  );
});

/**
 * The offsets count from the edges of the direct parent, so the button must be rendered directly
 * inside the header area.
 */
const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  button: {
    position: 'absolute',
    right: 0,
    top: deviceInfo.isSmallMobile ? spacing.sm : spacing.s,
    padding: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
  },
  disabled: { opacity: 0.4 },
}));
