/** Creates an event for something that isn't kept in the state, because it only matters when it happens. */
export function createEvent<Payload>() {
  const listeners = new Set<(payload: Payload) => void>();
  return {
    emit(payload: Payload): void {
      for (const listener of [...listeners]) listener(payload);
    },
    /** Returns a function that stops listening. */
    listen(listener: (payload: Payload) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
