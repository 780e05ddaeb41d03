/** Remarks that users can add to a rating, by its number of stars. */
const remarks = {
  1: ['Too Bland', 'Steps Unclear', 'Food Not Done'],
  2: ['Took Too Long', 'Steps Unclear', 'Food Not Done'],
  3: ['Needs More Seasoning', 'Took Too Long'],
  4: ['Tasty', 'Easy to Follow', 'Good for Leftovers'],
  5: ['Delicious', 'Easy to Follow', 'Family Favorite', 'Cooked to Perfection'],
};

export const ratingTagOptions = Object.entries(remarks).flatMap(([stars, names]) =>
  names.map((name) => {
    const id = name.toLowerCase().replaceAll(' ', '-');
    return {
      rating: Number(stars),
      rating_tag_option_id: `${stars}-${id}`,
      tag: { tag_id: id, name, type: 'rating', feature: 'recipe_ratings', show_filter: false },
    };
  }),
);

/** Number of ratings with one to five stars that exist from the start, by recipe. Other recipes have none. */
export const earlierRatings: Record<string, number[] | undefined> = {
  'beef-stew': [1, 0, 4, 21, 58],
  'roast-chicken': [0, 2, 5, 17, 40],
  'ribeye-steak': [2, 1, 3, 12, 66],
  'chocolate-chip-cookies': [1, 3, 9, 30, 74],
  'mushroom-risotto': [0, 1, 6, 14, 19],
  'dill-salmon': [0, 0, 1, 2, 1],
  'pulled-pork': [3, 0, 0, 4, 27],
};
