interface Section {
  title: string;
  component: 'carousel' | 'scrolling' | 'icon_list' | 'featured_video';
  type: string;
  /** Filters for the section's recipes, or for the recipes behind each of its icons. */
  filters?: Record<string, string>;
  /** Whether the section shows recipes that the user has cooked. */
  is_history?: boolean;
  /** Whether the recipes have the format of the search results. */
  from_search?: boolean;
}

/** The sections of the Recipes tab. */
export const screenSections: Section[] = [
  { title: 'New Recipes', component: 'carousel', type: 'new', filters: { sort_by: 'updated_at-desc' } },
  { title: 'Recently Made', component: 'scrolling', type: 'history', is_history: true },
  { title: 'Recipe of the Day', component: 'featured_video', type: 'featured' },
  { title: 'What Are You Craving?', component: 'icon_list', type: 'categories' },
  { title: 'Dinner Tonight', component: 'scrolling', type: 'dinner', filters: { meals: 'Dinner' } },
  {
    title: 'Ready Soon',
    component: 'scrolling',
    type: 'quick',
    filters: { conveniences: 'Under 30 Minutes' },
  },
  {
    title: 'Most Loved',
    component: 'carousel',
    type: 'popular',
    filters: { sort_by: 'total_likes-desc' },
    from_search: true,
  },
  { title: 'Meatless Days', component: 'scrolling', type: 'vegetarian', filters: { diets: 'Vegetarian' } },
  {
    title: 'Easy to Begin With',
    component: 'scrolling',
    type: 'easy',
    filters: { difficulty_levels: 'Easy' },
    from_search: true,
  },
  {
    title: 'Dinners by Craving',
    component: 'icon_list',
    type: 'dinner_categories',
    filters: { meals: 'Dinner' },
  },
  { title: 'For the Holidays', component: 'carousel', type: 'holidays', filters: { occasions: 'Holidays' } },
  { title: 'Lunch Break', component: 'scrolling', type: 'lunch', filters: { meals: 'Lunch' } },
];
