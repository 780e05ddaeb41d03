/** What the button that leads to the results says. */
export const getResultLabel = (total: number): string =>
  total > 0 ? `View ${total} Result${total > 1 ? 's' : ''}` : 'No Results';
