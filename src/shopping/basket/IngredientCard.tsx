/*
 * Shows an ingredient as a row of a checklist and turns a press into a `tick` action of the
 * Shopping slice. The row keeps no state: the checkbox follows `selected` as the parent passes it.
 */
import { memo } from 'react';
import { impactLight } from '@/platform/haptics';
import { useSliceActions } from '@/state/access/hooks';
import { Typography } from '@/ui/design/theme/Typography';
import { ChecklistCard } from '@/ui/shared/cards/ChecklistCard';

interface Props {
  basketRecipeIngredientId: string;
  name: string;
  /**
   * If this is empty, the row has no element on its right side.
   */
  amount: string;
  selected: boolean;
  disabled: boolean;
}

/** An ingredient with a checkbox, which is ticked if the user wants to buy it. */
export const IngredientCard = memo(function IngredientCard({
  basketRecipeIngredientId: id,
  name,
  amount,
  selected,
  disabled,
}: Props) {
  const { tick } = useSliceActions('Shopping');
  return (
    <ChecklistCard
      title={name}
      titleColor="text"
      isChecked={selected}
      disabled={disabled}
      actionElement={
        amount ? (
          <Typography variant="body2" color="text" textAlign="right" style={amountStyle}>
            {amount}
          </Typography>
        ) : undefined
      }
      onPress={() => {
        impactLight();
        // States the wanted result instead of asking for a toggle: a ticked row sends isWanted
        // false. Sending the same action twice therefore asks for the same thing.
        tick({ id, isWanted: !selected });
      }}
    />
  );
});

/**
 * Limits a long amount so that the name keeps room beside it.
 */
const amountStyle = { maxWidth: '40%' } as const;
