/** Returns the label of the button that opens the results. */
export const getResultsButtonLabel = (total: number): string =>
  total > 0 ? `View ${total} Result${total > 1 ? 's' : ''}` : 'No Results';
