import { makeStyles } from '@/ui/design/theme/makeStyles';
import { PICKER_WIDTH } from './Picker';

export const useStyles = makeStyles(({ spacing }) => ({
  root: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  /** Use an absolute position beside the wheel, so that the wheel stays centred. */
  label: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: PICKER_WIDTH + spacing.xs,
    justifyContent: 'center',
  },
  pair: { flexDirection: 'row', paddingHorizontal: spacing.xs },
}));
