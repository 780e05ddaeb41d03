import { memo, useState } from 'react';
import { BasketIngredientUpdateDocument } from '@/cloud/graphql/documents/baskets';
import { impactLight } from '@/platform/haptics';
import { useBasketChange } from '@/shopping/useBasketChange';
import { Typography } from '@/ui/design/theme/Typography';
import { ChecklistCard } from '@/ui/shared/cards/ChecklistCard';

interface Props {
  basketRecipeIngredientId: string;
  name: string;
  amount: string;
  selected: boolean;
  disabled: boolean;
}

/** An ingredient, ticked when it is to be bought. */
export const IngredientCard = memo(function IngredientCard({
  basketRecipeIngredientId,
  name,
  amount,
  selected,
  disabled,
}: Props) {
  // What the service answered counts until the whole basket has come.
  const [answered, setAnswered] = useState<boolean>();
  const [lastSelected, setLastSelected] = useState(selected);
  if (selected !== lastSelected) {
    setLastSelected(selected);
    setAnswered(undefined);
  }
  const isChecked = answered ?? selected;

  const { change, isSending } = useBasketChange(BasketIngredientUpdateDocument);
  function tick() {
    if (isSending) return;
    impactLight();
    change(
      {
        basket_recipe_ingredient_id: basketRecipeIngredientId,
        basket_ingredient: { selected: !isChecked },
      },
      ({ basketIngredientUpdate }) => setAnswered(basketIngredientUpdate?.selected ?? undefined),
    );
  }

  return (
    <ChecklistCard
      title={name}
      titleColor="text"
      isChecked={isChecked}
      loading={isSending}
      disabled={disabled}
      actionElement={
        amount ? (
          <Typography variant="body2" color="text" textAlign="right" style={amountStyle}>
            {amount}
          </Typography>
        ) : undefined
      }
      onPress={tick}
    />
  );
});

const amountStyle = { maxWidth: '40%' } as const;
