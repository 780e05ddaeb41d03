import { memo, useState } from 'react';
import { BasketIngredientUpdateDocument } from '@/cloud/graphql/documents/baskets';
import { useMutation } from '@/cloud/graphql/hooks';
import { impactLight } from '@/platform/haptics';
import { refetchBasket } from '@/shopping/updateBasket';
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

  const [update, { loading }] = useMutation(BasketIngredientUpdateDocument, {
    ...refetchBasket,
    onCompleted: ({ basketIngredientUpdate }) => setAnswered(basketIngredientUpdate?.selected ?? undefined),
    onError: () => undefined,
  });
  function tick() {
    if (loading) return;
    impactLight();
    update({
      variables: {
        basket_recipe_ingredient_id: basketRecipeIngredientId,
        basket_ingredient: { selected: !isChecked },
      },
    });
  }

  return (
    <ChecklistCard
      title={name}
      titleColor="text"
      isChecked={isChecked}
      loading={loading}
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
