import { useWindowDimensions } from 'react-native';
import { MAX_GROWTH } from '@/ui/design/theme/Typography';
import { type Field, getFieldGrowth } from './fieldGrowth';

/** The limit for the text of a field, hint or typed. */
export const useFieldGrowth = (field: Field): number =>
  Math.min(getFieldGrowth(field, useWindowDimensions().width), MAX_GROWTH);
