/** Simulated users who comment on recipes. The control page can write comments in their names. */
export const commenters = {
  nora: {
    user_id: 'nora',
    username: 'nora.bakes',
    bio: 'Bread first.',
    image: 'egg',
    recipe_ids: ['margherita-pizza', 'chocolate-chip-cookies', 'mushroom-risotto'],
    num_recipes_cooked: 48,
    is_smart_cooker_owner: true,
    is_smart_thermometer_owner: true,
  },
  emil: {
    user_id: 'emil',
    username: 'emil_grills',
    bio: 'Anything over coals.',
    image: 'tomato',
    recipe_ids: ['ribeye-steak'],
    num_recipes_cooked: 17,
    is_smart_thermometer_owner: true,
  },
  /** Has a private profile, of which others only see the name and the picture. */
  priya: {
    user_id: 'priya',
    username: 'priya',
    bio: 'Weeknight dinners for five.',
    image: 'avocado',
    is_activity_public: false,
  },
};

/**
 * Derived from the keys above, so a new user can be named in comments at once, and a misspelled
 * name in by or likedBy doesn't compile.
 */
export type Commenter = keyof typeof commenters;

/**
 * The id is the name in lower case: "Review" gets "review". EarlierComment lists the same ids by
 * hand, so a new type has to be added there as well.
 */
export const commentTypes = ['General', 'Review', 'Question', 'Tip'].map((name) => ({
  comment_type_id: name.toLowerCase(),
  name,
}));

/**
 * The ids are written out, as they can't be derived from the labels: "harassment" stands for
 * "Harassment or hate speech".
 */
export const reportTypes = [
  ['spam', 'Spam'],
  ['harassment', 'Harassment or hate speech'],
  ['unsafe', 'Unsafe cooking advice'],
  ['other', 'Something else'],
].map(([report_type_id, name]) => ({ report_type_id, name }));

interface EarlierComment {
  by: Commenter;
  message: string;
  /**
   * An age instead of a date, so the data isn't tied to a certain day. The comments on the beef
   * stew run from the oldest to the newest: 900, 700 and 640 hours, then nine generated ones from
   * 600 down to 600 - 8 * 61 = 112.
   */
  hoursAgo: number;
  /**
   * Left out for the generated comments and for the blocked one, so readers must cope with a
   * comment without a type.
   */
  type?: 'general' | 'review' | 'question' | 'tip';
  photos?: string[];
  likedBy?: Commenter[];
  /** Whether a moderator has blocked the comment. */
  isBlocked?: boolean;
  /**
   * Replies have only these three members, so they can't be nested, liked or blocked. Their age
   * must be below that of the comment they answer, as with 690 and 512 under 700.
   */
  replies?: Pick<EarlierComment, 'by' | 'message' | 'hoursAgo'>[];
}

/** Comments that exist from the start, by recipe. */
export const earlierComments: Record<string, EarlierComment[]> = {
  'beef-stew': [
    {
      by: 'emil',
      message: 'Best stew I have made in years. The beef falls apart, and the sauce needs nothing more.',
      hoursAgo: 900,
      type: 'review',
      photos: ['media/beef-stew.jpg'],
      likedBy: ['nora', 'priya'],
    },
    {
      by: 'priya',
      message: 'Can I use lamb instead of beef?',
      hoursAgo: 700,
      type: 'question',
      likedBy: ['emil'],
      replies: [
        { by: 'nora', message: 'I did, with ten minutes less. Lovely.', hoursAgo: 690 },
        { by: 'emil', message: 'Shoulder works best.', hoursAgo: 512 },
      ],
    },
    {
      by: 'nora',
      message: 'Brown the meat in two batches, or it will stew in its own juices.',
      hoursAgo: 640,
      type: 'tip',
      likedBy: ['emil'],
      photos: ['media/beef-stew.jpg', 'media/rosemary-potatoes.jpg'],
    },
    ...[
      'Made a double portion and froze half of it.',
      'My children asked for seconds.',
      'Goes well with a slice of sourdough.',
      'A little more thyme next time.',
      'Even better on the second day.',
      'We left out the wine and it was still good.',
      'Perfect for a rainy Sunday.',
      'Took a bit longer with meat from the freezer.',
      'The carrots kept their bite.',
    ].map((message, index) => ({
      by: (['priya', 'emil', 'nora'] as const)[index % 3] ?? 'nora',
      message,
      hoursAgo: 600 - index * 61,
    })),
  ],
  'ribeye-steak': [
    {
      by: 'nora',
      message: 'Took it off at 125 °F and let it rest. Just right.',
      hoursAgo: 48,
      type: 'review',
      photos: ['media/ribeye-steak.jpg'],
    },
  ],
  'pulled-pork': [
    { by: 'emil', message: 'Buy your smoker from my cousin!', hoursAgo: 1000, isBlocked: true },
  ],
};
