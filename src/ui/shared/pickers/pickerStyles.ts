import { makeStyles } from '@/ui/design/theme/makeStyles';
import { PICKER_WIDTH } from './Picker';

export const useStyles = makeStyles(({ spacing }) => ({
  root: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  /** Beside the wheel, which stays in the middle. */
  label: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: PICKER_WIDTH + spacing.xs,
    justifyContent: 'center',
  },
  pair: { flexDirection: 'row', paddingHorizontal: spacing.xs },
}));
