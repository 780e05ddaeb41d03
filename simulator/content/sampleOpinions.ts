/** The sample user's comments. They are on recipes without comments by others. */
export const sampleComments = [
  { recipe_id: 'dill-salmon', hoursAgo: 3, message: 'Ten minutes on the table, and nobody left any.' },
  { recipe_id: 'mushroom-risotto', hoursAgo: 75, message: 'Stock from yesterday made all the difference.' },
  { recipe_id: 'pulled-pork', hoursAgo: 700, message: 'Start the night before. I mean it.' },
  { recipe_id: 'chickpea-curry', hoursAgo: 5200, message: 'Add the spinach last.' },
];

export const sampleReplies = [
  { parent_id: 'ribeye-steak-1', hoursAgo: 30, message: 'Same here. Butter at the end?' },
];

/** Ids of comments that the sample user likes. The last comment has been deleted. */
export const sampleCommentLikes = [
  { comment_id: 'ribeye-steak-1', hoursAgo: 31 },
  { comment_id: 'beef-stew-3', hoursAgo: 380 },
  { comment_id: 'pulled-pork-1', hoursAgo: 900 },
];

export const sampleRatings = [
  { recipe_id: 'dill-salmon', rating: 5, hoursAgo: 2 },
  { recipe_id: 'mushroom-risotto', rating: 4, hoursAgo: 74 },
  { recipe_id: 'margherita-pizza', rating: 5, hoursAgo: 250 },
  { recipe_id: 'salmon-bagel', rating: 3, hoursAgo: 1500 },
  { recipe_id: 'pulled-pork', rating: 4, hoursAgo: 1700 },
  { recipe_id: 'chicken-stock', rating: 2, hoursAgo: 9300 },
];
